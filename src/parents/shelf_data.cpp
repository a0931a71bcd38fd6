#include "parents/shelf_data.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <utility>

#include "delivery/zelk_cdn_settings.h"
#include "engine/base/log.h"
#include "engine/base/words.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/scene/web.h"
#include "localization/languages.h"
#include "minigame/actions_utils.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/device/platform.h"

namespace parents {

using namespace engine;
using toolkit::MyNativeBindings::CanOpenApplication;

static const Registered<ShelfData> kShelfData("parents/ShelfData");

constexpr const char* kShelfHash = "shelf-hash";
constexpr double kSecondsBeforeTheNextTry = 2;
constexpr std::int64_t kMostText = 1 << 20, kMostPicture = 4 << 20;

void ShelfData::OnStart() {
  if (*_instance) return;
  *_instance = this;
  Survive(Object());
  constexpr const char* kConfig = "settings/ShelfConfig";
  const ShelfConfig config =
      HasContent(std::string(kConfig) + ".json") ? *LoadData<ShelfConfig>(kConfig) : ShelfConfig();
  server_ = delivery::OnContentServer(config.ShelfURL);
  LocalizeMoreApps();
}

void ShelfData::LocalizeMoreApps() {
  _shelfLanguageCode = localization::Languages::Current().code;
  *badgeSprite = nullptr;
  *isAllShelfItemsDownloaded = false;
  if (!server_.empty()) DownloadMetaJson(GetShelfUrl());
}

// ---- addresses

// The server has names of its own for some languages.
static std::string GetLanguage(const std::string& code) {
  constexpr std::array<std::pair<const char*, const char*>, 8> kLanguages = {{{"zh-CN", "zh-Hans"},
                                                                              {"zh-TW", "zh-Hant"},
                                                                              {"zh", "zh-Hant"},
                                                                              {"fr", "fr"},
                                                                              {"nl", "nl"},
                                                                              {"he", "iw"},
                                                                              {"iw", "iw"},
                                                                              {"tl", "fil"}}};
  for (const auto& [part, name] : kLanguages)
    if (code.find(part) != std::string::npos) return name;
  return code;
}

std::string ShelfData::GetShelfUrl(const std::string& languageShortCode) const {
  const std::string& code = languageShortCode.empty() ? localization::Languages::Current().code : languageShortCode;
  return server_ + toolkit::Utils::GetServicePlatform() + "/metadata." + GetLanguage(code) + ".json";
}

// What the server names may lie on the web, or beside a catalogue on this machine.
static std::string Resolve(const std::string& address, const std::string& from) {
  return address.find("://") == std::string::npos ? from.substr(0, from.rfind('/') + 1) + address : address;
}
bool ShelfData::MayRead(const std::string& url) const {
  return url.starts_with("https://") || url.starts_with("http://") || url.starts_with(server_);
}

// ---- loading

// The way there, or the server, is in trouble that passes.
static bool MayComeLater(const WebRequest& request) {
  return request.Result() == WebResult::ConnectionError || request.Code() >= 500;
}

Task<std::string> ShelfData::DownloadText(std::string url, Token token) {
  while (true) {
    WebRequest request({.url = url, .mostBytes = kMostText, .mayReadLocalFiles = true});
    co_await request.Done(token);
    const bool hasNoNetwork = !delivery::IsOnThisMachine(url) && ReachableNetwork() == Network::None;
    if (!MayComeLater(request) && !hasNoNetwork) co_return request.Result() == WebResult::Success ? request.Text() : "";
    Log("Error: " + request.Error());
    co_await Seconds(kSecondsBeforeTheNextTry, token);
    Log("Retrying: DownloadMetaJson(string url) from DownloadMetaJson");
  }
}

Task<> ShelfData::DownloadMetaJson(std::string url) {
  loading_.Cancel();
  loading_.Renew();
  const Token token = loading_.Token();
  Log("url: " + url);
  std::string text = co_await DownloadText(url, token);
  while (text.empty() || text.find("Not Found") != std::string::npos) {  // not every language has a catalogue
    Log("JSON is empty or error");
    if (url == GetShelfUrl("en")) co_await Seconds(kSecondsBeforeTheNextTry, token);
    url = GetShelfUrl("en");
    Log("Retrying: DownloadMetaJson(string url) from OnRequestCompleted");
    text = co_await DownloadText(url, token);
  }
  Json meta;
  try {
    meta = Json::Parse(text, url);
  } catch (const JsonError& error) {
    Log(error.what());
  }
  const auto read = [&](const char* key) { return meta[key].IsText() ? meta[key].Text() : ""; };
  const std::string hash = read("md5"), root = read("root"), data = read("data");
  const std::string pictures = Resolve(root, url) + "/", contents = Resolve(data, url);
  if (hash.empty() || root.empty() || data.empty() || !MayRead(pictures) || !MayRead(contents) ||
      !IsSafeName(LastPart(contents)))
    co_return Log("Invalid JSON");
  co_await ValidateShelfMetadata(hash, contents, pictures, token);
}

static bool IsCatalogue(const std::string& file) try {
  const Json content = Json::Parse(ReadWholeFile(file).value_or(""), file);
  return content["badge"].IsText() && content["apps"].IsList();
} catch (const JsonError& error) {
  Log(error.what());
  return false;
}

Task<> ShelfData::ValidateShelfMetadata(std::string hash, std::string dataUrl, std::string root, Token token) {
  const std::string file = LastPart(dataUrl);
  const bool isKnown = preferences::Text(kShelfHash) == hash, isThere = HasData(GetShelfFilePath(file));
  if (!isKnown || !isThere) {
    const bool hasCome = co_await DownloadFile(dataUrl, file, kMostText, IsCatalogue, token);
    if (hasCome && HasShelfHash() && !isKnown) ResetScores();
    // Only now: when the app ends before this, or the old one has to do, the next run fetches it.
    if (hasCome || !isThere) preferences::SetText(kShelfHash, hash);
  }
  co_await DownloadAppContents(file, root, token);
}

// It moves to its place when it can be read: the page of a network that wants a login costs nothing that is there.
Task<bool> ShelfData::DownloadFile(std::string url, std::string fileName, std::int64_t mostBytes, Check isWhole,
                                   Token token) {
  const std::string file = DataPath(GetShelfFilePath(fileName)), fresh = file + ".new";
  std::error_code error;
  while (true) {
    WebRequest request({.url = url, .file = fresh, .mostBytes = mostBytes, .mayReadLocalFiles = true});
    co_await request.Done(token);
    if (request.Result() == WebResult::Success && isWhole(fresh)) {
      std::filesystem::rename(fresh, file, error);
      co_return !error;
    }
    Log("Error while downloading " + fileName + ": " + request.Error());
    std::filesystem::remove(fresh, error);
    if (!MayComeLater(request)) co_return false;  // the others may still come
    co_await Seconds(kSecondsBeforeTheNextTry, token);
    Log("Retrying: " + fileName);
  }
}

Task<PictureRef> ShelfData::DownloadPicture(std::string root, std::string fileName, Token token) {
  const Check isPicture = [](const std::string& file) { return minigame::ActionsUtils::LoadPNG(file) != nullptr; };
  co_await DownloadFile(root + fileName, fileName, kMostPicture, isPicture, token);
  co_return LoadPicture(fileName);
}

PictureRef ShelfData::LoadPicture(const std::string& fileName) {
  const std::string file = GetShelfFilePath(fileName);
  const PictureRef picture = minigame::ActionsUtils::LoadPNG(DataPath(file));
  if (!picture) DeleteData(file);
  return picture;
}

static ShelfItemRef ReadItem(const Json& json) {
  const auto item = std::make_shared<ShelfItemInfo>();
  for (const auto& [key, value] : {std::pair{"bundleId", &item->bundleId},
                                   {"title", &item->title},
                                   {"icon", &item->icon},
                                   {"description", &item->description},
                                   {"banner", &item->banner},
                                   {"url", &item->url}})
    if (json[key].IsText()) *value = json[key].Text();
  if (json["score"].IsNumber()) item->score = static_cast<int>(std::clamp(json["score"].Number(), -1e6, 1e6));
  if (json["countries"].IsList())
    for (const Json& country : json["countries"].Items()) item->countries.push_back(country.Text());
  // The names become files, and part of a link.
  return IsSafeName(item->bundleId) && IsSafeName(item->icon) && IsSafeName(item->banner) ? item : nullptr;
}

Task<> ShelfData::DownloadAppContents(std::string fileName, std::string root, Token token) {
  apps->clear();
  cloneApps->clear();
  std::string badgeName;
  try {
    const Json content = Json::Parse(ReadData(GetShelfFilePath(fileName)).value_or(""), fileName);
    badgeName = content["badge"].Text();
    for (const Json& json : content["apps"].Items())
      if (const ShelfItemRef item = json.IsNull() ? nullptr : ReadItem(json)) {
        cloneApps->push_back(item);
        (*shelfItemDictionary)[item->bundleId] = item;
      }
  } catch (const JsonError& error) {
    DeleteData(GetShelfFilePath(fileName));  // the next run fetches it anew
    co_return Log(std::string("Error: ") + error.what());
  }
  *apps = *cloneApps;
  const auto isMissing = [](const std::string& file) { return !HasData(GetShelfFilePath(file)); };
  ShelfItems withoutPictures;
  std::ranges::copy_if(*cloneApps, std::back_inserter(withoutPictures),
                       [&](const ShelfItemRef& app) { return isMissing(app->icon) || isMissing(app->banner); });
  Log("appsNotLoadedIcons: " + std::to_string(withoutPictures.size()));

  if (IsSafeName(badgeName) && (isMissing(badgeName) || !*badgeSprite))
    *badgeSprite = co_await DownloadPicture(root, badgeName, token);
  for (const ShelfItemRef& app : withoutPictures) {
    co_await DownloadPicture(root, app->banner, token);
    co_await DownloadPicture(root, app->icon, token);
  }
  CheckToShowShelf();
}

void ShelfData::CheckAppIconsExist() {
  *isAllShelfItemsDownloaded = !apps->empty() && std::ranges::all_of(*apps, [](const ShelfItemRef& app) {
    return HasData(GetShelfFilePath(app->icon));
  });
}

void ShelfData::CheckAppsCanBeOpened() {
  *canShowShelf =
      std::ranges::any_of(*apps, [](const ShelfItemRef& app) { return !CanOpenApplication(app->bundleId); });
}

bool ShelfData::HasShelfHash() { return preferences::Has(kShelfHash); }

std::string ShelfData::GetCurrentAppStoreUrl() {
  const auto own = shelfItemDictionary->find(Device().appIdentifier);
  return own == shelfItemDictionary->end() ? "" : own->second->url;
}

}  // namespace parents
