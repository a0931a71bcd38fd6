// What the maker publishes for parents: fetched once, then shown from the device.

#include <map>
#include <mutex>

#include "app/toolkit/await.h"
#include "app/whole_app.h"
#include "engine/machine/device.h"
#include "engine/machine/files.h"
#include "engine/machine/store.h"
#include "engine/screen/controls.h"
#include "local_server.h"
#include "parents/for_parents_controller.h"
#include "temporary_folder.h"
#include "toolkit/storage/app_preferences.h"

namespace parents {
namespace {

using namespace engine;
using namespace toolkit;

// Two by two pixels at four bytes each make the 16 bytes; the tests find this size again in the
// pictures on screen.
const std::string kPng = EncodePng({2, 2, std::vector<std::uint8_t>(16, 255)});

// Runs the app against a server on this machine that answers from files, keyed by path, and notes
// each question in asked_. The handler takes lock_ because httplib answers on threads of its own,
// not on the one that steps the world.
class PublishedContent : public WholeApp {
 protected:
  PublishedContent() {
    // The group in the pattern leaves out the leading slash, so "/img/one.png" is noted and looked
    // up as "img/one.png". A name is noted before it is looked up, so a question that ends in 404
    // counts as asked too.
    server_.Get("/(.*)", [this](const httplib::Request& question, httplib::Response& answer) {
      const std::lock_guard guard(lock_);
      const std::string name = question.matches[1];
      asked_.push_back(name);
      if (files.contains(name)) answer.set_content(files[name], "text/plain");
      else answer.status = 404;
    });
    // Has to come before the settings and Announce(), which both build their addresses from root.
    root = server_.Start();

    SetDataFolder(folder_ / "data");
    Device().store = "android";
    LoadData<ForParentsSettings>("settings/ForParentsSettings")->_forParentsUrl = root + "/for-parents/";
    Announce("1");
    // One question and two promotions, so that question-2 and TextBlock-3 have nothing to show.
    // Ants has neither an icon nor pictures, so its block shows the plain button where Bees shows
    // iconButton.
    files["data.json"] = R"({
      "homepage": {"title": "Hello", "description": "<link=\"https://a.b\">News</link>", "md5": "aa", "path": "img/home.png"},
      "faq": [{"question": "Why?", "answer": "Because."}],
      "cross-promotion": [
        {"title": "Bees", "description": "A book", "url": "https://bees.b", "button_title": "Buy", "icon_md5": "bb",
         "button_icon": "img/icon.png", "attachments": [{"md5": "cc", "path": "img/one.png"}, {"md5": "dd", "path": "img/stone.png"}]},
        {"title": "Ants", "description": "A song", "url": "https://ants.b", "button_title": "Hear"}]})";
    for (const char* name : {"home", "icon", "one", "stone"}) files[std::string("img/") + name + ".png"] = kPng;
  }
  // The server is stopped here because asked_ and lock_ are destroyed before server_, and a late
  // question would still use them.
  ~PublishedContent() override { server_.Stop(); }

  void Announce(const std::string& md5) {
    const std::lock_guard guard(lock_);
    files["for-parents/android/metadata.json"] =
        R"({"md5": ")" + md5 + R"(", "root": ")" + root + R"(", "data": ")" + root + R"(/data.json"})";
  }
  // Opens the parents' area, waits until it has nothing left to do, and tells which files it asked for.
  Names Visit() {
    Open("templates/empty");
    Open("scenes/ForParents");
    StepUntil([this] { return !Object("parents/loading").IsActive(); });
    const std::lock_guard guard(lock_);
    // Pictures may be asked for in any order, so the names are sorted before they are compared.
    // The metadata is taken out, so an empty result means that no content was fetched. The list
    // starts empty again for the next visit.
    std::ranges::sort(asked_);
    std::erase(asked_, "for-parents/android/metadata.json");
    return std::exchange(asked_, {});
  }
  std::string Text(const std::string& path) { return Get<Label>(path).GetText(); }
  // The md5 from the metadata, stored once everything it announced has arrived; empty until then.
  std::string Stored() { return AppPreferences::GetString(AppSection::Parental, AppStorageKey::Meta, ""); }

  std::map<std::string, std::string> files;
  std::string root;

 private:
  TemporaryFolder folder_;
  LocalServer server_;
  std::mutex lock_;
  Names asked_;
};

TEST_F(PublishedContent, IsFetchedOnceAndThenComesFromTheDevice) {
  EXPECT_EQ(Visit(), (Names{"data.json", "img/home.png", "img/icon.png", "img/one.png", "img/stone.png"}));
  // The first round looks at what has just been fetched, the second at the same content after a
  // visit that asked for nothing.
  for (int visit = 1; visit <= 2; ++visit) {
    EXPECT_EQ(Stored(), "1");
    EXPECT_EQ(Text("AboutUs/top/words/heading"), "Hello");
    EXPECT_EQ(Get<Image>("AboutUs/top/picture/image").picture->Size(), (Vec2{2, 2}));
    EXPECT_EQ(Text("Questions/question-1/head/text"), "Why?");
    EXPECT_FALSE(Object("Questions/question-2").IsActiveSelf());
    EXPECT_TRUE(Object("OurWorld/blocks/left/TextBlock-1/iconButton").IsActiveSelf());
    EXPECT_EQ(Get<Image>("OurWorld/blocks/left/TextBlock-1/iconButton/icon").picture->Size(), (Vec2{2, 2}));
    EXPECT_TRUE(Object("OurWorld/blocks/left/TextBlock-2/button").IsActiveSelf());
    EXPECT_FALSE(Object("OurWorld/blocks/left/TextBlock-3").IsActiveSelf());
    EXPECT_EQ(Visit(), Names());
  }
  Announce("2");
  // The md5 of stone.png changes while its path stays, so the picture is fetched again although a
  // file from the same path is on the device already.
  files["data.json"].replace(files["data.json"].find("\"dd\""), 4, "\"ee\"");
  EXPECT_EQ(Visit(), (Names{"data.json", "img/stone.png"})) << "only what is new";
  EXPECT_EQ(Stored(), "2");
}

TEST_F(PublishedContent, WhatDidNotComeIsAskedForAgain) {
  ExpectError("404");
  const std::string picture = files["img/one.png"];
  files.erase("img/one.png");
  // data.json and four pictures, the missing one included.
  EXPECT_EQ(Visit().size(), 5u);
  EXPECT_EQ(Stored(), "");
  EXPECT_EQ(Text("AboutUs/top/words/heading"), "Hello") << "the texts are shown all the same";
  files["img/one.png"] = picture;
  // With one picture missing, no md5 was stored, so data.json is asked for again, but the three
  // pictures that did arrive are not.
  EXPECT_EQ(Visit(), (Names{"data.json", "img/one.png"}));
  EXPECT_EQ(Stored(), "1");

  files.clear();  // the server is down
  ExpectError("HTTP Error");
  Visit();
  EXPECT_EQ(Text("AboutUs/top/words/heading"), "Hello");
}

TEST_F(PublishedContent, WhatCantBeReadChangesNothing) {
  ExpectError("The published content can't be read");
  ExpectError("NO such a file");
  const std::string good = files["for-parents/android/metadata.json"];
  // In turn: no JSON, JSON that is not an object, an md5 that is not text, an md5 without
  // addresses, addresses that are not on the web, and content where metadata belongs. Each has to
  // end before anything else is asked for.
  for (const std::string& metadata :
       std::vector<std::string>{"<html>Please log in</html>", "[]", "7", R"({"md5": 7})", R"({"md5": "1"})",
                                R"({"md5": "1", "root": "file:///etc", "data": "file:///etc/passwd"})", R"({"faq": 7})",
                                R"({"homepage": "x"})"}) {
    SCOPED_TRACE(metadata);
    files["for-parents/android/metadata.json"] = metadata;
    EXPECT_EQ(Visit(), Names());
    EXPECT_EQ(Text("AboutUs/top/words/heading"), "Welcome!");
    EXPECT_EQ(Stored(), "");
  }
  files["for-parents/android/metadata.json"] = good;
  files["data.json"] = R"({"homepage": {"title": "Hello", "md5": "aa", "path": "../../x.png"}})";
  files["x.png"] = kPng;
  ExpectError("404");
  Visit();
  EXPECT_EQ(Text("AboutUs/top/words/heading"), "Hello") << "parts that are missing stay as they were";
  // The full data with its single question would hide this one; data without "faq" leaves the
  // scene's own questions alone.
  EXPECT_TRUE(Object("Questions/question-3").IsActiveSelf());
}

}  // namespace
}  // namespace parents
