// Runs the scene "ForParents": a menu of pages, one of them shown, and the way back to where one came from. When the
// scene opens it also asks whether the maker has published other texts and pictures for the information pages:
//
//   metadata (a checksum) -> the same as stored: the stored copy is shown
//                         -> another one: the data file, then its pictures that are not on the device yet
//
// The checksum is stored last, together with the data, when the last picture has come. So whatever breaks off before
// is asked for again at the next visit.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/world.h"
#include "parents/for_parents_settings.h"
#include "parents/menu_adjusters.h"
#include "parents/parental_content.h"
#include "toolkit/screen/preloader.h"
#include "toolkit/storage/web_content_requester.h"

namespace parents {

class ForParentsController : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;
  void OnDestroyed() override;
  void OnSizeChanged() override { UpdateLayout(); }

  void OnBackButtonClick();
  void OnSystemBackButtonClick();  // the back key
  void UpdateLayout();

  // ---- published content (for_parents_content.cpp)
  void RequestContent();
  void CheckContentUpdate(std::string json);  // the metadata, or the data file
  void OnTextureDownloaded(const std::string& path, const engine::PictureRef& picture);
  void LoadExistContent();  // the stored copy, if there is one

 private:
  void BuildPages();
  void ShowPage(engine::Ref<MenuItemAdjuster> entry);

  void ReadUpdate(const std::string& json);
  void SaveUpdatedContent(const std::string& json);
  void SetTextContent(const ForParentsData& data);
  void ParseImageData(const ForParentsData& data);
  engine::Routine LoadLocalImages();
  engine::Routine LoadWebImages();
  void CompleteUpdate();

  std::shared_ptr<ForParentsSettings> _settings;
  bool _useDefaultSettings = false;         // those of the scene, whatever the app ships
  engine::Ref<engine::LineLayout> _canvas;  // the menu and the page area
  engine::Ref<MenuAdjuster> _menu;
  engine::Ref<engine::SceneObject> _menuItemsContainer;
  engine::Ref<engine::ScrollView> _pagesContainer;
  engine::Ref<toolkit::Preloader> _preloader;
  std::shared_ptr<const engine::Template> _menuItemTemplate;
  engine::Ref<toolkit::WebContentRequester> _webContentRequester;
  std::vector<std::shared_ptr<PageData>> _pagesData;  // in the order of the menu
  engine::Ref<MenuItemAdjuster> _activeItem;

  std::shared_ptr<HomeContent> _homeContent;
  std::shared_ptr<FaqContent> _faqContent;
  std::shared_ptr<ProductsContent> _productsContent;

  std::string _currentMetaMd5Hash, _jsonData;  // what is being applied
  std::vector<ImageRef> _localImages, _webImages;
  int _webImagesCount = 0;  // still to come
};

}  // namespace parents
