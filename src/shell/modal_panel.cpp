#include "shell/modal_panel.h"

#include "shell/escape_button_click_handler.h"

namespace shell {

using namespace engine;

void ModalPanel::Fields(FieldList& f) {
  f("panel", panel)("blackout", blackout)("raycaster", raycaster);
  f("hiddenPosition", hiddenPosition)("shownPosition", shownPosition)("animDuration", animDuration)("blackOutFade", blackOutFade);
  f.Does("ShowPopup", &ModalPanel::ShowPopup).Does("HidePopup", &ModalPanel::Close);
}

void ModalPanel::OnCreated() {
  if (!panel) panel = Object().Get<Rectangle>();
  panel->SetAnchoredPlace({panel->AnchoredPlace().x, hiddenPosition});
  if (blackout) blackout->colour.a = 0;
  if (raycaster) raycaster->SetOn(false);
}

void ModalPanel::ShowPopup() {
  if (isPopupShowed_ || IsAnimating()) return;
  OnShowing();
  TogglePopup(true);
}

void ModalPanel::HidePopup(Callback<> actionWhenComplete) {
  if (!isPopupShowed_ || IsAnimating()) return;
  OnHiding();
  TogglePopup(false, std::move(actionWhenComplete));
}

void ModalPanel::TogglePopup(bool enabled, Callback<> actionOnComplete) {
  tweenSequence_.Finish();
  Sequence slide;
  slide.Add(MoveAnchoredYTo(panel->Object(), enabled ? shownPosition : hiddenPosition, animDuration)
                .Ease(enabled ? Ease::OutBack : Ease::InBack));
  if (blackout) slide.Join(FadeTo(blackout, enabled ? blackOutFade : 0, animDuration));
  if (raycaster) raycaster->SetOn(enabled);
  slide.Then({this, [this, enabled, actionOnComplete] {
                tweenSequence_ = {};
                isPopupShowed_ = enabled;
                const Callback<> close(this, &ModalPanel::Close);
                EscapeButtonClickHandler::Unsubscribe(close);
                if (enabled) EscapeButtonClickHandler::Subscribe(close);
                actionOnComplete();
              }});
  tweenSequence_ = slide;
}

}  // namespace shell
