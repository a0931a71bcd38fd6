#include "toolkit/screen/modal_panel.h"

#include "engine/scene/world.h"
#include "toolkit/scene/escape_button_click_handler.h"

namespace toolkit {

using namespace engine;

void ModalPanel::Fields(FieldList& f) {
  f("panel", panel)("blackout", _blackout)("raycaster", raycaster);
  f("hiddenPosition", _hiddenPosition)("shownPosition", shownPosition);
  f("animDuration", _animDuration)("blackOutFade", _blackOutFade);
  f.Does("ShowPopup", &ModalPanel::ShowPopup).Does("HidePopup", &ModalPanel::Close);
}

void ModalPanel::OnCreated() {
  if (!panel) panel = Object().Get<Rectangle>();
  panel->SetAnchoredPlace({panel->AnchoredPlace().x, _hiddenPosition});
  if (_blackout) _blackout->colour.a = 0;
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

std::vector<Ref<ModalPanel>> ModalPanel::Asking() {
  std::vector<Ref<ModalPanel>> asking;
  for (const auto& root : World::Now().Roots())
    for (const auto& panel : root->GetBelow<ModalPanel>())
      if (panel->IsPopupShowed() || panel->IsAnimating()) asking.push_back(panel);
  return asking;
}

void ModalPanel::TogglePopup(bool enabled, Callback<> actionOnComplete) {
  _tweenSequence.Finish();
  Sequence slide;
  slide.Add(MoveAnchoredYTo(panel->Object(), enabled ? shownPosition : _hiddenPosition, _animDuration)
                .Ease(enabled ? Ease::OutBack : Ease::InBack));
  if (_blackout) slide.Join(FadeTo(_blackout, enabled ? _blackOutFade : 0, _animDuration));
  if (raycaster) raycaster->SetOn(enabled);
  slide.Then({this, [this, enabled, actionOnComplete] {
                _tweenSequence = {};
                isPopupShowed_ = enabled;
                const Callback<> close(this, &ModalPanel::Close);
                EscapeButtonClickHandler::Unsubscribe(close);
                if (enabled) EscapeButtonClickHandler::Subscribe(close);
                actionOnComplete();
              }});
  _tweenSequence = slide;
}

}  // namespace toolkit
