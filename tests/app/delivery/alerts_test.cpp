// Every way to close an alert about downloads ends it and has its consequence once.
#include <gtest/gtest.h>

#include "app/step_for.h"
#include "delivery/alert_manager.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "temporary_folder.h"

using namespace engine;
using namespace delivery;

namespace {

// Sets up a world with preferences of its own. The two callbacks add a word to told_ each time
// they run, so a consequence that came twice would read "yes yes ".
class AlertsTest : public testing::Test {
 protected:
  AlertsTest() {
    // Static, so one folder serves all tests of this fixture in a process and outlives each of
    // them.
    static TemporaryFolder folder;
    preferences::Open(folder / "preferences");
    SetContentFolder("content");
    world_.draws = false;
  }
  // The short step gives the answer time to take effect before a test looks at the result.
  void Answer(AlertAnswer answer) { AnswerAlert(answer), StepFor(0.05); }

  World world_;
  std::string told_;
  Callback<> yes_{nullptr, [this] { told_ += "yes "; }}, no_{nullptr, [this] { told_ += "no "; }};
};

TEST_F(AlertsTest, AnswersHaveTheirConsequenceOnce) {
  // The device is online, so the one case that checks the network again finds it and ends with
  // "yes " instead of a new alert.
  Device().network = Network::Local;
  const auto network = [this] { AlertManager::ShowNoInternetAlert(yes_, no_); };
  const struct {
    std::function<void()> show;
    AlertAnswer answer;
    const char* title;
    const char* told;
    bool asksAgain = false;  // checks the network before anything happens
  } cases[] = {
      {[this] { AlertManager::ShowInsufficientStorageAlert(yes_); }, AlertAnswer::Positive, "Not enough space", "yes "},
      {[this] { AlertManager::ShowInsufficientStorageAlert(yes_); }, AlertAnswer::Dismissed, "Not enough space",
       "yes "},
      {[this] { AlertManager::ShowDownloadFailedAlert(yes_); }, AlertAnswer::Positive, "Error", "yes "},
      {[this] { AlertManager::ShowDownloadFailedAlert(yes_); }, AlertAnswer::Dismissed, "Error", "yes "},
      {[] { AlertManager::ShowDownloadFailedAlert({}); }, AlertAnswer::Positive, "Error", ""},
      {[this] { AlertManager::ShowNoInternetAlert(yes_); }, AlertAnswer::Dismissed, "No internet connection.", "yes "},
      {network, AlertAnswer::Positive, "No internet connection.", "yes "},
      {network, AlertAnswer::Negative, "No internet connection.", "no "},
      {network, AlertAnswer::Dismissed, "No internet connection.", "yes ", true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.title) + " " + std::to_string(static_cast<int>(c.answer)));
    told_.clear();
    c.show();
    ASSERT_TRUE(ShownAlert());
    EXPECT_EQ(ShownAlert()->title, c.title);
    EXPECT_TRUE(AlertManager::IsPopUpShown());
    Answer(c.answer);
    // The check comes about two seconds after the dismissal: at 0.05 + 1.9 = 1.95 seconds nothing
    // has been told and the pop-up still counts as shown, and at 2.15 seconds it is over.
    if (c.asksAgain) {
      StepFor(1.9);
      EXPECT_EQ(told_, "");
      EXPECT_TRUE(AlertManager::IsPopUpShown());
      StepFor(0.2);
    }
    EXPECT_EQ(told_, c.told);
    EXPECT_FALSE(AlertManager::IsPopUpShown());
    // Both buttons set the flag, also the negative one; only a dismissal leaves it false.
    EXPECT_EQ(*AlertManager::s_alertButtonPressed, c.answer != AlertAnswer::Dismissed);
    EXPECT_FALSE(ShownAlert());
  }
}

TEST_F(AlertsTest, TheQuestionAboutTheNetworkComesBackUntilThereIsOne) {
  Device().network = Network::None;
  AlertManager::ShowNoInternetAlert(yes_, no_);
  for (int times = 0; times < 3; ++times) {
    Answer(AlertAnswer::Dismissed);
    EXPECT_FALSE(ShownAlert());
    // Between two questions no alert is visible, but the pop-up still counts as shown, since its
    // question is not settled.
    EXPECT_TRUE(AlertManager::IsPopUpShown());
    // Together with the 0.05 seconds in Answer this passes the two-second wait, so the alert is
    // back for the next round.
    StepFor(2.1);
    ASSERT_TRUE(ShownAlert());
  }
  EXPECT_EQ(told_, "");
  // Without a network a dismissal leads only to the next question; the negative button ends the
  // series.
  Answer(AlertAnswer::Negative);
  EXPECT_EQ(told_, "no ");
  EXPECT_FALSE(AlertManager::IsPopUpShown());
}

// "Retry" without a network asks again at once, from within its own answer.
TEST_F(AlertsTest, AnAlertThatAnAnswerOpensIsOpen) {
  const Callback<> retry(nullptr, [this] { AlertManager::ShowNoInternetAlert(yes_, no_); });
  AlertManager::ShowNoInternetAlert(retry, no_);
  // The callback opens a new alert while the first is still being answered. Closing the first must
  // not take the new one with it.
  Answer(AlertAnswer::Positive);
  EXPECT_TRUE(ShownAlert());
  EXPECT_TRUE(AlertManager::IsPopUpShown());
  AlertManager::ShowNoInternetAlert(yes_);  // a card was tapped in the same moment
  Answer(AlertAnswer::Positive);
  // Two alerts were open, and this answer settled one. A single "yes " shows that it did not run
  // the callback of the other as well.
  EXPECT_EQ(told_, "yes ");
  EXPECT_TRUE(AlertManager::IsPopUpShown()) << "downloads wait for both";
  Answer(AlertAnswer::Positive);
  EXPECT_FALSE(AlertManager::IsPopUpShown());
}

}  // namespace
