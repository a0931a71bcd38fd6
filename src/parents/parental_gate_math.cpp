/*
 * Runs one gate through its whole round: Show stores both callbacks, sets a sum and swings the
 * panel in; digits go to mathController, which reports to OnMathCompleted. A wrong answer shakes
 * the panel and brings another sum, a right one leads through ClosePopup to EndClosing, which
 * calls the chosen action. The waits in between are coroutines that hold a token of steps_, so a
 * new Show or a closing can break them off. isLeaving_ marks that the outcome is settled, and
 * touchEnabled that the panel takes input.
 */
#include "parents/parental_gate_math.h"

#include "engine/scene/audio.h"
#include "localization/languages.h"
#include "toolkit/device/native_bindings.h"
#include "toolkit/device/platform.h"
#include "toolkit/device/screen_utils.h"
#include "toolkit/scene/escape_button_click_handler.h"

using namespace engine;
namespace ScreenUtils = EngineUtils::ScreenUtils;

// Asking for the gate also sets it back to simple sums, so difficult ones have to be chosen after
// this call.
Ref<ParentalGateMathUtils::ParentalGate> ParentalGateMathUtils::ParentalGate::GetInstance(bool participateInABTest) {
  *_isParticipatingInABTest = participateInABTest;
  const auto gate = *parents::ParentalGateMath::instance;
  if (gate) gate->SetDifficultyLevel(false);
  return gate;
}

namespace parents {

using localization::Languages::Current;
using toolkit::EscapeButtonClickHandler;

static const Registered<ParentalGateMath> kParentalGateMath("parents/ParentalGateMath");
static const Registered<ButtonController> kButtonController("parents/ButtonController");

constexpr float kCanvasHeight = 1080;
constexpr int kPrompts = 5;  // recordings of the title in each language

void ParentalGateMath::Fields(FieldList& f) {
  f("parentalGateTitle", _parentalGateTitle)("popupTransform", popupTransform)("mathController", mathController);
  f("numberButtons", numberButtons)("closeButton", closeButton)("layerCloseButton", layerCloseButton);
  f("clearAnswerButton", clearAnswerButton)("commonAudioClips", commonAudioClips);
  f("canvasGroup", canvasGroup)("canvasScaler", canvasScaler);
}

void ParentalGateMath::OnCreated() {
  // Should a second gate be created, the first one stays and the newcomer goes before it
  // subscribes to anything.
  if (*instance) return DestroyNow(Object());
  *instance = this;
  Survive(Object());

  // Read before EnableClearButton first moves the button, since this is the place it returns to.
  clearAnswerBtnOriginPosition = clearAnswerButton->Object().Get<Rectangle>()->AnchoredPlace();
  // The object's name must begin with a number, as "7" gives 7; otherwise std::stoi throws when
  // the button is pressed.
  for (const auto& button : numberButtons)
    button->onClick.Add({this, [this, button] { OnNumberPressed(std::stoi(button->Object().name)); }});
  clearAnswerButton->onClick.Add(this, &ParentalGateMath::OnClearPressed);
  closeButton->onClick.Add({this, [this] {
                              Play(commonAudioClips->clickClip);
                              ClosePopup(_calbackOnFailure);
                            }});
  layerCloseButton->onClick.Add({this, [this] {
                                   if (touchEnabled) ClosePopup(_calbackOnFailure);
                                 }});
  EscapeButtonClickHandler::Subscribe({this, &ParentalGateMath::ClosePopupForEscape});

  EndClosing();
  canvasGroup->alpha = 0;
  PlaceOutside();
  UpdateGateLocalization();
}

void ParentalGateMath::OnDestroyed() {
  EscapeButtonClickHandler::Unsubscribe({this, &ParentalGateMath::ClosePopupForEscape});
}

void ParentalGateMath::SetUpCanvasScale(Orientation orientation) {
  const float size = ScreenUtils::IsTablet() ? 1170 : 940;
  canvasScaler->referenceSize = {size, size};
  canvasScaler->match = orientation == Orientation::Vertical ? 0 : 1;
}

void ParentalGateMath::UpdateGateLocalization() {
  _gateLanguageCode = Current().code;
  _parentalGateTitle->LocalizeTitle();
}

// ---- coming

void ParentalGateMath::Show(Callback<> callbackOnSuccess, Callback<> callbackOnFail, bool withAnimation) {
  // The fresh token has to exist before Open takes it; cancelling the old one stops what an
  // earlier round left running.
  steps_.Cancel();
  steps_.Renew();
  // This must come before the new callbacks are stored, because EndClosing empties both.
  if (isLeaving_) EndClosing();  // whoever asked before hears of it
  if (_gateLanguageCode != Current().code) UpdateGateLocalization();
  const Vec2 screen = ScreenUtils::ScreenSizeInPixels();  // its window may have changed since the last time
  SetUpCanvasScale(screen.y >= screen.x ? Orientation::Vertical : Orientation::Horizontal);

  isPopupShown = true;
  _calbackOnSuccess = std::move(callbackOnSuccess);
  _calbackOnFailure = std::move(callbackOnFail);
  GenerateTask();
  mathController->ShowTask();
  EnableClearButton(false, false);
  PlaceOutside();
  SetTouch(false);
  canvasGroup->catchesFingers = true;
  layerCloseButton->SetOn(true);
  FadeTo(canvasGroup, 1, 0.1f);

  if (withAnimation) {
    Open();
  } else {
    popupTransform->SetAnchoredPlace({});
    popupTransform->Object().SetLocalAngle(0);
    SetTouch(true);
  }
}

void ParentalGateMath::GenerateTask() {
  mathController->GenerateMathTask({this, &ParentalGateMath::OnMathCompleted}, _isDifficultProblem);
}

static Vec2 PlaceOutsideOfScreen() {
  return {ScreenUtils::ScreenWidthUI(1, kCanvasHeight), -ScreenUtils::ScreenHeightUI(1, kCanvasHeight)};
}

void ParentalGateMath::PlaceOutside() {
  // A tween still running would pull the panel away from the place set below.
  KillTweens(popupTransform->Object());
  popupTransform->SetAnchoredPlace(PlaceOutsideOfScreen());
  popupTransform->Object().SetLocalAngle(90);
}

Task<> ParentalGateMath::Open() {
  const CancelToken token = steps_.Token();
  constexpr float kSeconds = 0.7f;
  TurnLocalTo(popupTransform->Object(), 0, kSeconds).Ease(Ease::OutSine);
  co_await MoveAnchoredTo(popupTransform->Object(), {}, kSeconds).Ease(Ease::OutBack).With(token);
  PlayTask();
  SetTouch(true);
}

void ParentalGateMath::PlayTask() {
  // Difficult sums come without a spoken title. For the others the path is built from the
  // language, such as "localization/en/title-3"; the British recordings are asked for only on iOS.
  if (_isDifficultProblem) return;
  std::string code = Current().code;
  if (code == "en" && toolkit::Utils::GetPlatform() == toolkit::AppPlatform::IOS &&
      toolkit::MyNativeBindings::GetPrefferedLanguage() == "en-GB")
    code = "en-GB";
  // Not all languages have been spoken.
  Play(FindClip("localization/" + code + "/title-" + std::to_string(RandomInt(1, kPrompts))));
}

// ---- the answer

void ParentalGateMath::OnNumberPressed(int digit) {
  Play(commonAudioClips->parentalGateNumberClickClip);
  // The clear button moves only when input appears or vanishes: the first digit brings it in, and
  // a second one leaves it alone as long as hasInput stays true.
  const bool hadInput = mathController->hasInput;
  mathController->Input(digit);
  if (mathController->hasInput != hadInput) EnableClearButton(mathController->hasInput, true);
}

void ParentalGateMath::OnClearPressed() {
  Play(commonAudioClips->getClip);
  mathController->ClearAnswer();
  EnableClearButton(false, true);
}

// Enabling starts from the faded, shifted state and animates even without withAnimation; disabling
// either jumps to that state or glides there from wherever the button is.
void ParentalGateMath::EnableClearButton(bool enable, bool withAnimation) {
  SceneObject& button = clearAnswerButton->Object();
  const auto image = button.Get<Image>();
  const auto area = button.Get<Rectangle>();
  const Vec2 aside = clearAnswerBtnOriginPosition + Vec2{ScreenUtils::ScreenHeightUI(0.025f, kCanvasHeight), 0};
  KillTweens(button);
  KillTweens(image);
  clearAnswerButton->interactable = enable;
  if (enable || !withAnimation) {
    area->SetAnchoredPlace(aside);
    image->colour.a = 0;
    button.SetScale(0.8f);
  }
  if (enable) {
    FadeTo(image, 1, 0.2f);
    MoveAnchoredTo(button, clearAnswerBtnOriginPosition, 0.2f).Ease(Ease::OutSine);
    ScaleTo(button, 1, 0.2f);
  } else if (withAnimation) {
    FadeTo(image, 0, 0.1f);
    MoveAnchoredTo(button, aside, 0.1f).Ease(Ease::OutSine);
    ScaleTo(button, 0.8f, 0.2f);
  }
}

void ParentalGateMath::OnMathCompleted(bool isCorrect) {
  SetTouch(false);
  isCorrect ? AcceptAnswer() : AskAgain();
}

Task<> ParentalGateMath::AcceptAnswer() {
  const CancelToken token = steps_.Token();
  isLeaving_ = true;  // from here on the back key changes nothing
  // Set now, so that a Show during the half second below still reports the success through
  // EndClosing.
  actionOnClose_ = _calbackOnSuccess;
  Play(commonAudioClips->parentalGateRightClip);
  mathController->CheerTask();
  co_await Seconds(0.5, token);
  // ClosePopup returns at once while isLeaving_ is set, so it is lowered just before the call.
  isLeaving_ = false;
  ClosePopup(_calbackOnSuccess);
}

Task<> ParentalGateMath::AskAgain() {
  const CancelToken token = steps_.Token();
  const Ref<SceneObject> panel = popupTransform->Object();
  Play(commonAudioClips->parentalGateWrongClip);
  // The panel goes to -10, to 10 and back to 0 in 0.6 seconds. The wrong answer vanishes at the
  // first turn, and touch returns only after the next sum is shown.
  co_await MoveAnchoredXTo(panel, -10, 0.2f).Ease(Ease::OutSine).With(token);
  mathController->ClearTask();
  co_await MoveAnchoredXTo(panel, 10, 0.2f).Ease(Ease::InOutSine).With(token);
  co_await MoveAnchoredXTo(panel, 0, 0.2f).Ease(Ease::InOutSine).With(token);
  GenerateTask();
  co_await mathController->ShowTaskAgain(token);
  PlayTask();
  SetTouch(true);
}

// ---- going

void ParentalGateMath::ClosePopupForEscape() {
  // Without the check, the back key would start a closing while no gate is open.
  if (isPopupShown) ClosePopup(_calbackOnFailure);
}

Task<> ParentalGateMath::ClosePopup(Callback<> actionOnClose) {
  // The first to close decides: a second call, even with another action, is dropped.
  if (isLeaving_) co_return;
  isLeaving_ = true;
  actionOnClose_ = std::move(actionOnClose);
  SetTouch(false);
  // Cancelled before the closing takes its own token, or it would stop itself.
  steps_.Cancel();  // of the opening, or of the next sum
  steps_.Renew();
  const CancelToken token = steps_.Token();
  const Ref<SceneObject> panel = popupTransform->Object();
  KillTweens(panel);
  constexpr float kSeconds = 0.5f;
  TurnLocalTo(panel, 90, kSeconds).Ease(Ease::InSine);
  co_await MoveAnchoredTo(panel, PlaceOutsideOfScreen(), kSeconds).Ease(Ease::InBack).With(token);
  EndClosing();
}

// The action comes last: it may show the gate again.
void ParentalGateMath::EndClosing() {
  SetTouch(false);
  canvasGroup->catchesFingers = false;
  layerCloseButton->SetOn(false);
  FadeTo(canvasGroup, 0, 0.1f);
  isPopupShown = isLeaving_ = false;
  RemoveCallbacks();
  // The member is emptied before the call, so the action runs once and whatever a new Show stores
  // is not wiped afterwards.
  std::exchange(actionOnClose_, {})();
}

void ParentalGateMath::SetTouch(bool enabled) {
  touchEnabled = enabled;
  popupTransform->Object().Get<CanvasGroup>()->catchesFingers = enabled;
}

void ParentalGateMath::Play(const ClipPtr& clip) {
  // A clip that wasn't found is null and stays silent; PlayTask relies on this.
  if (clip) WorldSounds().Play(clip, SoundKind::Interface);
}

}  // namespace parents
