// The gate's sum and the two digits of its answer: 40 + 7 = [4][|]
#pragma once

#include <vector>

#include "engine/scene/tasks.h"
#include "engine/screen/canvas_items.h"

namespace parents {

class MathController : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;

  void GenerateMathTask(engine::Callback<bool> onMathCompleted, bool isDifficult);
  void Input(int digit);  // tells the verdict after the right answer or any second digit
  void ClearAnswer();

  void ShowTask();                                          // at once
  engine::Task<> ShowTaskAgain(engine::CancelToken token);  // part by part
  void ClearTask();
  void CheerTask();  // the right answer has been given

  int LeftNumber() const { return _leftNumber; }
  int RightNumber() const { return _rightNumber; }

  bool hasInput = false;  // exactly one digit
  int input = -1;         // -1: nothing typed

 private:
  void CheckAnswer(int userAnswer);
  void EmptyAnswer();
  void ShowDigit(int image, int digit);
  void AnimateCursor(int answerDigit);
  void StopCleanCursor();

  std::vector<engine::Ref<engine::CanvasItem>> mathProblemImage;  // all parts of the row, the answer's digits last
  std::vector<engine::Ref<engine::Label>> numbersImage;           // two digits each: left number, right number, answer
  std::vector<engine::Ref<engine::Image>> answerFields;           // the one that is filled next is marked
  engine::PictureRef plainField, markedField;

  int _leftNumber = 0, _rightNumber = 0, _answer = 0;
  engine::Callback<bool> OnMathCompleted;
  engine::Ref<engine::Image> activeCursor;
  engine::Sequence blink_;
};

}  // namespace parents
