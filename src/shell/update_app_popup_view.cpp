/*
 * Fills the update pop-up, fades it in and out, and keeps its buttons equally wide. SetType has to
 * run before SetLocalizationTerms, which picks the main title by the kind of update stored there.
 * The widths need no call: RectMaxSizeSetter asks each active HorizontalRectShrinker for its wish
 * every late update and hands the largest back to all.
 */
#include "shell/update_app_popup_view.h"

#include <algorithm>

#include "localization/localization_helper.h"

namespace shell {

using namespace engine;

static const Registered<UpdateAppPopupView> kUpdateAppPopupView("shell/UpdateAppPopupView");
static const Registered<HorizontalRectShrinker> kHorizontalRectShrinker("shell/HorizontalRectShrinker");
static const Registered<RectMaxSizeSetter> kRectMaxSizeSetter("shell/RectMaxSizeSetter");

void UpdateAppPopupView::Fields(FieldList& f) {
  f("_mainCanvas", _mainCanvas)("_updateNowButton", _updateNowButton)("_updateLaterButton", _updateLaterButton);
  f("_closeButton", _closeButton)("_mainTitleLocalize", _mainTitleLocalize);
  f("_secondTitleLocalize", _secondTitleLocalize)("_buttonUpdateLocalize", _buttonUpdateLocalize);
  f("_buttonLaterLocalize", _buttonLaterLocalize)("_buttonCloseLocalize", _buttonCloseLocalize);
  f("_tweenDuration", _tweenDuration);
}

// A forced update shows the close button in place of the later button, so exactly one of the two
// is active.
void UpdateAppPopupView::SetType(UpdateType updateType) {
  _isForce = updateType == UpdateType::Force;
  _closeButton->Object().SetActive(_isForce);
  _updateLaterButton->Object().SetActive(!_isForce);
}

void UpdateAppPopupView::SetLocalizationTerms(const PopupLocalizationTerms& terms) {
  const auto show = [&](Ref<localization::Localize> text, const std::string& term) {
    localization::LocalizationHelper::LocalizeText(text, term, terms.FontTerm);
  };
  show(_mainTitleLocalize, _isForce ? terms.MainTitleForceText : terms.MainTitleSoftText);
  show(_secondTitleLocalize, terms.SecondTitleText);
  show(_buttonUpdateLocalize, terms.ButtonNowText);
  show(_buttonLaterLocalize, terms.ButtonLaterText);
  show(_buttonCloseLocalize, terms.ButtonCloseText);
}

Task<> UpdateAppPopupView::ShowPopupAsync() {
  // Starts from fully transparent, so that the fade runs its whole way even if the canvas was left
  // visible.
  _mainCanvas->alpha = 0;
  co_await FadeTo(_mainCanvas, 1, _tweenDuration);
}
Task<> UpdateAppPopupView::HidePopupAsync() { co_await FadeTo(_mainCanvas, 0, _tweenDuration); }

float HorizontalRectShrinker::PreferredHorizontalSize() const {
  // With the default limits a label 200 wide gives 200 + 2 * 48 = 296, while one of 400 would give
  // 496 and is held at 460. The clamp needs narrowest to be no larger than widest.
  return std::clamp(PreferredSize(label->Object()).x + 2 * margin, narrowest, widest);
}

void HorizontalRectShrinker::SetTargetHorizontalSize(float size) {
  const auto button = Object().Get<Rectangle>();
  // Writes only a changed width, as this is called every frame; the height stays as it was.
  if (button->SizeDelta().x != size) button->SetSizeDelta({size, button->SizeDelta().y});
}

void RectMaxSizeSetter::OnLateUpdate() {
  float width = 0;
  for (const auto& button : _buttonShrinkers)
    if (button->Object().IsActive()) width = std::max(width, button->PreferredHorizontalSize());
  // Hidden buttons have no say in the width but receive it too.
  for (const auto& button : _buttonShrinkers) button->SetTargetHorizontalSize(width);
}

}  // namespace shell
