#include "engine/screen/canvas.h"

#include <gtest/gtest.h>

#include "engine/machine/window.h"
#include "engine/run.h"
#include "engine/scene/camera.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"

namespace engine {
namespace {

void ExpectNear(Vec2 a, Vec2 b, const char* what = "") {
  EXPECT_NEAR(a.x, b.x, 0.01) << what;
  EXPECT_NEAR(a.y, b.y, 0.01) << what;
}

class CanvasTest : public testing::Test {
 protected:
  CanvasTest() {
    world.draws = false;
    SetScreenSize({960, 540});
    MakeObject("events").Add<EventSystem>();
    canvas = MakeObject("canvas").Add<Canvas>();
    canvas->Object().Add<CanvasRaycaster>();
  }
  Rectangle& Area(const char* name, Ref<SceneObject> parent, Vec2 size, Vec2 place = {}, Anchors anchors = {}) {
    auto& area = MakeObject(name, parent).Add<Rectangle>();
    area.SetAnchors(anchors);
    area.SetSizeDelta(size);
    area.SetAnchoredPlace(place);
    return area;
  }
  Ref<SceneObject> Root() { return canvas->Object(); }
  void Frames(int n = 1) {
    while (n-- > 0) world.Step();
  }
  void Tap(Vec2 pixels) {
    Input::Now().Lift(Input::Now().PutDown(pixels));
    Frames(2);
  }

  World world;
  Ref<Canvas> canvas;
};

TEST_F(CanvasTest, UnitsFollowTheScreenByTheReferenceSizeAndTheMatch) {
  struct Case {
    Vec2 screen;
    float match, scale;
  };
  for (const Case& c : {Case{{960, 540}, 1, 0.5f}, Case{{2160, 1080}, 1, 1}, Case{{2880, 2160}, 0, 1.5f},
                        Case{{3840, 1080}, 0.5f, std::sqrt(2.0f)}}) {
    SetScreenSize(c.screen);
    canvas->match = c.match;
    Frames();
    EXPECT_NEAR(canvas->Scale(), c.scale, 1e-4);
    ExpectNear(Root()->Get<Rectangle>()->Size(), c.screen / c.scale);
  }
}

TEST_F(CanvasTest, RectanglesKeepToTheirAnchorsWhateverTheScreenDoes) {
  auto& corner = Area("corner", Root(), {120, 120}, {-99, -93}, {{1, 1}, {1, 1}});
  auto& wide = Area("wide", Root(), {-100, 50}, {}, {{0, 0.5f}, {1, 0.5f}});
  auto& inner = Area("inner", wide.Object(), {10, 10}, {5, 0}, {{1, 0.5f}, {1, 0.5f}});
  ExpectNear(corner.Object().Position().XY(), {960 - 49.5f, 540 - 46.5f});
  ExpectNear(wide.Size(), {1820, 50});
  SetScreenSize({1280, 540});
  Frames();
  ExpectNear(corner.Object().Position().XY(), {1280 - 49.5f, 540 - 46.5f});
  ExpectNear(corner.AnchoredPlace(), {-99, -93});
  ExpectNear(wide.Size(), {2460, 50});
  ExpectNear(inner.Object().Position().XY(), {1280 - 25 + 2.5f, 270});
  ExpectNear(wide.OffsetMin(), {50, -25});
  ExpectNear(wide.OffsetMax(), {-50, 25});
  ExpectNear(corner.Corners()[0], {1280 - 79.5f, 540 - 76.5f}, "lower left");
}

TEST_F(CanvasTest, MovedByHandOrToAnotherParentTheAnchoredPlaceIsTrue) {
  auto& left = Area("left", Root(), {400, 400}, {-500, 0});
  auto& right = Area("right", Root(), {600, 200}, {500, 0});
  auto& piece = Area("piece", left.Object(), {50, 50}, {10, 20}, {{0, 0}, {0, 0}});
  piece.Object().SetPosition(Vec2{480, 270});
  ExpectNear(piece.AnchoredPlace(), {700, 200});
  piece.Object().SetParent(right.Object());
  ExpectNear(piece.Object().Position().XY(), {480, 270}, "it stays in the world");
  ExpectNear(piece.AnchoredPlace(), {-200, 100});
  piece.Object().SetParent(left.Object(), Keep::Local);
  ExpectNear(piece.AnchoredPlace(), {-200, 100}, "it keeps its own values");
  auto& twin = Copy(piece.Object(), right.Object());
  ExpectNear(twin.Get<Rectangle>()->AnchoredPlace(), {-200, 100});
  ExpectNear(twin.Position().XY(), {480, 270});
  MoveAnchoredXTo(twin, 7, 0.1f);
  Frames(10);
  ExpectNear(twin.Get<Rectangle>()->AnchoredPlace(), {7, 100});
}

TEST_F(CanvasTest, ACanvasThroughTheCameraHasPlacesInTheWorld) {
  auto& camera = MakeObject("camera").Add<Camera>();
  camera.Object().SetPosition(Vec2{3, 0});
  canvas->throughCamera = true;
  auto& piece = Area("piece", Root(), {100, 100}, {100, -540});
  Frames();
  ExpectNear(piece.Object().Position().XY(), {4, -5.4f});
  ExpectNear(piece.ToScreen({}), {480 + 50, 0});
  ExpectNear(piece.FromScreen({530, 0}), {0, 0});
}

struct Everywhere : Raycaster {  // a thing in the world, under every finger
  void Find(Vec2, std::vector<Hit>& hits) override {
    Hit hit;
    hit.object = Object();
    hit.place.outer.order = order;
    hits.push_back(hit);
  }
  int order = 0;
};

TEST_F(CanvasTest, ACanvasThroughTheCameraIsHitAsItIsDrawnAmongTheThingsOfTheWorld) {
  MakeObject("camera").Add<Camera>();
  auto& thing = MakeObject("thing").Add<Everywhere>();
  for (int i = 0; i < 3; ++i) Area("image", Root(), {100, 100}).Object().Add<Image>();
  const auto hit = [&] { return EventSystem::Current()->Raycast({480, 270}).front()->name; };
  thing.order = 10;
  EXPECT_EQ(hit(), "image") << "over everything";
  canvas->throughCamera = true;
  canvas->order = 5;
  Frames();
  EXPECT_EQ(hit(), "thing");
  canvas->order = 15;
  EXPECT_EQ(hit(), "image");
}

struct Counter : Component {
  void OnSizeChanged() override { ++sizes; }
  void OnDrag(Pointer&) override {}
  int sizes = 0;
};

TEST_F(CanvasTest, AChangedSizeIsToldOnceInItsFrame) {
  auto& area = Area("area", Root(), {100, 100});
  auto& counter = area.Object().Add<Counter>();
  Frames(2);
  EXPECT_EQ(counter.sizes, 1) << "the first size is news as well";
  area.SetSizeDelta({200, 100});
  area.SetSizeDelta({300, 100});
  EXPECT_EQ(counter.sizes, 1);
  Frames(3);
  EXPECT_EQ(counter.sizes, 2);
}

TEST_F(CanvasTest, FingersReachTheTopmostThingThatCatchesThem) {
  auto& below = Area("below", Root(), {200, 200}).Object();
  auto& above = Area("above", Root(), {200, 200}).Object();
  below.Add<Image>();
  auto& image = above.Add<Image>();
  image.colour.a = 0;
  auto& group = above.Add<CanvasGroup>();
  const auto hit = [&] {
    const auto all = EventSystem::Current()->Raycast({480, 270});
    return all.empty() ? "" : all.front()->name;
  };
  EXPECT_EQ(hit(), "above") << "however transparent it is";
  group.catchesFingers = false;
  EXPECT_EQ(hit(), "below");
  group.catchesFingers = true;
  image.catchesFingers = false;
  EXPECT_EQ(hit(), "below");
  image.catchesFingers = true;
  above.SetScale(0);
  EXPECT_EQ(hit(), "below") << "what has shrunk to nothing is nowhere";
  above.SetScale(1);
  above.ToFirstSibling();
  EXPECT_EQ(hit(), "below");

  auto& other = MakeObject("other").Add<Canvas>();
  other.order = 5;
  auto& raycaster = other.Object().Add<CanvasRaycaster>();
  auto& shade = MakeObject("shade", other.Object()).Add<Image>();
  shade.Area().FillParent();
  EXPECT_EQ(hit(), "shade");
  raycaster.SetOn(false);
  EXPECT_EQ(hit(), "below");
  raycaster.SetOn(true);
  other.order = -1;
  EXPECT_EQ(hit(), "below");
  auto& inner = below.Add<Canvas>();
  inner.SetOn(false);
  EXPECT_EQ(hit(), "above") << "a canvas that is off is not there, nor what is on it";
  canvas->SetOn(false);
  EXPECT_EQ(hit(), "shade");
}

TEST_F(CanvasTest, AMaskHidesFromFingersWhatItCutsOff) {
  auto& view = Area("view", Root(), {200, 200});
  view.Object().Add<RectangleMask>();
  auto& content = Area("content", view.Object(), {800, 800});
  content.Object().Add<Image>();
  EXPECT_EQ(EventSystem::Current()->Raycast({480, 270}).size(), 1u);
  EXPECT_TRUE(EventSystem::Current()->Raycast({480 + 60, 270}).empty());
}

TEST_F(CanvasTest, AButtonClicksForAllWhoListenAndOnlyWhileItMay) {
  auto& object = Area("button", Root(), {100, 100}).Object();
  object.Add<Image>();
  auto& button = object.Add<Button>();
  int one = 0, two = 0;
  const Callback<> second([&] { ++two; });
  button.onClick.Add([&] { ++one; });
  button.onClick.Add(second);
  Tap({480, 270});
  EXPECT_EQ(EventSystem::Current()->Selected(), Ref<SceneObject>(object));
  button.onClick.Remove(second);
  Tap({480, 270});
  button.interactable = false;
  Tap({480, 270});
  button.interactable = true;
  Tap({300, 270});
  EXPECT_EQ(one, 2);
  EXPECT_EQ(two, 1);
  EXPECT_FALSE(EventSystem::Current()->Selected());
}

TEST_F(CanvasTest, ATapOnALinkInATextTellsWhichOne) {
  auto& label = Area("text", Root(), {800, 200}, {100, 50}).Object().Add<Label>();
  TextStyle style;
  style.align = TextAlign::Left;
  label.SetStyle(style);
  label.SetText("<link=\"terms\">Terms</link> of use");
  EXPECT_EQ(label.LinkAt({480 + 50 - 190, 270 + 25}), (Text::Link{"terms", "Terms"}));
  EXPECT_FALSE(label.LinkAt({480 + 50 - 90, 270 + 25}));
  EXPECT_GT(PreferredSize(label.Object()).x, 150);
}

// ---- layout

TEST_F(CanvasTest, ARowPlacesItsChildrenWhenSomethingChanges) {
  auto& area = Area("row", Root(), {1000, 200});
  auto& row = area.Object().Add<Row>();
  row.spacing = -10;
  row.padding = {20, 0, -30, 0};
  row.align = Align::Left;
  auto& a = Area("a", area.Object(), {100, 100});
  auto& b = Area("b", area.Object(), {200, 100});
  auto& c = Area("c", area.Object(), {300, 100});
  const auto left = [](Rectangle& r) { return r.AnchoredPlace().x - r.Size().x / 2; };
  Frames();
  EXPECT_FLOAT_EQ(left(a), 20);
  EXPECT_FLOAT_EQ(left(b), 110);
  EXPECT_FLOAT_EQ(left(c), 300);
  EXPECT_FLOAT_EQ(a.AnchoredPlace().y, -100) << "in the middle";

  b.Object().SetActive(false);
  c.Object().ToFirstSibling();
  a.SetSize({50, 100});
  Frames();
  EXPECT_FLOAT_EQ(left(c), 20);
  EXPECT_FLOAT_EQ(left(a), 310);

  Destroy(row);
  area.Object().Add<Column>();
  Frames(2);
  EXPECT_FLOAT_EQ(a.AnchoredPlace().y, -150) << "a column has taken its place";
  Destroy(area.Object().Get<Column>());
  auto& again = area.Object().Add<Row>();
  Frames(2);

  MoveAnchoredXTo(a.Object(), 0, 0.1f);
  Frames(10);
  EXPECT_FLOAT_EQ(a.AnchoredPlace().x, 0) << "it is left in peace while nothing changes";
  again.align = Align::Right;
  LayOutNow(area.Object());
  EXPECT_FLOAT_EQ(left(a) + 50, 1000);
}

TEST_F(CanvasTest, SizesAreSharedOutBetweenTheLeastAndWhatIsLeft) {
  auto& area = Area("column", Root(), {300, 600});
  auto& column = area.Object().Add<Column>();
  column.setsSize[0] = column.setsSize[1] = column.spreads[0] = true;
  std::vector<Rectangle*> children;
  for (const auto& [min, preferred, flexible] :
       {std::tuple{50.f, 100.f, 0.f}, {100.f, 200.f, 1.f}, {0.f, 100.f, 3.f}}) {
    children.push_back(&Area("child", area.Object(), {10, 10}));
    children.back()->Object().Add<LayoutElement>().height = {min, preferred, flexible};
  }
  const auto heights = [&] {
    LayOutNow(area.Object());
    return std::vector{children[0]->Size().y, children[1]->Size().y, children[2]->Size().y};
  };
  EXPECT_EQ(heights(), (std::vector<float>{100, 250, 250}));
  EXPECT_FLOAT_EQ(children[0]->Size().x, 300);
  area.SetSize({300, 275});
  EXPECT_EQ(heights(), (std::vector<float>{75, 150, 50}));
  EXPECT_FLOAT_EQ(PreferredSize(area.Object()).y, 400);
}

TEST_F(CanvasTest, ANestedColumnGrowsWithItsContent) {
  auto& page = Area("page", Root(), {800, 10});
  page.Object().Add<Column>().spacing = 20;
  page.Object().Add<FitContent>().height = true;
  auto& grid = Area("grid", page.Object(), {800, 10});
  auto& cells = grid.Object().Add<Grid>();
  cells.cell = {300, 100};
  cells.spacing = {50, 10};
  grid.Object().Add<FitContent>().height = true;
  auto& footer = Area("footer", page.Object(), {800, 60});
  for (int i = 0; i < 5; ++i) Area("cell", grid.Object(), {1, 1});
  Frames();
  EXPECT_FLOAT_EQ(grid.Size().y, 320) << "two columns, three rows";
  EXPECT_FLOAT_EQ(page.Size().y, 400);
  EXPECT_FLOAT_EQ(footer.AnchoredPlace().y, -370);
  ExpectNear(grid.Object().Child(3)->Get<Rectangle>()->AnchoredPlace(), {500, -160});
  cells.columns = 1;
  AskForLayout(grid.Object());
  Frames();
  EXPECT_FLOAT_EQ(page.Size().y, 540 + 80);
}

// ---- controls

class ScrollTest : public CanvasTest {
 protected:
  ScrollTest() {
    auto& object = Area("view", Root(), {400, 400}).Object();
    object.Add<Image>();
    auto& inside = Area("content", object, {400, 1000}, {}, {{0.5f, 1}, {0.5f, 1}});
    inside.SetPivot({0.5f, 1});
    auto& upright = MakeObject("bar", Root()).Add<ScrollBar>();
    upright.isUpright = true;
    view = object.Add<ScrollView>();
    view->content = inside;
    view->horizontal = false;
    view->verticalBar = upright;
    content = inside;
    bar = upright;
    Frames(2);
  }
  Ref<ScrollView> view;
  Ref<Rectangle> content;
  Ref<ScrollBar> bar;
};

TEST_F(ScrollTest, TheContentFollowsTheFingerGlidesOnAndComesBackFromItsEnds) {
  Input& input = Input::Now();
  EXPECT_FLOAT_EQ(view->ScrollPlace().y, 1);
  int id = input.PutDown({480, 200});
  Frames();
  for (int i = 1; i <= 10; ++i) {
    input.MoveTo(id, {480 + 5.f * static_cast<float>(i), 200 + 10.f * static_cast<float>(i)});
    Frames();
  }
  EXPECT_NEAR(content->AnchoredPlace().y, 180, 1) << "200 units less the way before the drag began";
  EXPECT_FLOAT_EQ(content->AnchoredPlace().x, 0);
  input.Lift(id);
  Frames(10);
  EXPECT_GT(content->AnchoredPlace().y, 230) << "it glides on";
  Frames(300);
  EXPECT_NEAR(bar->Value(), view->ScrollPlace().y, 1e-4);

  bar->SetValue(1);
  EXPECT_NEAR(content->AnchoredPlace().y, 0, 0.01);
  id = input.PutDown({480, 360});
  Frames();
  input.MoveTo(id, {480, 260});
  Frames();
  input.MoveTo(id, {480, 160});
  Frames();
  EXPECT_LT(content->AnchoredPlace().y, -50) << "the end gives way";
  EXPECT_GT(content->AnchoredPlace().y, -200) << "but less than the finger wants";
  input.Lift(id);
  Frames(120);
  EXPECT_NEAR(content->AnchoredPlace().y, 0, 0.01);
  EXPECT_FLOAT_EQ(bar->Value(), 1);
}

TEST_F(ScrollTest, DragsCanBePassedOnAndAreIgnoredWhileItIsOff) {
  Pointer pointer{.id = 3, .place = {480, 270}}, other{.id = 4, .place = {480, 270}};
  view->OnBeginDrag(pointer);
  pointer.place.y += 50;
  view->OnDrag(pointer);
  EXPECT_NEAR(content->AnchoredPlace().y, 100, 0.01);
  view->SetOn(false);
  pointer.place.y += 50;
  view->OnDrag(pointer);
  view->SetOn(true);
  view->OnDrag(pointer);
  view->OnDrag(other);
  EXPECT_NEAR(content->AnchoredPlace().y, 100, 0.01) << "a drag that was broken off does not go on";
}

TEST_F(ScrollTest, TheWheelOverARowMovesThePage) {
  auto& row = Area("row", content->Object(), {400, 100}, {0, -50}, {{0.5f, 1}, {0.5f, 1}});
  row.Object().Add<Image>();
  auto& tiles = Area("tiles", row.Object(), {900, 100});
  auto& inner = row.Object().Add<ScrollView>();
  inner.content = tiles;
  inner.vertical = false;
  inner.SetHorizontalPlace(0);
  Frames();
  Input::Now().MoveMouse({480, 270 + 75});
  Input::Now().TurnWheel({1, 0});
  Frames(2);
  EXPECT_NEAR(inner.ScrollPlace().x, 90 / 500.f, 1e-4);
  Input::Now().TurnWheel({0, -1});
  Frames(2);
  EXPECT_FLOAT_EQ(content->AnchoredPlace().y, 90);
  EXPECT_NEAR(inner.ScrollPlace().x, 90 / 500.f, 1e-4);
  Input::Now().TurnWheel({0, 9});
  Frames(2);
  EXPECT_FLOAT_EQ(content->AnchoredPlace().y, 0) << "not beyond its end";
}

TEST_F(CanvasTest, ASliderFollowsOneFingerAndTellsOnlyChanges) {
  auto& track = Area("track", Root(), {800, 60});
  track.Object().Add<Image>();
  auto& handle = Area("handle", track.Object(), {60, 60});
  auto& slider = track.Object().Add<Slider>();
  slider.handle = handle;
  slider.most = 100;
  std::vector<float> told;
  slider.onChanged.Add([&](float value) { told.push_back(value); });
  slider.SetValueSilently(30);
  ExpectNear(handle.Object().Position().XY(), {480 - 200 + 120, 270});
  const int one = Input::Now().PutDown({480, 270});
  Frames();
  const int two = Input::Now().PutDown({300, 270});
  Frames();
  Input::Now().MoveTo(two, {320, 270});
  Input::Now().MoveTo(one, {580, 270});
  Frames(2);
  Input::Now().MoveTo(one, {2000, 270});
  Frames(2);
  EXPECT_EQ(told, (std::vector<float>{50, 75, 100}));
  slider.interactable = false;
  Input::Now().CancelAll();
  Tap({480, 270});
  EXPECT_FLOAT_EQ(slider.Value(), 100);
}

TEST_F(CanvasTest, ADropdownOffersItsOptions) {
  auto& object = Area("languages", Root(), {300, 90}).Object();
  object.Add<Image>();
  auto& dropdown = object.Add<Dropdown>();
  dropdown.SetOptions({"English", "Deutsch", "Polski"});
  std::vector<int> told;
  dropdown.onChanged.Add([&](int value) { told.push_back(value); });
  Tap({480, 270});
  ASSERT_TRUE(dropdown.IsOpen());
  Tap({480, 270 - 22 - 13 - 45 - 22});
  EXPECT_EQ(told, (std::vector<int>{1}));
  EXPECT_FALSE(dropdown.IsOpen());
  Tap({480, 270});
  Tap({100, 100});
  EXPECT_FALSE(dropdown.IsOpen()) << "a tap beside it closes it";
  EXPECT_EQ(dropdown.Value(), 1);
}

TEST_F(CanvasTest, ASceneFileIsShownAsItSays) {
  const Window window({.title = "test", .width = 960, .height = 540, .offScreen = true});
  Copy(Template{"look", "",
                Json::Parse(R"({"objects": [
    {"name": "menu", "Canvas": {"order": 1}},
    {"name": "menu/panel", "at": [400, -200], "Rectangle": {"anchors": [0, 1], "size": [400, 200]},
     "Image": {"colour": "#ff0000", "corners": [100, 0, 0, 0], "edge": 20, "edgeColour": "#0000ff"}, "Button": {}},
    {"name": "menu/panel/part", "at": [0, 0], "Rectangle": {"anchors": [1, 0], "size": [100, 100]},
     "Image": {"colour": "#00ff00"}},
    {"name": "menu/view", "at": [0, 0], "Rectangle": {"anchors": [0.5, 0.5], "size": [100, 100]}, "RectangleMask": {},
     "CanvasGroup": {"alpha": 0.5}},
    {"name": "menu/view/large", "Rectangle": {"size": [800, 100]}, "Image": {"colour": "#ffffff"}}
  ]})",
                            "look")});
  Frames();
  Painter painter;
  Pixels shown;
  const auto colourAt = [&](int x, int yFromTop) {  // in units
    const std::uint8_t* c = &shown.rgba[static_cast<std::size_t>(yFromTop / 2 * 960 + x / 2) * 4];
    const auto name = [](int n) { return n > 250 ? 'f' : n < 5 ? '0' : '8'; };
    return std::string{name(c[0]), name(c[1]), name(c[2])};
  };
  const auto draw = [&] {
    DrawFrame(painter);
    shown = painter.Read();
  };
  draw();
  const struct {
    int x, y;
    const char* colour;
  } cases[] = {{400, 200, "f00"}, {205, 105, "000"}, {595, 105, "f00"}, {300, 310, "00f"},
               {300, 325, "000"}, {640, 300, "0f0"}, {960, 540, "888"}, {1020, 540, "000"}};
  for (const auto& c : cases) EXPECT_EQ(colourAt(c.x, c.y), c.colour) << c.x << ", " << c.y;
  FindByName("panel")->Get<Image>()->isPressed = true;
  draw();
  EXPECT_EQ(colourAt(300, 310), "f00") << "the face sinks onto its edge";
  EXPECT_EQ(colourAt(640, 360), "0f0") << "with all that is on it";
}

}  // namespace
}  // namespace engine
