#include "minigame/shelf_controller.h"

#include <gtest/gtest.h>

#include "app/step_for.h"
#include "engine/scene/camera.h"

namespace minigame::CommonDragAndDropSystem {
namespace {

PictureRef Card(float width, float height) {
  return std::make_shared<Picture>("", Box::Around({}, Vec2{width, height} * 100), nullptr);
}

class ShelfTest : public testing::Test {
 protected:
  ShelfTest() {
    world.draws = false;
    SetScreenSize({1920, 1080});
  }
  CommonShelfController& MakeShelf(float width, float height) {
    SceneObject& object = MakeObject("shelf");
    object.SetActive(false);
    object.Add<Sprite>().picture = Card(width, height);
    return object.Add<CommonShelfController>();
  }
  void Open(CommonShelfController& shelf, int count) {
    shelf.Object().SetActive(true);
    for (int i = 0; i < count; ++i) {
      SceneObject& object = MakeObject("item" + std::to_string(i));
      object.Add<Sprite>().picture = Card(2, 2);
      items.push_back(object.Add<CommonDraggableElement>());
    }
  }
  std::vector<float> Heights() {
    std::vector<float> all;
    for (const auto& item : items) all.push_back(std::round(item->Object().Position().y * 1000) / 1000);
    return all;
  }
  World world;
  CommonShelfController::Items items;
};

TEST_F(ShelfTest, ReachesOverTheEdgeAsTheScreenAllows) {
  const struct {
    Vec2 screen;
    float workable, padding, right;  // how much of it lies beyond the edge
  } cases[] = {
      {{2048, 1536}, 2.4f, -0.3f, 0.6f},       {{1674, 1080}, 2.1f, -0.45f, 0.9f},
      {{1920, 1080}, 2.1f, -0.45f, 0.9f},      {{2160, 1080}, 2.1f, -0.45f, 0.9f},
      {{2220, 1080}, 1.94315f, -0.528425f, 0}, {{2340, 1080}, 1.94315f, -0.528425f, 0},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.screen.x);
    SetScreenSize(one.screen);
    CommonShelfController& shelf = MakeShelf(3, 10.8f);
    shelf.shelfCutFactor.forTablets = 0.2f;
    shelf.Object().SetActive(true);
    EXPECT_NEAR(shelf.workableWidth, one.workable, 1e-4f);
    EXPECT_NEAR(shelf.paddingLeft, one.padding, 1e-4f);
    const float edge = 5.4f * one.screen.x / one.screen.y;
    EXPECT_NEAR(shelf.Object().Position().x + 1.5f - edge, one.right, 1e-4f);
  }
}

TEST_F(ShelfTest, ShowsWhatFitsAndClosesUp) {
  for (const auto placement : {ItemPlacement::UsingMinSpacing, ItemPlacement::UsingFixedSpacing}) {
    items.clear();
    CommonShelfController& shelf = MakeShelf(3, 10);
    shelf.itemPlacement = placement;
    Open(shelf, 6);
    shelf.Run(shelf.LoadRollInItems(items, false));
    StepFor(0.1f);
    EXPECT_EQ(Heights(), std::vector<float>(6, -6)) << "just below";
    StepFor(3);
    const float y = placement == ItemPlacement::UsingMinSpacing ? 3 : 2.5f;
    EXPECT_EQ(Heights(), (std::vector<float>{y, 0, -y, -6, -6, -6}));

    items[1]->SetAsInstalled();
    items[0]->isReturning = true;  // its place is taken first when it has come home
    shelf.RemoveItemFromShelf(items[1]);
    StepFor(1);
    EXPECT_EQ(Heights(), (std::vector<float>{y, 0, -y, -6, -6, -6}));
    items[0]->isReturning = false;
    items[2]->SetAsDragging();
    StepFor(1);
    EXPECT_EQ(Heights(), (std::vector<float>{y, 0, -y, -y, -6, -6})) << "nothing is pulled out of a hand";
    EXPECT_EQ(items[2]->GetInitPosition().y, 0);
    EXPECT_EQ(shelf.GetHeighestShelfItem().front()->name, "item0");
  }
}

TEST_F(ShelfTest, ItemsThatGoWhileOthersComeStayAway) {
  CommonShelfController& shelf = MakeShelf(3, 10);
  Open(shelf, 4);
  shelf.Run(shelf.LoadRollInItems(items, false));
  StepFor(0.6f);  // the first one comes
  items[2]->SetAsInstalled();
  items[2]->Object().SetPosition(Vec2{0, 1});
  shelf.RemoveItemFromShelf(items[2]);
  DestroyNow(items[3]->Object());
  items.pop_back();
  StepFor(3);
  EXPECT_EQ(items[2]->Object().Position().y, 1);
  EXPECT_GT(items[1]->Object().Position().y, -4);
  shelf.Run(shelf.LoadRollInItems({items[1]}, false));
  shelf.Run(shelf.LoadRollInItems({items[0]}, false));
  StepFor(2);
  EXPECT_EQ(Heights()[0], 0);
  EXPECT_EQ(Heights()[1], -6);
}

TEST_F(ShelfTest, ScalesItsItemsInToTheWidthThatIsSeen) {
  CommonShelfController& shelf = MakeShelf(3, 10);
  shelf.scalingToFit.useFitScaling = true;
  shelf.itemAllignment = ItemAllignment::None;
  Open(shelf, 3);
  shelf.Run(shelf.LoadScaleInItems(items, false));
  StepFor(0.2f);
  EXPECT_EQ(items[0]->spriteRenderer->Alpha(), 0);
  StepFor(2);
  for (const auto& item : items) {
    EXPECT_NEAR(item->spriteRenderer->Bounds().Size().x, 1.785f, 1e-3f);
    EXPECT_NEAR(item->initScale, 0.8925f, 1e-3f);
    EXPECT_EQ(item->spriteRenderer->Alpha(), 1);
  }
  const auto before = Heights();
  shelf.RemoveItemFromShelf(items[1]);
  StepFor(1);
  EXPECT_EQ(Heights(), before) << "a gap stays a gap";
}

TEST_F(ShelfTest, SlidesInAndOut) {
  CommonShelfController& shelf = MakeShelf(3, 10.8f);
  shelf.shelfAppearance = ShelfAppearance::AnimateFromRight;
  Open(shelf, 0);
  EXPECT_NEAR(shelf.Object().Position().x, 12.6f, 1e-3f);
  const Task<> shown = shelf.ShowShelf();
  StepFor(0.9f);
  EXPECT_FALSE(shown.IsOver());
  StepFor(0.2f);
  EXPECT_TRUE(shown.IsOver());
  EXPECT_NEAR(shelf.Object().Position().x, 9, 1e-3f);
}

}  // namespace
}  // namespace minigame::CommonDragAndDropSystem
