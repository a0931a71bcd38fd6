// The icon in the main menu that leads to the maker's other apps.
#pragma once

#include <string>

#include "engine/canvas_items.h"
#include "engine/world.h"

namespace parents {

class ShelfCanvasController : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<ShelfCanvasController>> instance;  // none where there is no such icon
  static inline engine::PerRun<engine::Event<>> OnShelfButtonClicked, OnShelfParentalGateOpened, OnShelfParentalGatePassed;

  void Fields(engine::FieldList& f) override;
  void OnStart() override { *instance = this; }
  void HideShelf();          // slides out below the screen
  void TryShowShelf();       // and back, once its catalogue is there in the app's language
  void ShowShelfSilently();  // the same without a sound

  engine::Ref<engine::Rectangle> badge;
  bool isHidden = false;
};

namespace ShelfItem {
inline engine::PerRun<engine::Event<std::string, int>> OnGetNowButtonClicked;  // of which app, and its place on the shelf
}

}  // namespace parents
