#include "parents/shelf_canvas_controller.h"

namespace parents {

using namespace engine;

static const Registered<ShelfCanvasController> kShelfCanvasController("parents/ShelfCanvasController");

constexpr float kSlideSeconds = 0.5f;

void ShelfCanvasController::Fields(FieldList& f) { f("badge", badge); }

void ShelfCanvasController::HideShelf() {
  isHidden = true;
  KillTweens(badge->Object());
  MoveAnchoredTo(badge->Object(), {0, -badge->Size().y}, kSlideSeconds).Ease(Ease::OutSine);
}

void ShelfCanvasController::TryShowShelf() { ShowShelfSilently(); }

void ShelfCanvasController::ShowShelfSilently() {
  isHidden = false;
  KillTweens(badge->Object());
  MoveAnchoredTo(badge->Object(), {0, 0}, kSlideSeconds).Ease(Ease::OutSine);
}

}  // namespace parents
