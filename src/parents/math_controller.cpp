#include "parents/math_controller.h"

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace parents {

using namespace engine;

static const Registered<MathController> kMathController("parents/MathController");

constexpr int kRightTens = 2, kAnswer = 4;  // in the list of digits

void MathController::Fields(FieldList& f) {
  f("mathProblemImage", mathProblemImage)("numbersImage", numbersImage);
  f("answerFields", answerFields)("plainField", plainField)("markedField", markedField);
}

// ---- the sum

void MathController::GenerateMathTask(Callback<bool> onMathCompleted, bool isDifficult) {
  OnMathCompleted = std::move(onMathCompleted);
  EmptyAnswer();
  if (isDifficult) {
    const int k = RandomInt(1, 7), tens = RandomInt(1, std::max(1, k - 1));
    _leftNumber = 10 * tens + RandomInt(1, 8);
    _rightNumber = 10 * RandomInt(1, 8 - k);
  } else {
    _leftNumber = 10 * RandomInt(2, 7);
    _rightNumber = RandomInt(1, 8);
  }
  _answer = _leftNumber + _rightNumber;
  Log(isDifficult ? "DIFFICULT PROBLEM" : "NO DIFFICULT PROBLEM");

  ShowDigit(0, _leftNumber / 10);
  ShowDigit(1, _leftNumber % 10);
  ShowDigit(kRightTens, _rightNumber / 10);
  ShowDigit(3, _rightNumber % 10);
  numbersImage.at(kRightTens)->Object().SetActive(_rightNumber >= 10);
}

void MathController::ShowDigit(int image, int digit) {
  numbersImage.at(static_cast<std::size_t>(image))->SetText(std::to_string(digit));
}

// ---- the answer

void MathController::Input(int digit) {
  if (input <= 0) {  // a zero in front counts as nothing
    input = digit;
    hasInput = true;
    ShowDigit(kAnswer, digit);
    AnimateCursor(1);
  } else {
    input = input * 10 + digit;
    hasInput = false;
    ShowDigit(kAnswer + 1, digit);
    StopCleanCursor();
  }
  CheckAnswer(input);
}

void MathController::CheckAnswer(int userAnswer) {
  if (userAnswer == _answer) OnMathCompleted(true);
  else if (userAnswer >= 10) OnMathCompleted(false);
}

void MathController::ClearAnswer() {
  Log("clean answers");
  EmptyAnswer();
}

void MathController::EmptyAnswer() {
  input = -1;
  hasInput = false;
  for (int i = 0; i < 2; ++i) numbersImage.at(static_cast<std::size_t>(kAnswer + i))->SetText("");
  AnimateCursor(0);
}

void MathController::AnimateCursor(int answerDigit) {
  constexpr float kFade = 0.2f, kHold = 0.2f;  // seconds
  StopCleanCursor();
  const auto place = static_cast<std::size_t>(answerDigit);
  answerFields.at(place)->picture = markedField;
  activeCursor = numbersImage.at(kAnswer + place)->Object().Child(0)->Get<Image>();
  blink_ = Sequence();
  blink_.Add(FadeTo(activeCursor, 1, kFade).Ease(Ease::InOutSine)).Pause(kHold);
  blink_.Add(FadeTo(activeCursor, 0, kFade).Ease(Ease::InOutSine)).Pause(kHold);
  blink_.Loops(-1);
}

void MathController::StopCleanCursor() {
  blink_.Kill();
  for (const auto& field : answerFields) field->picture = plainField;
  for (std::size_t i = 0; i < 2; ++i) numbersImage.at(kAnswer + i)->Object().Child(0)->Get<Image>()->colour.a = 0;
}

// ---- how the row comes and goes

void MathController::ShowTask() {
  for (const auto& part : mathProblemImage) {
    KillTweens(part);
    KillTweens(part->Object());
    part->colour.a = 1;
    part->Object().SetScale(1);
  }
}

Task<> MathController::ShowTaskAgain(CancelToken token) {
  co_await Seconds(0.3, token);
  const auto parts = mathProblemImage;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    FadeTo(parts[i], 1, 0.2f);
    if (i + 2 >= parts.size()) {  // the answer's digits are empty
      KillTweens(parts[i]->Object());
      parts[i]->Object().SetScale(1);
    } else {
      ScaleTo(parts[i]->Object(), 1, 0.2f);
      co_await Seconds(0.1, token);
    }
  }
  co_await Seconds(0.1, token);
}

void MathController::ClearTask() {
  OnMathCompleted = {};
  for (const auto& part : mathProblemImage) {
    FadeTo(part, 0, 0.2f).Ease(Ease::InBack);
    ScaleTo(part->Object(), 0, 0.2f).Ease(Ease::InBack);
  }
  StopCleanCursor();
}

void MathController::CheerTask() {
  for (const auto& part : mathProblemImage)
    Sequence()
        .Add(ScaleTo(part->Object(), 1.1f, 0.25f).Ease(Ease::InBack))
        .Add(ScaleTo(part->Object(), 1, 0.25f).Ease(Ease::OutBack));
}

}  // namespace parents
