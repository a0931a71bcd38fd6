/*
 * Turns the content server's JSON into plain records and pours them into the pages' assets. Parse
 * builds a ForParentsData, and an asset's SetPageContent takes its own part from it, or returns
 * without an event when that part was left out. Texts are copied, but pictures are shared
 * ImageData records, so a texture that arrives later reaches the asset through the same pointer.
 * New texts are announced by the asset's OnUpdate, a picture by that of its record.
 */
#include "parents/parental_content.h"

#include "engine/base/log.h"
#include "engine/scene/scene.h"
#include "parents/drawn_picture.h"

namespace parents {

using namespace engine;

// The texture is stored before OnUpdate, so a listener that calls Picture() already gets the new
// one.
void ImageData::SetTexture(const PictureRef& picture) {
  Texture = picture;
  Log("ImageData SetTexture: " + ImgPath);
  OnUpdate(picture);
}

// A shipped drawing is made on the first call and kept in Texture, so later calls don't draw
// again. A texture set earlier wins over the drawing.
const PictureRef& ImageData::Picture() {
  if (!Texture && !Drawing.empty()) Texture = DrawnPicture(Drawing);
  return Texture;
}

// ---- the server's data

// What is missing or null is empty; anything but a text is an error.
static std::string TextIn(const Json& json, std::string_view key) {
  const Json& value = json[key];
  return value.IsNull() ? "" : value.Text();
}

void PromoData::SetButtonImageData(const std::string& md5, const std::string& path) const {
  ButtonImgData->Md5Hash = md5;
  ButtonImgData->ImgPath = path;
}

static PromoData ReadPromo(const Json& json) {
  PromoData promo;
  promo.Title = TextIn(json, "title");
  promo.Description = TextIn(json, "description");
  promo.ButtonUrl = TextIn(json, "url");
  promo.ButtonTitle = TextIn(json, "button_title");
  promo.ButtonIconPath = TextIn(json, "button_icon");
  promo.ButtonIconMd5 = TextIn(json, "icon_md5");
  if (const Json& pictures = json["attachments"]; !pictures.IsNull())
    for (const Json& picture : pictures.Items())
      promo.Attachments.push_back(std::make_shared<ImageData>(TextIn(picture, "md5"), TextIn(picture, "path")));
  return promo;
}

ForParentsData ForParentsData::Parse(const std::string& text) {
  const Json json = Json::Parse(text, "the parents' data");
  static_cast<void>(json.Members());  // an error if it is no object
  ForParentsData data;
  // An empty list differs from a missing one: [] gives a present but empty part, which clears the
  // page, while null leaves the part unset.
  if (const Json& promos = json["cross-promotion"]; !promos.IsNull()) {
    data.ProductsData.emplace();
    for (const Json& promo : promos.Items()) data.ProductsData->push_back(ReadPromo(promo));
  }
  if (const Json& home = json["homepage"]; !home.IsNull()) {
    static_cast<void>(home.Members());
    data.HomeData = std::make_shared<HomepageData>();
    data.HomeData->Title = TextIn(home, "title");
    data.HomeData->Description = TextIn(home, "description");
    data.HomeData->Md5Hash = TextIn(home, "md5");
    data.HomeData->ImgPath = TextIn(home, "path");
  }
  if (const Json& questions = json["faq"]; !questions.IsNull()) {
    data.FaqData.emplace();
    for (const Json& one : questions.Items()) data.FaqData->push_back({TextIn(one, "question"), TextIn(one, "answer")});
  }
  return data;
}

// ---- the pages

void HomeContent::SetPageContent(const ForParentsData& data) {
  if (!data.HomeData) return;
  // The asset now points to another record, so whoever listened to the old picture's OnUpdate has
  // to subscribe to this one.
  ImgData = data.HomeData;  // the same record: its picture comes later
  Heading = data.HomeData->Title;
  Paragraph = data.HomeData->Description;
  OnUpdate();
}

void FaqContent::SetPageContent(const ForParentsData& data) {
  if (!data.FaqData) return;
  // Old questions are overwritten in place: with five shipped and three sent, the last two go.
  DropDowns.resize(data.FaqData->size());
  for (std::size_t i = 0; i < DropDowns.size(); ++i) {
    DropDowns[i].SetContent((*data.FaqData)[i].Question, (*data.FaqData)[i].Answer);
    if (DropDowns[i].Heading.empty()) LogError("DropDown[" + std::to_string(i) + "] has came empty!");
  }
  OnUpdate();
}

void PromoBlockContent::Fields(FieldList& f) {
  f("heading", Heading)("paragraph", Paragraph)("buttonName", ButtonName)("buttonClickUrl", ButtonClickUrl);
  f("gallery", Gallery);
}

void PromoBlockContent::SetContent(const PromoData& promo) {
  Heading = promo.Title;
  Paragraph = promo.Description;
  ButtonName = promo.ButtonTitle;
  ButtonClickUrl = promo.ButtonUrl;
  ButtonIconData = promo.ButtonImgData;
  Gallery = promo.Attachments;
}

// Keeps the gallery's order and length: a picture still missing takes its place as an empty
// reference.
std::vector<PictureRef> PromoBlockContent::GetGalleryContent() const {
  std::vector<PictureRef> pictures;
  for (const ImageRef& image : Gallery) pictures.push_back(image->Picture());
  return pictures;
}

void ProductsContent::SetPageContent(const ForParentsData& data) {
  if (!data.ProductsData) return;
  Log("ProductsContent: " + std::to_string(data.ProductsData->size()) + " promos");
  Promos.resize(data.ProductsData->size());
  for (std::size_t i = 0; i < Promos.size(); ++i) {
    const PromoData& promo = (*data.ProductsData)[i];
    Promos[i].SetContent(promo);
    // SetContent has already shared ButtonImgData with the block, so the checksum and path written
    // here show up in its ButtonIconData too.
    promo.SetButtonImageData(promo.ButtonIconMd5, promo.ButtonIconPath);
    if (Promos[i].Heading.empty()) LogError("Promos[" + std::to_string(i) + "] has came empty!");
  }
  OnUpdate();
}

}  // namespace parents
