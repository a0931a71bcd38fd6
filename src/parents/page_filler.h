// The information pages: each shows its data asset, and shows it anew whenever that is refilled, also while another
// page is open.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/screen/controls.h"
#include "parents/for_parents_settings.h"
#include "parents/parental_content.h"
#include "toolkit/screen/state_button.h"

namespace parents {

class PageFiller : public engine::Component {
 public:
  void OnCreated() override;

  // Makes the web addresses in <link="https://..."> marks open when they are tapped.
  static void AddExistingLinks(engine::Label& text);
  static std::vector<std::string> ExtractUrls(const std::string& input);

 protected:
  virtual IParentalContent& Content() = 0;
  virtual void Init() = 0;  // shows the content
};

class AboutUsFiller : public PageFiller {
 public:
  void Fields(engine::FieldList& f) override;

 protected:
  IParentalContent& Content() override { return *_remoteContent; }
  void Init() override;

 private:
  std::shared_ptr<HomeContent> _remoteContent;
  engine::Ref<engine::Label> _heading, _paragraph;
  engine::Ref<engine::Image> _image;
};

// A question that opens to show its answer.
class DropDownBehaviour : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void ShowHide();
  void SetContent(const DropDownContent& content);

 private:
  engine::Ref<toolkit::FlipStateButton> _button;
  engine::Ref<engine::SceneObject> _paragraph;  // what is shown and hidden
  engine::Ref<engine::Label> _heading, _answer;
  bool _isOpenOnAwake = true;
};

// Shows as many questions as there are. Its last child, the way to ask another one, always stays.
class FaqFiller : public PageFiller {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;

 protected:
  IParentalContent& Content() override { return *_remoteContent; }
  void Init() override { Show(*_remoteContent); }

 private:
  void Show(const FaqContent& content);
  std::shared_ptr<FaqContent> _remoteContent;
  std::shared_ptr<FaqContent> _offlineAmazon, _offlineAndroid, _offlineIOS;  // shown until others have come
};

// The maker's products: for each a text with a button that opens its address, and a gallery.
class HomeFiller : public PageFiller {
 public:
  void Fields(engine::FieldList& f) override;

 protected:
  IParentalContent& Content() override { return *_remoteContent; }
  void Init() override;

 private:
  void ShowBlock(std::size_t i, const PromoBlockContent& promo);
  void ShowButton(engine::SceneObject& button, const PromoBlockContent& promo);
  void FillGalleries();  // all together, once the last picture is there

  std::shared_ptr<ProductsContent> _remoteContent;
  std::vector<engine::Ref<engine::SceneObject>> _imageBlocks, _textBlocks;
};

}  // namespace parents
