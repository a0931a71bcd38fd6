/*
 * Drives the device layer as a game would and compares what it reports, records and calls back
 * with the expected answers. Until a test calls LetDeviceAct(true), opening a link or asking the
 * system only leaves an entry in the record, and alerts wait to be answered from code. This state
 * is shared by the whole process, so the fixture clears the record before each test, and the tests
 * that let the device act put the switch and PATH back at their end. Answers to alerts and
 * permissions arrive in a later StepDevice, not inside the call that asked.
 */
#include "engine/machine/device.h"

#include <gtest/gtest.h>
#include <stdlib.h>
#include <unistd.h>

#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "temporary_folder.h"

using namespace engine;

namespace {

class DeviceTest : public testing::Test {
 protected:
  void SetUp() override { ClearDeviceRecord(); }
};

TEST_F(DeviceTest, NamesItsLanguage) {
  struct Case {
    const char *tag, *name, *iso3, *region;
  };
  // The script in "zh-Hans-CN" must not be taken for the region, and "zh-TW" has no script, so its
  // region alone decides for the traditional one. A language that isn't known keeps its tag but
  // gets the name "Unknown" and an empty code.
  constexpr Case kCases[] = {
      {"pt-BR", "Portuguese", "por", "BR"},
      {"en", "English", "eng", ""},
      {"fil-PH", "Tagalog", "fil", "PH"},
      {"zh-Hans-CN", "ChineseSimplified", "zho", "CN"},
      {"zh-TW", "ChineseTraditional", "zho", "TW"},
      {"sh", "SerboCroatian", "hbs", ""},
      {"tlh", "Unknown", "", ""},
  };
  for (const Case& each : kCases) {
    SetDeviceLanguage(each.tag);
    EXPECT_EQ(Device().languageTag, each.tag);
    EXPECT_EQ(Device().languageName, each.name);
    EXPECT_EQ(Device().languageIso3, each.iso3);
    EXPECT_EQ(Device().region, each.region);
  }
}

TEST_F(DeviceTest, AsksTheSystemUnlessATestSaysOtherwise) {
  // These come from the real machine, so only lower bounds can be expected.
  EXPECT_GT(Device().memoryMegabytes, 100);
  EXPECT_GT(FreeStorageMegabytes(), 0);
  Device().freeStorageMegabytes = 99;
  EXPECT_EQ(FreeStorageMegabytes(), 99);
  for (const Network network : {Network::None, Network::Mobile, Network::Local}) {
    Device().network = network;
    EXPECT_EQ(ReachableNetwork(), network);
  }
  // The list now names one other app, yet the app itself still counts as installed. "org.example"
  // is only the beginning of a listed name and must not match.
  Device().installedApps = {"org.example.other"};
  EXPECT_TRUE(LaunchApp("org.example.other"));
  EXPECT_TRUE(IsAppInstalled(Device().appIdentifier));
  EXPECT_FALSE(LaunchApp("org.example"));
}

TEST_F(DeviceTest, OpensOnlyHarmlessLinks) {
  int errors = 0;
  LogListener listener([&](LogLevel level, const std::string&) { errors += level == LogLevel::Error; });
  for (const char* link : {"https://example.org/?a=1&b=$(x)", "HTTP://example.org", "mailto:a@example.org?subject=a",
                           "market://details?id=org.example", "amzn://apps/android?p=org.example"})
    EXPECT_TRUE(OpenLink(link)) << link;
  EXPECT_EQ(DeviceRecord().size(), 5u);
  EXPECT_EQ(DeviceRecord()[0], (DeviceCall{"OpenLink", {"https://example.org/?a=1&b=$(x)"}}));
  for (const char* link : {"", "example.org", "file:///etc/passwd", "javascript:alert(1)", "--help", "-h:http://a",
                           "https://example.org/\n--x"})
    EXPECT_FALSE(OpenLink(link)) << link;
  // Refused links leave no entry, only one error line each: still 5 entries, and 7 errors for 7
  // links.
  EXPECT_EQ(DeviceRecord().size(), 5u);
  EXPECT_EQ(errors, 7);
}

// With a program of its own in the place of the desktop's, which writes down what it was given.
TEST_F(DeviceTest, HandsALinkOverAsItIs) {
  TemporaryFolder folder;
  const std::string opener = folder / "xdg-open";
  // Writes the number of arguments and the first one. The text goes to ".new" and is then renamed,
  // so that the loop waiting for ".heard" can't find a file that is half written.
  ReplaceFile(opener, "#!/bin/sh\nprintf '%s|%s' $# \"$1\" > \"$0.new\" && mv \"$0.new\" \"$0.heard\"\n");
  std::filesystem::permissions(opener, std::filesystem::perms::owner_all);
  const std::string path = getenv("PATH");
  // The folder stands first, so its xdg-open wins over an installed one; the old path stays behind
  // it because the script needs mv.
  setenv("PATH", (folder.path + ":" + path).c_str(), 1);
  LetDeviceAct(true);
  // If a shell read this on the way, the space would split it and the $() and backquotes would be
  // run. "1|" and the unchanged text show that neither happened.
  const std::string link = "https://example.org/?a=b c&d=$(id);`id`'\"";
  OpenLink(link);
  // The opener is a process of its own, so its file is awaited for up to 500 times 10 ms, 5
  // seconds.
  for (int i = 0; i < 500 && !std::filesystem::exists(opener + ".heard"); ++i) usleep(10'000);
  StepDevice();
  LetDeviceAct(false);
  setenv("PATH", path.c_str(), 1);
  EXPECT_EQ(ReadWholeFile(opener + ".heard"), "1|" + link);
}

TEST_F(DeviceTest, SaysWhenNothingOpensALink) {
  TemporaryFolder empty, folder;
  ReplaceFile(folder / "xdg-open", "#!/bin/sh\nexit 3\n");  // it knows no program for it
  std::filesystem::permissions(folder / "xdg-open", std::filesystem::perms::owner_all);
  std::vector<std::string> failed;
  WhenNothingOpens([&](const std::string& link) { failed.push_back(link); });
  LogListener listener([](LogLevel, const std::string&) {});
  const std::string path = getenv("PATH");
  LetDeviceAct(true);
  // Two ways to fail: with the empty folder as PATH there is no opener to be found, and with the
  // other there is one that ends with status 3. Both must report the link exactly once.
  for (const std::string& programs : {empty.path, folder.path + ":" + path}) {
    setenv("PATH", programs.c_str(), 1);
    OpenLink("https://example.org");
    for (int i = 0; i < 500 && failed.empty(); ++i) usleep(10'000), StepDevice();
    EXPECT_EQ(failed, std::vector<std::string>{"https://example.org"}) << programs;
    failed.clear();
  }
  LetDeviceAct(false);
  setenv("PATH", path.c_str(), 1);
  // The callback refers to the local list, so it has to go before the test returns.
  WhenNothingOpens(nullptr);
}

TEST_F(DeviceTest, AlertsWaitForTheirTurnAndAnswerInALaterFrame) {
  std::vector<std::string> heard;
  const auto alert = [&](const std::string& title) {
    // The title is captured by value, because the answer is heard long after this lambda has
    // returned.
    ShowAlert({title, "message", "ok", "", [&heard, title](AlertAnswer answer) {
                 heard.push_back(title + (answer == AlertAnswer::Dismissed ? " dismissed" : " pressed"));
               }});
  };
  AnswerAlert(AlertAnswer::Positive);  // none is up
  alert("one");
  alert("two");
  EXPECT_EQ(ShownAlert()->title, "one");
  StepDevice();
  EXPECT_EQ(ShownAlert()->title, "one") << "nothing opens or answers by itself in a test";
  // An answer brings up the next alert at once, but its callback is kept for StepDevice. Both
  // callbacks then come in one step, in the order of the answers.
  AnswerAlert(AlertAnswer::Dismissed);
  EXPECT_EQ(ShownAlert()->title, "two");
  EXPECT_TRUE(heard.empty());
  AnswerAlert(AlertAnswer::Positive);
  StepDevice();
  EXPECT_EQ(heard, (std::vector<std::string>{"one dismissed", "two pressed"}));
  EXPECT_EQ(ShownAlert(), nullptr);
}

TEST_F(DeviceTest, AnswersOnceAFrameAndRecordsWhatAPhoneWouldDo) {
  int answers = 0;
  AskToNotify([&](bool allowed) {
    EXPECT_TRUE(allowed);
    ++answers;
    // Asked from within an answer, this must wait for the following step and not be answered in
    // the same one: the count goes 0, 1, 2.
    StartAnalytics([&] { ++answers; });
  });
  EXPECT_EQ(answers, 0);
  StepDevice();
  EXPECT_EQ(answers, 1);
  StepDevice();
  EXPECT_EQ(answers, 2);
  SendAnalytics("start_game", {{"gameID", "ep1"}, {"position", 2}, {"share", 0.5}});
  ScheduleNotification({.channel = "c",
                        .title = "t",
                        .text = "x",
                        .smallIcon = "s",
                        .largeIcon = "l",
                        .secondsFromNow = 259'200,
                        .repeatSeconds = 0});
  // Arguments are recorded as text, parameters as key=value. The icons come last here, although
  // the struct names them before the times.
  const std::vector<DeviceCall> expected = {{"AskToNotify", {}},
                                            {"StartAnalytics", {}},
                                            {"SendAnalytics", {"start_game", "gameID=ep1", "position=2", "share=0.5"}},
                                            {"ScheduleNotification", {"c", "t", "x", "259200", "0", "s", "l"}}};
  EXPECT_EQ(DeviceRecord(), expected);
}

}  // namespace
