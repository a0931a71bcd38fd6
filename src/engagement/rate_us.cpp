/*
 * Puts a time limit before the rating question and asks it in the way of the store the build is
 * made for. Every request goes through ShowRateUsPopup; ShowIfNeeded only sets a score condition
 * before it. The time, the score and the mark of an earlier question are kept in the preferences,
 * so they outlast a run.
 */
#include "engagement/rate_us.h"

#include <charconv>
#include <cstdlib>
#include <string>

#include "engagement/clock.h"
#include "engine/base/log.h"
#include "engine/base/words.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "localization/languages.h"
#include "toolkit/device/native_bindings.h"

namespace engagement {

using namespace engine;
using localization::Languages::Translate;

constexpr const char *kLastShown = "RateUsDialoguePreferencesKey_LastShownTime", *kRated = "RateUsDialogue_Rated",
                     *kScore = "RateUsDialogue_Score";
constexpr long long kLeastSecondsBetween = 259'200;  // three days

// A time that can't be read counts as now.
static long long LastShown(long long now) {
  const std::string text = preferences::Text(kLastShown);
  // Nothing stored yet: 0 lies so far back that the wait is over by any present-day clock.
  if (text.empty()) return 0;
  long long last = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), last);
  // The number must fill the whole text; "123x" is refused.
  if (error == std::errc() && end == text.data() + text.size()) return last;
  LogError("Failed to parse lastTimeShown!");
  // Stored so that the wait can run out. If the unreadable text stayed, each later call would take
  // it for now again and no question would ever come.
  preferences::SetText(kLastShown, std::to_string(now));
  return now;
}

void RateUs::ShowRateUsPopup(bool isCounter) {
  Log("ShowRateUsPopup is called");
  const long long now = WholeSecondsNow();
  // The distance counts both ways: a clock set back by a year does not silence the question for
  // that year.
  if (std::llabs(now - LastShown(now)) < kLeastSecondsBetween) return Log("Short time Show Popup not shown");
  // Written before the store is asked, so a request that fails also uses up the three days.
  preferences::SetText(kLastShown, std::to_string(now));
  preferences::SetInt(kRated, 1);
  preferences::SetInt(kScore, 0);
  Log("Show Popup");
  if (Device().store == "android")
    AskForReview([](const std::string& error) {
      if (!error.empty()) Log(error);
    });
  if (Device().store == "amazon") ShowAmazonDialog(isCounter);
}

int RateUs::GetScore() { return preferences::Int(kScore); }
void RateUs::SetScore(int score) { preferences::SetInt(kScore, score); }
bool RateUs::GetRated() { return preferences::Int(kRated) == 1; }
void RateUs::SetRated(bool rated) { preferences::SetInt(kRated, rated); }
// With 5 and 20, a score of 7 is enough for the first question but not for a later one.
void RateUs::ShowIfNeeded(int firstScore, int repeatedScore) {
  if (GetScore() >= (GetRated() ? repeatedScore : firstScore)) ShowRateUsPopup(true);
}

Task<> RateUs::ShowAmazonDialog(bool isCounter) {
  if (!isCounter) co_await Seconds(1);
  // In the translated texts # stands for the app's name and $ for the store's.
  ShowAlert({.title = ReplaceAll(Translate("rate-us-title"), "#", Translate("app-title")),
             .message = ReplaceAll(Translate("rate-us-description"), "$", "Amazon"),
             .positive = Translate("rate-us-now"),
             .negative = Translate("rate-us-later"),
             .whenAnswered = [](AlertAnswer answer) {
               if (answer == AlertAnswer::Positive)
                 toolkit::MyNativeBindings::OpenURL("amzn://apps/android?p=" + Device().appIdentifier);
             }});
}

}  // namespace engagement
