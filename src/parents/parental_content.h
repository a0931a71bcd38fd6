// What the parents' pages show: a data asset for each page. It begins with the texts that the app ships, and is filled
// anew when the maker has published others (see for_parents_controller.h). Who shows it listens to OnUpdate.
//
// Texts of the app itself are terms of content/texts/; downloaded ones stand for themselves.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/events.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/fields.h"

namespace parents {

// A picture that comes later than the texts.
struct ImageData {
  ImageData() = default;
  ImageData(std::string md5, std::string path) : Md5Hash(std::move(md5)), ImgPath(std::move(path)) {}
  void Fields(engine::FieldList& f) { f("drawing", Drawing); }
  void SetTexture(const engine::PictureRef& picture);
  const engine::PictureRef& Picture();  // none while it is on its way

  std::string Md5Hash;
  std::string ImgPath;  // counted from the content server's address for pictures
  std::string Drawing;  // of one that the app ships, see drawn_picture.h
  engine::PictureRef Texture;
  engine::Event<engine::PictureRef> OnUpdate;
};
using ImageRef = std::shared_ptr<ImageData>;

// ---- what the content server sends

struct HomepageData : ImageData {
  std::string Title, Description;
};
struct DropDownData {
  std::string Question, Answer;
};
struct PromoData {
  std::string Title, Description, ButtonUrl, ButtonTitle;
  std::string ButtonIconPath, ButtonIconMd5;  // a button without a checksum has no icon
  std::vector<ImageRef> Attachments;
  ImageRef ButtonImgData = std::make_shared<ImageData>();
  void SetButtonImageData(const std::string& md5, const std::string& path) const;
};
struct ForParentsData {
  static ForParentsData Parse(const std::string& json);  // throws a JsonError

  // Parts that the server left out: the pages keep what they have.
  std::optional<std::vector<PromoData>> ProductsData;
  std::shared_ptr<HomepageData> HomeData;
  std::optional<std::vector<DropDownData>> FaqData;
};

// ---- the pages' assets

class IParentalContent {
 public:
  virtual ~IParentalContent() = default;
  virtual void SetPageContent(const ForParentsData& data) = 0;
  engine::Event<> OnUpdate;
};

class HomeContent : public IParentalContent {
 public:
  void Fields(engine::FieldList& f) { f("heading", Heading)("paragraph", Paragraph)("picture", ImgData); }
  void SetPageContent(const ForParentsData& data) override;

  std::string Heading, Paragraph;
  ImageRef ImgData = std::make_shared<ImageData>();
};

struct DropDownContent {
  void Fields(engine::FieldList& f) { f("heading", Heading)("paragraph", Paragraph); }
  void SetContent(const std::string& heading, const std::string& paragraph) {
    Heading = heading, Paragraph = paragraph;
  }
  std::string Heading, Paragraph;
};

class FaqContent : public IParentalContent {
 public:
  void Fields(engine::FieldList& f) { f("dropDowns", DropDowns); }
  void SetPageContent(const ForParentsData& data) override;

  std::vector<DropDownContent> DropDowns;
};

struct PromoBlockContent {
  void Fields(engine::FieldList& f);
  void SetContent(const PromoData& promo);
  std::vector<engine::PictureRef> GetGalleryContent() const;  // one that is on its way is none

  std::string Heading, Paragraph, ButtonName, ButtonClickUrl;
  ImageRef ButtonIconData = std::make_shared<ImageData>();
  std::vector<ImageRef> Gallery;
};

class ProductsContent : public IParentalContent {
 public:
  void Fields(engine::FieldList& f) { f("promos", Promos); }
  void SetPageContent(const ForParentsData& data) override;

  std::vector<PromoBlockContent> Promos;
};

}  // namespace parents
