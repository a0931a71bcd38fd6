/*
 * These tests drive collider components inside a living World. Point queries such as CollidersAt
 * are asked right after a change, with no step between, and must already reflect it. Trigger and
 * collision hooks, pointer hooks and falling bodies need world.Step, so those tests change the
 * scene, step, and then compare the text their listening components have gathered.
 */
#include "engine/physics/colliders.h"

#include <gtest/gtest.h>

#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/screen/figure_actor.h"

namespace engine {
namespace {

class CollidersTest : public testing::Test {
 protected:
  // The 200 x 100 picture measures 2 x 1 units in the scene, the size a BoxCollider without one of
  // its own takes over.
  SceneObject& Card(const std::string& name, Vec2 place, int order) {
    SceneObject& object = MakeObject(name);
    object.SetPosition(place);
    Sprite& sprite = object.Add<Sprite>();
    sprite.picture = std::make_shared<Picture>("", Box::Around({}, {200, 100}), nullptr);
    sprite.order = order;
    return object;
  }
  // Puts a space after each name, so "" means that nothing was hit.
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
  // Upright, the box is 1 wide and 2 high and spans x 2.5 to 3.5, so 3.9 falls outside while a
  // point 0.9 above the centre is now inside.
  card.SetAngle(90);
  EXPECT_EQ(Under({3.9f, 0}), "");
  EXPECT_EQ(Under({3, 0.9f}), "card ");
  card.SetPosition(Vec2{0, 0});
  card.SetScale(2);
  EXPECT_EQ(Under({0, 1.9f}), "card ");
  // Switching off removes the collider from scene queries only; its own Contains and ClosestPoint
  // go on answering. Turned and doubled it spans x -1 to 1, hence the closest point {1, 0}.
  box.SetOn(false);
  EXPECT_EQ(Under({0, 0}), "");
  EXPECT_TRUE(box.Contains({0, 0}));
  EXPECT_LT(Distance(box.ClosestPoint({5, 0}), Vec2{1, 0}), 1e-4f);

  SceneObject& coin = MakeObject("coin");
  coin.Add<CircleCollider>().offset = {1, 0};
  coin.physicsLayer = 3;
  EXPECT_EQ(Under({1.4f, 0}), "coin ");
  // This point is about 0.57 from the centre {1, 0}: outside the circle, though a square of the
  // same width would hold it.
  EXPECT_EQ(Under({1.4f, 0.4f}), "");
  // The second argument is a mask of layers, and this one has every bit set but that of layer 3.
  EXPECT_TRUE(CollidersAt({1, 0}, ~(1u << 3)).empty());

  MakeObject("roof").Add<PolygonCollider>().points = {{-1, 5}, {1, 5}, {0, 6}};
  EXPECT_EQ(Under({0, 5.8f}), "roof ");
  // At height 5.8 the triangle is only 0.2 wide to each side, so a point inside its bounding box
  // is still a miss.
  EXPECT_EQ(Under({0.8f, 5.8f}), "");
}

TEST_F(CollidersTest, AFingerReachesTheTopmostAsDrawn) {
  SetScreenSize({1920, 1080});
  SceneObject& camera = MakeObject("camera");
  camera.Add<Camera>();
  camera.Add<PhysicsRaycaster>();
  const Ref<EventSystem> events = MakeObject("events").Add<EventSystem>();
  // All three cards cover the origin. The one with the highest order is made neither first nor
  // last, so creation order cannot give the right answer by chance.
  for (const int order : {1, 3, 2}) Card("card" + std::to_string(order), {order * 0.1f, 0}, order).Add<BoxCollider>();
  EXPECT_EQ(TopmostColliderAt({0, 0})->Object().name, "card3");
  // The middle of the 1920 x 1080 screen, where the camera shows the world's origin.
  const Vec2 middle{960, 540};
  ASSERT_EQ(events->Raycast(middle).size(), 3u);
  EXPECT_EQ(events->Raycast(middle).front()->name, "card3");
  FindByName("card3")->SetPosition(Vec3(0, 0, -11));
  EXPECT_EQ(events->Raycast(middle).front()->name, "card2") << "that one is behind the eye";
}

class Handle : public Component {
 public:
  void OnPointerDown(Pointer&) override { text += "down "; }
  void OnDrag(Pointer&) override { text += "drag "; }
  void OnPointerUp(Pointer&) override { text += "up "; }
  std::string text;
};

TEST_F(CollidersTest, TheRaycasterOnlyRefusesNewPresses) {
  SetScreenSize({1920, 1080});
  SceneObject& camera = MakeObject("camera");
  camera.Add<Camera>();
  auto& raycaster = camera.Add<PhysicsRaycaster>();
  MakeObject("events").Add<EventSystem>();
  Card("back", {0, 0}, 5).Add<BoxCollider>();
  SceneObject& box = MakeObject("box");  // a picture lies in it, in front of the other card
  box.Add<BoxCollider>().SetSize({2, 2});
  auto& handle = box.Add<Handle>();
  // The lid has no collider, so the press goes to the box. The box has no picture of its own and
  // is ranked by the one below it: order 9 against 5 for the back card.
  Card("lid", {0, 0}, 9).SetParent(box);
  const auto press = [&] {
    const int finger = Input::Now().PutDown({960, 540});
    world.Step();
    // Switched off after the finger is down: the press already begun still gets its drag and its
    // up. It stays off, so the second call of press starts without a raycaster and adds nothing.
    raycaster.SetOn(false);
    Input::Now().MoveTo(finger, {1100, 540});
    world.Step();
    Input::Now().Lift(finger);
    world.Step();
  };
  press();
  EXPECT_EQ(handle.text, "down drag up ");
  press();
  EXPECT_EQ(handle.text, "down drag up ");
}

TEST_F(CollidersTest, TakeTheFormOfWhatIsShown) {
  SceneObject& card = Card("card", {0, 0}, 0);
  card.SetScale(0);  // about to pop up
  auto& box = card.Add<BoxCollider>();
  // The collider was added at scale 0, where no size could be worked back from the scaled picture.
  // It must still follow the picture: 2 x 1 at scale 2 gives 4 x 2.
  card.SetScale(2);
  EXPECT_EQ(box.Bounds().Size(), Vec2(4, 2));

  SceneObject& fox = MakeObject("fox");
  fox.Add<Actor>().drawing = LoadAsset<FigureDrawing>("pexo");
  const Box body = fox.Add<BoxCollider>().Bounds();
  EXPECT_GT(body.Size().y, 1);
  EXPECT_NEAR(body.min.y, 0, 0.3f) << "it stands on its place";

  // An L of 40 x 40 pixels: what lies between its arms is not it.
  Pixels pixels{40, 40, std::vector<std::uint8_t>(40 * 40 * 4)};
  // Row 0 is the top. Only the alpha byte is set, in the ten left columns and the ten bottom rows,
  // and the outline follows it.
  for (int y = 0; y < 40; ++y)
    for (int x = 0; x < 40; ++x)
      if (x < 10 || y >= 30) pixels.rgba[(y * 40 + x) * 4 + 3] = 255;
  SceneObject& angle = MakeObject("angle");
  auto& sprite = angle.Add<Sprite>();
  sprite.picture = PictureFromPixels("L", pixels, 10);  // 4 x 4 units
  angle.SetPosition(Vec2{10, 0});
  auto& outline = angle.Add<PolygonCollider>();
  // Six corners are the whole L. Centred on {10, 0} it spans x 8 to 12; the upright arm covers x 8
  // to 9 and the foot y -2 to -1.
  EXPECT_EQ(outline.Shape().points.size(), 6u);
  EXPECT_TRUE(outline.Contains({8.5f, 1.9f}));
  EXPECT_TRUE(outline.Contains({11.9f, -1.5f}));
  EXPECT_FALSE(outline.Contains({10, 0}));
  // Mirrored, the upright arm covers x 11 to 12, and the collider follows without being added
  // again.
  sprite.flipX = true;
  EXPECT_TRUE(outline.Contains({11.5f, 1.9f}));
}

// Writes down what it is told.
class Diary : public Component {
 public:
  void OnTriggerEnter(Collider& other) override { Note("+", other); }
  void OnTriggerStay(Collider& other) override { stays += other.IsWorking(); }
  void OnTriggerExit(Collider& other) override { Note("-", other); }
  void OnCollision(Contact& contact) override {
    Note("!", contact.other);
    normal = contact.normal;
  }
  void Note(const char* what, Collider& other) {
    // The name is read before then runs, since then may destroy the other object.
    text += what + other.Object().name + " ";
    if (then) then(other);
  }
  std::string text;
  int stays = 0;
  Vec2 normal;
  std::function<void(Collider&)> then;
};

TEST_F(CollidersTest, TriggersTellOfWhatIsMovedIn) {
  SceneObject& basket = Card("basket", {0, 0}, 0);
  basket.Add<BoxCollider>().trigger = true;
  auto& diary = basket.Add<Diary>();
  SceneObject& apple = Card("apple", {5, 0}, 0);
  auto& skin = apple.Add<BoxCollider>();
  world.Step();
  EXPECT_EQ(diary.text, "");
  MoveTo(apple, Vec2{0.5f, 0}, 0.05f);
  for (int i = 0; i < 8; ++i) world.Step();
  EXPECT_EQ(diary.text, "+apple ");
  EXPECT_GT(diary.stays, 2);
  // Off and on again between two steps: touches are compared from step to step, so neither an exit
  // nor an enter is told.
  skin.SetOn(false);
  skin.SetOn(true);
  world.Step();
  EXPECT_EQ(diary.text, "+apple ") << "it has not been away for any physics step";
  skin.SetOn(false);
  world.Step();
  EXPECT_EQ(diary.text, "+apple -apple ");
  // Moved while switched off. Were the old place still in use when it comes back, a second
  // "+apple" would appear.
  apple.SetPosition(Vec2{5, 0});
  skin.SetOn(true);
  world.Step();
  EXPECT_EQ(diary.text, "+apple -apple ") << "it comes back elsewhere";
}

TEST_F(CollidersTest, HooksMayEndAnything) {
  SceneObject& basket = Card("basket", {0, 0}, 0);
  basket.Add<BoxCollider>().trigger = true;
  auto& first = basket.Add<Diary>();
  auto& second = basket.Add<Diary>();
  // Destroys each fruit inside the hook, before the second diary on the same basket has had its
  // turn.
  first.then = [&](Collider& other) { DestroyNow(other.Object()); };
  Card("apple", {0, 0}, 0).Add<BoxCollider>();
  Card("pear", {0, 0}, 0).Add<BoxCollider>();
  world.Step();
  EXPECT_EQ(first.text, "+apple +pear ");
  EXPECT_EQ(second.text, "") << "they were gone by then";
  EXPECT_EQ(Under({0, 0}), "basket ");

  // Now the listener destroys itself at the first of two touches. Only plum and fig remain, hence
  // the 2 below; first and second must not be used after this step.
  first.then = [&](Collider&) { DestroyNow(basket); };
  Card("plum", {0, 0}, 0).Add<BoxCollider>();
  Card("fig", {0, 0}, 0).Add<BoxCollider>();
  world.Step();
  EXPECT_EQ(world.LiveObjects(), 2);

  Card("bowl", {0, 0}, 0).Add<BoxCollider>().trigger = true;
  // A hook asks for another scene while touches are being told. No expectation follows: both steps
  // only have to run through.
  FindByName("bowl")->Add<Diary>().then = [&](Collider&) { world.LoadScene("NoSuchScene"); };
  world.Step();
  world.Step();
}

TEST_F(CollidersTest, BodiesFallBumpAndAreTakenInHand) {
  SceneObject& ground = MakeObject("ground");
  ground.SetPosition(Vec2{0, -3});
  ground.Add<BoxCollider>().SetSize({10, 1});
  ground.Add<Body>().kind = BodyKind::Fixed;
  SceneObject& ball = MakeObject("ball");
  auto& body = ball.Add<Body>();
  body.kind = BodyKind::Falling;
  SceneObject& shell = MakeObject("shell", ball);  // colliders below a body belong to it
  shell.SetLocalPosition(Vec2{0, 0.5f});
  // The circle's lowest point is the ball's own origin. The ground's top lies at -3 + 0.5 = -2.5,
  // so that is where the ball's position comes to rest.
  shell.Add<CircleCollider>().radius = 0.5f;
  auto& diary = ball.Add<Diary>();
  for (int i = 0; i < 90; ++i) world.Step();
  EXPECT_EQ(diary.text, "!ground ");
  EXPECT_NEAR(diary.normal.y, 1, 0.01f);
  EXPECT_NEAR(ball.Position().y, -2.5f, 0.05f);

  body.kind = BodyKind::Moved;
  ball.SetPosition(Vec2{0, 3});
  for (int i = 0; i < 10; ++i) world.Step();
  EXPECT_EQ(ball.Position().y, 3);
  body.kind = BodyKind::Falling;
  body.gravityScale = 0;
  // The push gives exactly {2, 0}, so no speed is left from the earlier fall. Sixty steps then
  // carry the ball 2 units, which makes one step a sixtieth of a second.
  body.Push({2, 0});
  EXPECT_EQ(body.Velocity(), Vec2(2, 0));
  for (int i = 0; i < 60; ++i) world.Step();
  EXPECT_NEAR(ball.Position().x, 2, 0.05f);

  EXPECT_EQ(CollidersAt({2, 3.5f}).size(), 1u);
  Destroy(Ref<Component>(body));
  world.Step();
  EXPECT_EQ(CollidersAt({2, 3.5f}).size(), 1u) << "what it carried stays";
}

}  // namespace
}  // namespace engine
