// Which reminders wait while the app is not used.
#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

#include "engagement/notification_controller.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "localization/languages.h"
#include "temporary_folder.h"

using namespace engine;
using engagement::NotificationController;
using Lines = std::vector<std::string>;

namespace {

class NotificationsTest : public testing::Test {
 protected:
  NotificationsTest() {
    preferences::Open(folder_ / "preferences");
    SetContentFolder("content");
  }

  // The preferences stay open from the constructor, so a second call acts as a later start of the
  // same app: emplace ends the former world, and the emptied record shows only what the new run
  // does.
  void Start() {
    world_.emplace();
    world_->draws = false;
    ClearDeviceRecord();
    auto& controller = MakeObject("reminders").Add<NotificationController>();
    controller.appTitleTermKey = "app-title";
    controller.firstNotificationTimer = {0, 0, 1, 30};
    controller.repeatNotificationTimer = {0, 0, 2, 45};
    for (int frame = 0; frame < 3; ++frame) StepDevice(), world_->Step();
  }
  static bool HasAsked() {
    return std::ranges::find(DeviceRecord(), "AskToNotify", &DeviceCall::kind) != DeviceRecord().end();
  }
  // Replays the record in order. A cancel drops whatever was scheduled before it, so what is left
  // are the reminders that still wait.
  static Lines Waiting() {  // title, text, seconds from now, seconds until it comes again
    Lines lines;
    for (const DeviceCall& call : DeviceRecord())
      if (call.kind == "CancelNotifications") lines.clear();
      else if (call.kind == "ScheduleNotification")
        lines.push_back(call.arguments[1] + "|" + call.arguments[2] + "|" + call.arguments[3] + "|" +
                        call.arguments[4]);
    return lines;
  }

  // Members go in reverse order, so the world ends while its folder still exists.
  TemporaryFolder folder_;
  std::optional<World> world_;
};

TEST_F(NotificationsTest, RemindWhileTheAppIsAway) {
  Start();
  EXPECT_TRUE(HasAsked());
  EXPECT_EQ(Waiting(), Lines());
  const struct {
    const char *language, *first, *later;
  } cases[] = {{"German", "Pexo Vark möchte mit dir spielen!", "Pexo Vark ist gelangweilt. Besuche ihn!"},
               {"Arabic", "The adventures of Pexo Vark and his friends are waiting for you.",
                "Pexo Vark and his friends are waiting for you"}};
  for (const auto& c : cases) {
    localization::Languages::SetCurrent(c.language);
    world_->TellPause(true);
    // The first timer, 1 min 30 s, gives 90 and no repetition. The second, 2 min 45 s, gives 165,
    // counted from the first reminder: 90 + 165 = 255, then again every 165 s.
    const Lines two = {std::string("Pexo Vark|") + c.first + "|90|0", std::string("Pexo Vark|") + c.later + "|255|165"};
    EXPECT_EQ(Waiting(), two);
    world_->TellPause(false);
    EXPECT_EQ(Waiting(), Lines());
  }
  // Quitting after a pause must neither double the two reminders nor cancel them.
  world_->TellPause(true);
  world_->TellQuit();
  EXPECT_EQ(Waiting().size(), 2u);

  Start();
  EXPECT_FALSE(HasAsked()) << "once is enough";
}

}  // namespace
