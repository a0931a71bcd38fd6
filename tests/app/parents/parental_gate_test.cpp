#include "app/whole_app.h"
#include "engine/scene/audio.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/input.h"
#include "localization/languages.h"
#include "parents/parental_gate_math.h"
#include "toolkit/scene/escape_button_click_handler.h"

namespace parents {
namespace {

using namespace engine;
using localization::Languages::SetCurrent;

class ParentalGateTest : public WholeApp {
 protected:
  void SetUp() override {
    Open("templates/empty");
    MakeObject("back").Add<toolkit::EscapeButtonClickHandler>();
    FillScene();
  }
  void FillScene() {
    MakeObject("camera").Add<Camera>();
    MakeObject("events").Add<EventSystem>();
    BringGate();
  }
  void BringGate() { Copy(*LoadAsset<Template>("templates/ParentalGate")); }
  ParentalGateMath& Gate() { return **ParentalGateMath::instance; }
  MathController& Sum() { return Get<MathController>("ParentalGate/popup/task"); }
  std::string Shown(const std::string& digit) { return Get<Label>("ParentalGate/popup/task/" + digit).GetText(); }

  void Show(bool withAnimation = true) {
    Gate().Show([this] { ++solved; }, [this] { ++closed; }, withAnimation);
    Wait(withAnimation ? 0.75f : 0);
  }
  void Type(int digit) { Tap("ParentalGate/popup/keys/" + std::to_string(digit)); }
  int solved = 0, closed = 0;
};

TEST_F(ParentalGateTest, TheRightSumOpensTheWay) {
  Show();
  ASSERT_FALSE(WorldSounds().Plays().empty());
  EXPECT_EQ(WorldSounds().Plays().back().clip.substr(0, 6), "title-");
  Picture("open");
  TypeAnswer();
  PressBack();  // too late to change one's mind
  Wait(0.8f);
  EXPECT_EQ(solved, 0) << "it is still closing";
  EXPECT_TRUE(Gate().isPopupShown);
  Wait(0.3f);
  EXPECT_EQ(solved, 1);
  EXPECT_EQ(closed, 0);
  EXPECT_FALSE(Gate().isPopupShown);
}

TEST_F(ParentalGateTest, AWrongSumBringsAnotherOne) {
  Show();
  for (int i = 0; i < 3; ++i) {
    TypeAnswer(1);
    Type(5);  // while it shakes nothing can be typed
    Wait(2.5f);
    EXPECT_EQ(Sum().input, -1);
    EXPECT_EQ(Get<Label>("ParentalGate/popup/task/left/tens").colour.a, 1);
  }
  TypeAnswer();
  Wait(1.2f);
  EXPECT_EQ(solved, 1);
}

TEST_F(ParentalGateTest, ItCanBeClosedAtAnyMoment) {
  const struct {
    const char* what;
    bool isWrongBefore;
    float after;         // seconds since it was shown, or since the wrong answer
    const char* button;  // "": the back key
    int closed;
  } cases[] = {
      {"the cross", false, 1, "popup/close", 1},
      {"beside the panel", false, 1, "layer", 1},
      {"beside the panel, while it comes", false, 0.3f, "layer", 0},
      {"the back key", false, 1, "", 1},
      {"the back key, while it comes", false, 0.3f, "", 1},
      {"the back key, while it shakes", true, 0.1f, "", 1},
      {"the back key, while the next sum comes", true, 0.8f, "", 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    closed = 0;
    Gate().Show([this] { ++solved; }, [this] { ++closed; }, true);
    if (c.isWrongBefore) {
      Wait(0.8f);
      TypeAnswer(1);
    }
    Wait(c.after);
    if (!*c.button) PressBack();
    else if (std::string(c.button) == "layer") Tap(Vec2{-6.5f, 0});
    else Tap("ParentalGate/" + std::string(c.button));
    Wait(3);
    EXPECT_EQ(closed, c.closed);
    EXPECT_EQ(Gate().isPopupShown, c.closed == 0);
    if (Gate().isPopupShown) PressBack();
    Wait(1);
    PressBack();  // nobody hears of it: the gate has gone
    Wait(1);
    EXPECT_EQ(closed, 1);
  }
  EXPECT_EQ(solved, 0);

  Show(false);  // and the sum is whole again
  EXPECT_EQ(Get<Label>("ParentalGate/popup/task/left/tens").colour.a, 1);
  EXPECT_EQ(Object("ParentalGate/popup/task/left/tens").Scale(), (Vec2{1, 1}));
}

TEST_F(ParentalGateTest, DigitsAreTypedAndErased) {
  Show();
  const SceneObject& erase = Object("ParentalGate/popup/erase");
  Tap("ParentalGate/popup/erase");  // not there yet
  Type(0);
  EXPECT_EQ(Shown("answer/tens/digit"), "0");
  Type(1);  // in place of the zero
  EXPECT_EQ(Shown("answer/tens/digit"), "1");
  EXPECT_EQ(Shown("answer/units/digit"), "");
  Wait(0.3f);
  EXPECT_EQ(erase.Get<Image>()->colour.a, 1);
  Picture("one-digit");
  Tap("ParentalGate/popup/erase");
  Wait(0.3f);
  EXPECT_EQ(Shown("answer/tens/digit"), "");
  EXPECT_EQ(erase.Get<Image>()->colour.a, 0);
  EXPECT_EQ(Sum().input, -1);
  TypeAnswer();
  Wait(1.2f);
  EXPECT_EQ(solved, 1);
}

TEST_F(ParentalGateTest, SumsStayWithinTwoDigits) {
  for (const bool isDifficult : {false, true})
    for (int i = 0; i < 300; ++i) {
      Sum().GenerateMathTask({}, isDifficult);
      const int left = Sum().LeftNumber(), right = Sum().RightNumber();
      EXPECT_TRUE(left + right > 20 - 10 * isDifficult && left + right < 90) << left << " + " << right;
      EXPECT_LT(left % 10 + right % 10, 10);
      EXPECT_EQ(right < 10, !isDifficult);
      EXPECT_EQ(Object("ParentalGate/popup/task/right/tens").IsActive(), isDifficult);
    }
}

TEST_F(ParentalGateTest, ItFollowsTheLanguage) {
  const struct {
    const char *language, *title;
  } cases[] = {{"German", "Lösen Sie das Problem, um fortzufahren"},
               {"Hebrew", "ךישמהל ידכ היעבה תא ורתפ"},
               {"en-GB", "Solve the problem to continue"}};
  for (const auto& c : cases) {
    SetCurrent(c.language);
    Show(false);
    EXPECT_EQ(Get<Label>("ParentalGate/popup/title").GetText(), c.title);
    Wait(0.2f);
    Picture(c.language);
  }
  EXPECT_TRUE(WorldSounds().Plays().empty()) << "without animation nobody speaks";
}

TEST_F(ParentalGateTest, ThereIsOneForTheWholeRun) {
  const auto first = *ParentalGateMath::instance;
  world.LoadScene("templates/empty");
  Wait(0.1f);
  FillScene();
  EXPECT_EQ(*ParentalGateMath::instance, first);
  // The caller's answer may be another question.
  Gate().Show([this] { ++solved; }, [this] { Show(false); }, false);
  Tap("ParentalGate/popup/close");
  Wait(1);
  EXPECT_TRUE(Gate().isPopupShown);
  TypeAnswer();
  Wait(1.2f);
  EXPECT_EQ(solved, 1);
}

}  // namespace
}  // namespace parents
