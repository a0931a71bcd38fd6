// A panel that asks something: it slides up while the screen behind it darkens, and nothing behind it can be touched.
// (A Popup is only a window that grows and shrinks.)
//
//   class QuitGamePopup : public toolkit::ModalPanel { ... };
//   {"name": "quit", "Canvas": {"order": 50}, "CanvasRaycaster": {}, "shell/QuitGamePopup": {"hiddenPosition": -2000,
//     "panel": "panel", "blackout": "blackout", "raycaster": "."}},
//
// A scene file may show the panel in its place: it hides when it is created. While it is fully shown, the back key
// closes it. What is asked of it while it slides is ignored.
#pragma once

#include <vector>

#include "engine/scene/tweens.h"
#include "engine/screen/canvas_items.h"

namespace toolkit {

class ModalPanel : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;  // a class of its own that overrides this calls it first

  void ShowPopup();
  void HidePopup(engine::Callback<> actionWhenComplete = {});  // called once it is gone
  void Close() { HidePopup(); }                                // what the back key does; in scene files "HidePopup"
  bool IsPopupShowed() const { return isPopupShowed_; }        // fully; false from the end of hiding
  bool IsAnimating() const { return !_tweenSequence.IsOver(); }
  // Those that are up or on their way.
  static std::vector<engine::Ref<ModalPanel>> Asking();

  engine::Ref<engine::Rectangle> panel;  // none: its own object's
  engine::Ref<engine::Image> _blackout;
  engine::Ref<engine::CanvasRaycaster> raycaster;  // on from the start of showing to the start of hiding
  float _hiddenPosition = -1200;                   // where the panel waits: its anchored y
  float shownPosition = 0;
  float _animDuration = 0.5f;   // seconds
  float _blackOutFade = 0.85f;  // how dark it gets behind the panel

 protected:
  virtual void OnShowing() {}  // before it slides: music, sounds, texts
  virtual void OnHiding() {}
  void TogglePopup(bool enabled, engine::Callback<> actionOnComplete = {});  // ends a slide that still runs

 private:
  engine::Tween _tweenSequence;
  bool isPopupShowed_ = false;
};

}  // namespace toolkit
