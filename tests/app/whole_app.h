// For tests that play the app itself, from scene to scene. What survives a scene does so on purpose, and goes at the end.
#pragma once

#include "engine/screen/input.h"
#include "menu/main_menu_controller.h"
#include "parents/parental_gate_math.h"
#include "play_test.h"
#include "toolkit/sound/audio_controller.h"

class WholeApp : public minigame::PlayTest {
 protected:
  void TearDown() override {
    for (const auto& root : world.Roots()) engine::Destroy(root);
    Wait(0.5f);
    PlayTest::TearDown();
  }
  void WaitForMenu() {
    using menu::MainMenuController;
    WaitUntil([this] { return world.ActiveScene() == "MainMenu"; });
    WaitUntil([] { return *MainMenuController::Instance && !(*MainMenuController::Instance)->IsTouchBlocked(); });
    Wait(1);
  }
  void TypeAnswer(int more = 0) {  // to the parental gate's sum
    const auto& sum = Get<parents::MathController>("popup/task");
    const int answer = sum.LeftNumber() + sum.RightNumber() + more;
    for (const int digit : {answer / 10, answer % 10}) Tap("popup/keys/" + std::to_string(digit));
  }
  float Music() {  // how loud a melody is: 0 when there is none
    for (const auto& sound : Object("AUDIO").GetBelow<toolkit::PlayedSound>())
      if (sound->source.loop && sound->source.IsPlaying()) return sound->source.volume;
    return 0;
  }
  void PressBack() {  // the app hears one press in 0.6 s
    engine::Input::Now().Press(engine::Key::Back);
    Wait(0);
    engine::Input::Now().Release(engine::Key::Back);
    Wait(0);
  }
};
