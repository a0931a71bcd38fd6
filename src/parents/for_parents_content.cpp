// How the parents' area takes over what the maker has published.
#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/words.h"
#include "parents/for_parents_controller.h"
#include "toolkit/storage/app_storage.h"

namespace parents {

using namespace engine;
using namespace toolkit;

// Addresses in published data are outside input: a device's own files are no part of the web.
static bool IsWebAddress(const std::string& address) {
  return address.starts_with("https://") || address.starts_with("http://");
}

// ---- the texts

void ForParentsController::RequestContent() {
  const std::string address = _settings->GetMetadataUrl();
  if (!IsWebAddress(address)) return;  // this build has no content server: the pages show what the app ships
  _preloader->Show();
  _webContentRequester->_onRequestSuccess.Add(this, &ForParentsController::CheckContentUpdate);
  _webContentRequester->_onRequestFail.Add(this, &ForParentsController::LoadExistContent);
  _webContentRequester->_onTextureRequestSuccess.Add(this, &ForParentsController::OnTextureDownloaded);
  _webContentRequester->SendRequest(address);
}

void ForParentsController::CheckContentUpdate(std::string json) {
  Log("CheckContentUpdate");
  try {
    ReadUpdate(json);
  } catch (const JsonError& error) {
    LogError(std::string("The published content can't be read: ") + error.what());
    LoadExistContent();
  }
}

void ForParentsController::ReadUpdate(const std::string& text) {
  const Json json = Json::Parse(text, "the parents' metadata");
  if (!json.Has("md5")) return SaveUpdatedContent(text);
  const std::string& md5 = json["md5"].Text();
  if (md5 == AppPreferences::GetString(AppSection::Parental, AppStorageKey::Meta, "")) return LoadExistContent();
  const std::string &root = json["root"].Text(), &data = json["data"].Text();
  if (!IsWebAddress(root) || !IsWebAddress(data)) throw JsonError("these are no web addresses: " + root + ", " + data);
  _currentMetaMd5Hash = md5;
  AppStorage::SetDomain(root);
  _webContentRequester->SendRequest(data);
}

void ForParentsController::SaveUpdatedContent(const std::string& json) {
  Log("SaveUpdatedContent");
  const ForParentsData data = ForParentsData::Parse(json);
  _jsonData = json;
  SetTextContent(data);
  ParseImageData(data);
  Run(LoadLocalImages());
  Run(LoadWebImages());
}

void ForParentsController::LoadExistContent() {
  Log("LoadExistContent");
  const auto json = AppStorage::LoadJSON(AppSection::Parental, NameOf(AppStorageKey::Data));
  if (!json) return _preloader->Hide();
  try {
    const ForParentsData data = ForParentsData::Parse(*json);
    SetTextContent(data);
    ParseImageData(data);
  } catch (const JsonError& error) {
    LogError(std::string("The stored content can't be read: ") + error.what());
    AppPreferences::SetString(AppSection::Parental, AppStorageKey::Meta, "");  // the next visit fetches it anew
    return _preloader->Hide();
  }
  Run(LoadLocalImages());
}

void ForParentsController::SetTextContent(const ForParentsData& data) {
  Log("===SetTextContent===");
  for (IParentalContent* const page :
       {static_cast<IParentalContent*>(_homeContent.get()), static_cast<IParentalContent*>(_faqContent.get()),
        static_cast<IParentalContent*>(_productsContent.get())})
    page->SetPageContent(data);
}

// ---- the pictures

void ForParentsController::ParseImageData(const ForParentsData& data) {
  std::vector<ImageRef> all;
  if (data.HomeData) all.push_back(data.HomeData);
  if (data.ProductsData)
    for (const PromoData& promo : *data.ProductsData) {
      if (!promo.ButtonIconMd5.empty()) all.push_back(promo.ButtonImgData);
      all.insert(all.end(), promo.Attachments.begin(), promo.Attachments.end());
    }
  std::erase_if(all, [](const ImageRef& image) { return image->ImgPath.empty(); });
  const std::string stored = AppPreferences::GetString(AppSection::Parental, AppStorageKey::ImagesMd5, "");
  const auto isStored = [&](const ImageRef& image) { return stored.find(image->Md5Hash) != std::string::npos; };
  _localImages.clear();
  _webImages.clear();
  std::ranges::partition_copy(all, std::back_inserter(_localImages), std::back_inserter(_webImages), isStored);
  _webImagesCount = static_cast<int>(_webImages.size());
}

// One in each frame: none is held up by pictures.
Routine ForParentsController::LoadLocalImages() {
  while (!_localImages.empty()) {
    co_await NextFrame();
    const ImageRef image = _localImages.back();
    _localImages.pop_back();
    if (const auto picture = AppStorage::LoadTexture(AppSection::Parental, LastPart(image->ImgPath)))
      image->SetTexture(picture);
  }
  if (_webImagesCount < 1) _preloader->Hide();
}

Routine ForParentsController::LoadWebImages() {
  co_await Until([this] { return _localImages.empty(); });
  const auto images = _webImages;
  for (auto image = images.rbegin(); image != images.rend(); ++image) {
    _webContentRequester->DownloadImage((*image)->ImgPath);
    co_await NextFrame();
  }
}

void ForParentsController::OnTextureDownloaded(const std::string& path, const PictureRef& picture) {
  const std::string name = LastPart(path);
  // A picture that can't be stored throws here: the update stays open, and the next visit tries again.
  AppStorage::SaveTexture(AppSection::Parental, name, picture);
  const auto image = std::find_if(_webImages.rbegin(), _webImages.rend(),
                                  [&](const ImageRef& one) { return LastPart(one->ImgPath) == name; });
  if (image != _webImages.rend()) {
    AppPreferences::AddString(AppSection::Parental, AppStorageKey::ImagesMd5, (*image)->Md5Hash);
    (*image)->SetTexture(picture);
  }
  if (--_webImagesCount < 1) CompleteUpdate();
}

void ForParentsController::CompleteUpdate() {
  AppStorage::SaveJSON(AppSection::Parental, NameOf(AppStorageKey::Data), _jsonData);
  AppPreferences::SetString(AppSection::Parental, AppStorageKey::Meta, _currentMetaMd5Hash);
  _preloader->Hide();
}

}  // namespace parents
