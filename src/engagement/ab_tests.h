// Experiments: the maker's server decides once for each installation which variant of a feature it shows, and is told
// when the feature has reached its goal.
//
//   const Json test = Json::Parse(AppPreferences::GetString(AppSection::ABTest, AppStorageKey::ParentalGate, "null"));
//   if (test["variant_key"] == Json("large")) ...
//
// Each of the two components stands beside a WebContentRequester, whose events are wired to it:
//
//   {"name": "experiments",
//    "toolkit/WebContentRequester": {"onRequestSuccess": ".:OnSuccess", "onRequestFail": ".:OnFail"},
//    "engagement/ABTestRequester": {"requestUrl": "...", "activeTests": "settings/experiments", "poster": "../poster"}}
//
// While an address is empty nothing is sent to it, and nothing is decided about this installation.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/world.h"
#include "toolkit/storage/app_preferences.h"

namespace engagement {

using toolkit::AppStorageKey;

struct ABTestPair {
  std::string ExperimentKey;                                  // what the server calls it
  AppStorageKey TestType = AppStorageKey::UnknownExperiment;  // where its variant is kept
  void Fields(engine::FieldList& f) { f("ExperimentKey", ExperimentKey)("TestType", TestType); }
};

struct ActiveABTestList {  // a data asset
  std::vector<ABTestPair> _thisAppActiveTests;
  void Fields(engine::FieldList& f) { f("thisAppActiveTests", _thisAppActiveTests); }
  std::vector<std::string> GetExperimentKeys() const;
  AppStorageKey GetStorageKey(const std::string& experimentKey) const;  // UnknownExperiment when it is not listed
};

class ABTestResultPoster : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void PostABTestSuccess(AppStorageKey storageKey);  // that experiment has reached its goal
  void OnSuccess(std::string response);
  void OnFail();

 private:
  std::string _successUrl;
};

class ABTestRequester : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void RequestABTest();  // once for each installation
  void OnSuccess(std::string response);
  void OnFail();
  static bool HasTestOnThisPlatform() { return *s_isTestingHere; }

 private:
  static inline engine::PerRun<bool> s_isTestingHere{false}, s_appPreviouslyInstalled{false};

  std::string _requestUrl;
  std::shared_ptr<ActiveABTestList> _activeTests = std::make_shared<ActiveABTestList>();
  bool _requestTestOnAwake = true, _testOnlyNewInstalls = true;
  AppStorageKey _currentABTestType = AppStorageKey::UnknownExperiment;  // whose success is told again when that failed
  engine::Ref<ABTestResultPoster> _poster;
  bool _android = true, _ios = true, _amazon = true;  // where there are experiments
};

}  // namespace engagement
