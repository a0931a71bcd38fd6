// The order of the shelf: what each app's score is, and how it rises and sinks.
#include <algorithm>
#include <functional>
#include <utility>

#include "engine/base/words.h"
#include "engine/machine/device.h"
#include "engine/machine/store.h"
#include "parents/shelf_data.h"
#include "toolkit/device/native_bindings.h"

namespace parents {

using namespace engine;
using toolkit::MyNativeBindings::CanOpenApplication;

constexpr const char *kScorePrefix = "score_", *kInstalledPrefix = "app_";

static std::string ScoreKey(const ShelfItemRef& app) { return kScorePrefix + app->bundleId; }
static void StoreScore(const ShelfItemRef& app) { preferences::SetInt(ScoreKey(app), app->score); }
static void SortAppsByScore(ShelfItems& list) {
  std::ranges::stable_sort(list, std::greater(), [](const ShelfItemRef& app) { return app->score; });
}

void ShelfData::ResetScores() {
  constexpr int kFirst = 100, kStep = 5;
  for (const ShelfItemRef& app : *apps) preferences::Delete(ScoreKey(app));
  int score = kFirst;
  for (const ShelfItemRef& app : *cloneApps)
    if (std::ranges::find(*apps, app) != apps->end()) {
      app->score = score;
      score -= kStep;
    }
}

// Has an app come or gone since the last time? Its new state is stored.
static bool HasAnyChanged() {
  for (const ShelfItemRef& app : *ShelfData::apps) {
    const std::string key = kInstalledPrefix + app->bundleId;
    const int isInstalled = CanOpenApplication(app->bundleId), before = preferences::Int(key, isInstalled);
    if (!preferences::Has(key) || before != isInstalled) preferences::SetInt(key, isInstalled);
    if (before != isInstalled) return true;
  }
  return false;
}

// Those that are installed come after all others, and new ones after those that are known.
static ShelfItems GiveScores() {
  constexpr int kStep = 5;
  int installed = -9999, notInstalled = 1000;
  ShelfItems scored;
  for (const ShelfItemRef& app : *ShelfData::apps) {
    if (app->bundleId == Device().appIdentifier) continue;
    const bool isInstalled = CanOpenApplication(app->bundleId);
    int& score = isInstalled ? installed : notInstalled;
    app->score = score = preferences::Int(ScoreKey(app), score - kStep);
    StoreScore(app);
    scored.insert(isInstalled ? scored.end() : scored.begin(), app);
  }
  return scored;
}

static bool IsForThisCountry(const ShelfItemRef& app) {
  constexpr std::string_view kCountry = "us";  // stores don't tell theirs
  return app->countries.empty() || std::ranges::any_of(app->countries, [&](const std::string& country) {
           return kCountry.find(LowerCase(country)) != std::string_view::npos;
         });
}

const ShelfItems& ShelfData::ShelfRotationLogic() {
  for (;;) {
    *apps = *cloneApps;
    SortAppsByScore(*apps);
    notInstalledApps->clear();
    std::ranges::copy_if(*apps, std::back_inserter(*notInstalledApps),
                         [](const ShelfItemRef& app) { return !CanOpenApplication(app->bundleId); });
    if (!HasAnyChanged()) break;
    ResetScores();
  }
  *apps = GiveScores();
  SortAppsByScore(*apps);
  std::erase_if(*apps, std::not_fn(&IsForThisCountry));
  return *apps;
}

void ShelfData::OnNotInstalledAppHasOpened(const std::string& bundleId) {
  constexpr int kRise = 3;
  const int others = static_cast<int>(notInstalledApps->size()) - 1;
  *hasOpenedTheMarket = true;
  for (const ShelfItemRef& app : *apps) {
    app->score += app->bundleId == bundleId ? -kRise * (others < 0 ? 1 : others) : kRise;
    StoreScore(app);
  }
}

void ShelfData::OnCloseForParents(const std::string& bundleId) {
  if (std::exchange(*hasOpenedTheMarket, false)) return;
  const int others = static_cast<int>(notInstalledApps->size()) - 1;
  for (const ShelfItemRef& app : *apps) {
    if (app->bundleId == bundleId) app->score -= others < 0 ? 1 : others;
    else if (std::ranges::find(*notInstalledApps, app) != notInstalledApps->end()) ++app->score;
    else continue;
    StoreScore(app);
  }
}

}  // namespace parents
