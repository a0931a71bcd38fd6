// How the parents' area fits phones and tablets, upright or lying: its canvas, and its menu. On a lying screen the menu
// is a column beside the page; on an upright one a drawer that a bar at the top opens.
#pragma once

#include <string>

#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "toolkit/screen/adjuster.h"
#include "toolkit/screen/state_button.h"

namespace parents {

class CanvasAdjuster : public toolkit::Adjuster {
 public:
  void OnCreated() override { UpdateLayout(); }  // all that is made next finds the room that it will have
  void UpdateLayout() override;
};

// An entry of the menu, which shows its page.
class MenuItemAdjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void Init(engine::Ref<engine::SceneObject> page, const engine::PictureRef& icon,
            engine::Callback<engine::Ref<MenuItemAdjuster>> callback, const std::string& name);
  void Activate();
  void ResetItem();
  void SetNameState(bool isShown) { _itemName->Object().SetActive(isShown); }
  void UpdateLayoutManually() { UpdateLayout(); }
  void UpdateLayout() override;

  engine::Ref<engine::SceneObject> Page;

 private:
  void ShowChosen(bool isChosen);
  engine::Ref<toolkit::StateButton> _button;
  engine::Ref<engine::Label> _itemName, _smallName;  // beside the symbol, or below it
  engine::Ref<engine::Image> _pointer;               // behind the chosen entry
  engine::Colour chosenColour = engine::kWhite;      // of its name
};

class MenuAdjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;
  void SwitchMenu();  // opens or closes the drawer
  float MenuTopHeight() const;

 private:
  void ApplyVerticalLayout();
  void ApplyHorizontalLayout();
  void ShowNames(bool areShown);
  void UpdateItems();
  void SetScale(float scale);
  engine::LayoutElement& Room() const { return Object().GetOrAdd<engine::LayoutElement>(); }
  engine::SceneObject& BackHolder() const { return *_back->Object().Parent(); }
  engine::SceneObject& BackRow() const { return *BackHolder().Parent(); }

  engine::Ref<engine::Rectangle> _menuTop;
  engine::Ref<MenuItemAdjuster> _back;  // in its holder, which is in its row
  engine::Ref<engine::ScrollView> _viewport;
  engine::Ref<engine::Column> _menuItemsContainer;
  engine::Ref<engine::SceneObject> _fadeButton;  // behind the open drawer
};

}  // namespace parents
