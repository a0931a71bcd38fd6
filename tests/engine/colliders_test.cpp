/*
 * Checks which colliders are found at a point of the world and which object a finger on the screen
 * reaches. Objects are moved, turned and scaled between the questions without a step of the world,
 * so the answers have to come from their present state. The finger's way leads through the event
 * system and the camera, where drawing order and depth count as well.
 */
#include "engine/colliders.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/sprite.h"

namespace engine {
namespace {

class CollidersTest : public testing::Test {
 protected:
  SceneObject& Card(const std::string& name, Vec2 place, int order) {
    SceneObject& object = MakeObject(name);
    object.SetPosition(place);
    Sprite& sprite = object.Add<Sprite>();
    // 200 x 100 pixels make a card of 2 x 1 in the world, and the box collider takes that size.
    sprite.picture = std::make_shared<Picture>("", Box::Around({}, {200, 100}), nullptr);
    sprite.order = order;
    return object;
  }
  std::string Under(Vec2 point) {
    std::string names;
    for (const auto& one : CollidersAt(point)) names += one->Object().name + " ";
    return names;
  }
  World world;
};

TEST_F(CollidersTest, AnswerForTheMomentAndInTheirForm) {
  SceneObject& card = Card("card", {3, 0}, 0);
  auto& box = card.Add<BoxCollider>();
  EXPECT_EQ(box.Bounds(), Box::Around({3, 0}, {2, 1}));
  EXPECT_EQ(Under({3.9f, 0}), "card ");
  // Lying, the card reaches from x = 2 to 4. Turned, it covers just 2.5 to 3.5 but goes up to y =
  // 1, so 3.9 falls outside and 0.9 inside.
  card.SetAngle(90);
  EXPECT_EQ(Under({3.9f, 0}), "");
  EXPECT_EQ(Under({3, 0.9f}), "card ");
  card.SetPosition(Vec2{0, 0});
  card.SetScale(2);
  EXPECT_EQ(Under({0, 1.9f}), "card ");
  box.SetOn(false);
  EXPECT_EQ(Under({0, 0}), "");

  SceneObject& coin = MakeObject("coin");
  coin.Add<CircleCollider>().offset = {1, 0};
  coin.physicsLayer = 3;
  EXPECT_EQ(Under({1.4f, 0}), "coin ");
  // This point is 0.57 from the centre at (1, 0): within the square around the circle, but outside
  // the circle.
  EXPECT_EQ(Under({1.4f, 0.4f}), "");
  EXPECT_TRUE(CollidersAt({1, 0}, ~(1u << 3)).empty());

  MakeObject("roof").Add<PolygonCollider>().points = {{-1, 5}, {1, 5}, {0, 6}};
  EXPECT_EQ(Under({0, 5.8f}), "roof ");
  EXPECT_EQ(Under({0.8f, 5.8f}), "");
}

TEST_F(CollidersTest, AFingerReachesTheTopmostAsDrawn) {
  SetScreenSize({1920, 1080});
  SceneObject& camera = MakeObject("camera");
  camera.Add<Camera>();
  camera.Add<PhysicsRaycaster>();
  const Ref<EventSystem> events = MakeObject("events").Add<EventSystem>();
  // The cards are made in the order 1, 3, 2, so neither the first nor the last one made is the
  // topmost.
  for (const int order : {1, 3, 2}) Card("card" + std::to_string(order), {order * 0.1f, 0}, order).Add<BoxCollider>();
  EXPECT_EQ(TopmostColliderAt({0, 0})->Object().name, "card3");
  const Vec2 middle{960, 540};
  ASSERT_EQ(events->Raycast(middle).size(), 3u);
  EXPECT_EQ(events->Raycast(middle).front()->name, "card3");
  FindByName("card3")->SetPosition(Vec3(0, 0, -11));
  EXPECT_EQ(events->Raycast(middle).front()->name, "card2") << "that one is behind the eye";
}

}  // namespace
}  // namespace engine
