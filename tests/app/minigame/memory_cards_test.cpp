// A game of memory, made of the kit alone.
#include "minigame/kit/memory_cards.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/machine/content.h"
#include "play_test.h"
#include "temporary_folder.h"

namespace minigame {
namespace {

struct Books : MemoryCards<CommonGameClass> {
  void StartGame() override {}
  Task<> Introduction() override {
    co_await TurnAll(false, 0.1f);
    isOpen = true;
  }
  Task<> Right(Ref<Card> one, Ref<Card> other) override {
    found += one->Object().name + other->Object().name + " ";
    if (AllAreFound()) EndGame();
    co_return;
  }
  std::string found;
};
const Registered<Books> kBooks("test/Books");

class MemoryCardsTest : public PlayTest {
 protected:
  MemoryCardsTest() {
    std::filesystem::create_directories(folder_ / "templates");
    std::filesystem::create_directories(folder_ / "scenes");
    std::ofstream(folder_ / "templates/empty.json") << R"({"objects": []})";
    std::ofstream scene(folder_ / "scenes/books.json");
    scene
        << R"({"objects": [{"name": "camera", "Camera": {}, "PhysicsRaycaster": {}}, {"name": "events", "EventSystem": {}},
      {"name": "game", "test/Books": {"cards": "./*"}})";
    for (int i = 0; i < 4; ++i) {  // a0 b1 a2 b3
      const std::string name = std::string(1, "ab"[i % 2]) + std::to_string(i);
      scene << R"(, {"name": "game/)" << name << R"(", "at": [)" << i * 4 - 6 << R"(, 0], "minigame/Card": {"kind": ")"
            << "ab"[i % 2] << R"("}, "BoxCollider": {"size": [3, 3]}}, {"name": "game/)" << name
            << R"(/front"}, {"name": "game/)" << name << R"(/back"})";
    }
    scene << "]}";
    scene.close();
    SetContentFolder(folder_.path);
  }
  std::string FacesSeen() {  // the cards whose faces are seen
    std::string open;
    for (const auto& card : Get<Books>("game").cards)
      if (card->front->IsActive()) open += card->Object().name + " ";
    return open;
  }

 private:
  TemporaryFolder folder_;
};

TEST_F(MemoryCardsTest, PairsStayOpenAndOthersTurnBack) {
  Open("books");
  EXPECT_EQ(FacesSeen(), "a0 b1 a2 b3 ");
  Tap("a0");  // too early
  Wait(1);
  EXPECT_EQ(FacesSeen(), "");

  Tap("a0");
  Tap("a0");  // lies open already
  Tap("b1");
  Tap("a2");  // two are being judged
  Wait(0.2f);
  EXPECT_EQ(FacesSeen(), "a0 b1 ");
  Wait(1);
  EXPECT_EQ(FacesSeen(), "");
  Tap("a0");
  Tap("a2");
  Wait(1);
  EXPECT_EQ(finished, 0);
  Tap("b3");
  Tap("b1");
  Wait(1);
  EXPECT_EQ(FacesSeen(), "a0 b1 a2 b3 ");
  EXPECT_EQ(Get<Books>("game").found, "a0a2 b3b1 ");
  EXPECT_EQ(finished, 1);
}

TEST_F(MemoryCardsTest, AQuickChildMayGoOnWhileTwoAreJudged) {
  Open("books");
  Get<Books>("game").goesOnMeanwhile = true;
  Wait(1);
  for (const char* card : {"a0", "b1", "a2"}) Tap(card);
  Wait(1.5f);
  EXPECT_EQ(FacesSeen(), "a2 ") << "it waits for a fourth";
  Tap("a0");
  Wait(1);
  EXPECT_EQ(Get<Books>("game").found, "a2a0 ");
}

}  // namespace
}  // namespace minigame
