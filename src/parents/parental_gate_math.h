// The parental gate: a sum that only grown-ups solve. One for the whole run, over all scenes.
//
//   (*ParentalGateMath::instance)->Show({this, &Menu::OpenParentsArea}, {this, &Menu::Stay}, true);
//
// One of the two is called once, when the gate has gone: the first after the right answer, the second when somebody
// closed it. Wrong answers bring another sum, as often as one likes. Without an instance nobody can be asked, and what
// lies behind stays closed.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/world.h"
#include "engine/screen/controls.h"
#include "parents/common_audio_clips.h"
#include "parents/math_controller.h"
#include "parents/parental_gate_title.h"

namespace ParentalGateMathUtils {

class ParentalGate : public engine::Component {
 public:
  // The gate with its simple sums; none when there is no gate.
  static engine::Ref<ParentalGate> GetInstance(bool participateInABTest);
  virtual void Show(engine::Callback<> callbackOnSuccess, engine::Callback<> callbackOnFail, bool withAnimation) = 0;

 protected:
  static inline engine::PerRun<bool> _isParticipatingInABTest{false};
};

}  // namespace ParentalGateMathUtils

namespace parents {

class ParentalGateMath : public ParentalGateMathUtils::ParentalGate {
 public:
  static inline engine::PerRun<engine::Ref<ParentalGateMath>> instance;
  bool isPopupShown = false;  // until it has gone

  void Show(engine::Callback<> callbackOnSuccess, engine::Callback<> callbackOnFail, bool withAnimation) override;
  void ClosePopupForEscape();  // the back key
  void RemoveCallbacks() { _calbackOnSuccess = _calbackOnFailure = {}; }
  void SetDifficultyLevel(bool isDifficultProblem) { _isDifficultProblem = isDifficultProblem; }

  enum class Orientation { Horizontal, Vertical };
  void SetVerticalOrientation() { SetUpCanvasScale(Orientation::Vertical); }
  void SetHorizonatalOrientation() { SetUpCanvasScale(Orientation::Horizontal); }

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void SetUpCanvasScale(Orientation orientation);
  void UpdateGateLocalization();
  void GenerateTask();
  void PlaceOutside();
  engine::Task<> Open();
  void PlayTask();

  void OnNumberPressed(int digit);
  void OnClearPressed();
  void EnableClearButton(bool enable, bool withAnimation);
  void OnMathCompleted(bool isCorrect);
  engine::Task<> AcceptAnswer();
  engine::Task<> AskAgain();

  engine::Task<> ClosePopup(engine::Callback<> actionOnClose);
  void EndClosing();
  void SetTouch(bool enabled);
  void Play(const engine::ClipPtr& clip);

  engine::Ref<ParetalGateTitle> _parentalGateTitle;
  engine::Ref<engine::Rectangle> popupTransform;  // its own group switches touch
  engine::Ref<MathController> mathController;
  std::vector<engine::Ref<engine::Button>> numberButtons;  // each named by its digit
  engine::Ref<engine::Button> closeButton, layerCloseButton, clearAnswerButton;
  std::shared_ptr<EngineUtils::CommonAudioClips> commonAudioClips;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  engine::Ref<engine::Canvas> canvasScaler;

  engine::Vec2 clearAnswerBtnOriginPosition;
  engine::Callback<> _calbackOnSuccess, _calbackOnFailure, actionOnClose_;
  std::string _gateLanguageCode;
  bool _isDifficultProblem = false, touchEnabled = false;
  bool isLeaving_ = false;      // the right answer was given, or it is closing
  engine::CancelSource steps_;  // of what moves now
};

// A digit's label is pale while it is pressed.
class ButtonController : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("text", text); }
  void OnPointerDown(engine::Pointer&) override { text->colour = {0.6f, 0.824f, 0.973f, 1}; }
  void OnPointerUp(engine::Pointer&) override { text->colour = engine::kWhite; }
  engine::Ref<engine::Label> text;
};

}  // namespace parents
