// The developers' scene shows what no other scene uses, at work.
#include <future>

#include "engine/machine/files.h"
#include "engine/screen/canvas_items.h"
#include "engine/screen/figure_actor.h"
#include "play_test.h"
#include "workshop/big_file_transfer.h"
#include "workshop/littering_game3.h"
#include "workshop/raycast_blocker.h"

using namespace engine;

class Workshop : public minigame::PlayTest {
 protected:
  void TearDown() override {
    // The object may still be in the world and is removed before the base class winds up. A test
    // that stopped early may have none, hence the check.
    if (const auto files = FindByName("BigFileTransfer1")) Destroy(files);
    PlayTest::TearDown();
  }
};

TEST_F(Workshop, EverythingInItWorks) {
  Open("scenes/Workshop");
  Wait(0.5f);
  Picture("night");
  Tap("pexo");
  EXPECT_EQ(Get<Actor>("pexo").Playing(0)->name, "fun");
  Tap("moon");
  Wait(1.5f);
  EXPECT_NEAR(Object("moon").Position().y, 8, 0.01f);

  auto& road = Get<workshop::LitteringGame3>("road");
  bool isAtItsEnd = false;
  road.Run(road.Introduction([&] { isAtItsEnd = true; }));
  Wait(0.6f);
  const Path way(road.road);
  // Leads a finger from the rocket along the road up to the given part of it, in steps of 0.02,
  // then lifts it and lets half a second pass. 0.5 stops half way, 1 goes to the end.
  const auto draw = [&](float part) {
    const int finger = Press("road/rocket");
    for (float at = 0; at <= part; at += 0.02f) Move(finger, way.PointAtTime(at), 0.05f);
    Lift(finger);
    Wait(0.5f);
  };
  draw(0.5f);
  EXPECT_LT(Distance(Object("road/rocket").Position().XY(), way.Vertex(0)), 0.05f) << "half way is no way";
  draw(1);
  Picture("rocket");
  WaitUntil([&] { return isAtItsEnd; }, 5);

  Get<workshop::RaycastBlocker>("shade/glass").SetActiveRaycastBlocker(true);
  Tap("pexo");
  EXPECT_EQ(Get<Actor>("pexo").Playing(0)->name, "idle") << "the glass is in the way";

  std::promise<bool> saved;
  const std::string path = DataPath("big/file");
  workshop::BigFileTransfer::WriteAllBytesAsync(std::string(1 << 20, 'x'), path,
                                                [&](bool success) { saved.set_value(success); });
  // This blocks the thread and no frame is stepped meanwhile, so the callback has to come without
  // the help of the main loop. The promise carries the result over from whichever thread calls.
  EXPECT_TRUE(saved.get_future().get());
  EXPECT_EQ(ReadWholeFile(path)->size(), 1u << 20);

  Tap("tools/again");
  Wait(0.2f);
  EXPECT_NEAR(Object("moon").Position().y, 3, 0.01f) << "the scene began anew";
}
