// How a card of the menu looks: its cover, its frame, and what a finger does to it.
#pragma once

#include "engine/screen/canvas_items.h"
#include "menu/menu_item_utils.h"

namespace menu {

class MenuItemUIHandler : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  void Setup(engine::Ref<MenuItem> menuItem, catalogue::MenuItemData menuItemData);
  engine::Task<> LoadCover(engine::CancelToken cancellationToken);
  void SetDefaultCover();  // in place of a loaded one, for as long as nobody sees the card
  void HandleItemSkin();
  void EnableFrame(bool isEnabled, engine::Colour color);

  void AnimatePress();
  void AnimateRelease();
  void Fade(float value, float duration);
  void HandlePressedFade(bool isPressed, float duration);
  void ScaleItem(float value, float duration);
  void SetupInitScale(float value) { _initScale = value; }

 private:
  engine::PictureRef DefaultIcon() const;
  bool IsGone() const;
  void Tint(engine::Tween tween);

  engine::Ref<engine::SceneObject> _mainObject;  // what gets smaller under a finger
  engine::Ref<engine::Image> _cover, _frame;
  engine::Ref<MenuItem> _menuItem;
  catalogue::MenuItemData _menuItemData;
  engine::Tween _currentFadeTween;  // of the cover: one at a time
  float _initScale = 0;             // 0: not known yet
  bool _isCoverLoaded = false;
};

}  // namespace menu
