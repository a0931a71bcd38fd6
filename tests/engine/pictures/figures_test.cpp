/*
 * Plays the drawn figures without a window and checks their moves, clothes, slots and bones by
 * what they would draw. Moves run on numbered tracks, started by Play or lined up by Queue, and
 * time passes only when a test steps the figure. Callbacks gather what a figure tells into one
 * list, which Told hands over and empties. Layers and bone points show the result, and the last
 * test puts a figure on an object in a world.
 */
#include "engine/pictures/figures.h"

#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/scene/world.h"
#include "engine/screen/figure_actor.h"

namespace engine {
namespace {

// Figures need nothing but their own drawings, straight from where they are written.
class FiguresTest : public testing::Test {
 protected:
  // A relative path: the tests find the drawings only when started from the folder that holds
  // content.
  FiguresTest() { SetContentFolder("content"); }

  void Listen(Figure& figure) {
    // The callbacks write into this fixture, so a figure that is listened to must not be stepped
    // after its test is over.
    figure.onStart.Add([this](const FigurePlay& play) { told_.push_back("start " + play.name); });
    figure.onEnd.Add([this](const FigurePlay& play) { told_.push_back("end " + play.name); });
    figure.onEvent.Add([this](const FigurePlay&, const FigureEvent& event) { told_.push_back(event.name); });
  }
  // Leaves an empty list behind, so each check sees only what was told since the one before.
  std::vector<std::string> Told() { return std::exchange(told_, {}); }
  static void Run(Figure& figure, float seconds) {
    // Rounding to whole steps keeps a product such as 0.15f * 60 from adding or dropping one
    // through a tiny float error.
    for (int i = 0; i < std::lround(seconds * 60); ++i) figure.Step(1 / 60.0f);
  }

  using Lines = std::vector<std::string>;

 private:
  Lines told_;
};

std::string In(const Figure& figure, const std::string& slot) {
  // Names the pictures that are shown in a slot. A layer's picture name holds the slot between
  // slashes and the garment behind it; several are joined by "+", and an empty text means that the
  // slot draws nothing.
  const std::string part = "/" + slot + "/";
  std::string shown;
  for (const FigureLayer& layer : figure.Layers())
    if (const auto at = layer.picture->Name().find(part); at != std::string::npos)
      shown += (shown.empty() ? "" : "+") + layer.picture->Name().substr(at + part.size());
  return shown;
}

// Serves as the measure of a pose in many tests. The bone must exist, for the point is used
// without asking.
float HandHeight(const Figure& figure) { return figure.BonePoint("far-hand")->y; }

TEST_F(FiguresTest, EveryHeroIsDrawnInEveryMoveAndGarment) {
  std::vector<std::string> errors;
  LogListener listener([&](LogLevel level, const std::string& line) {
    if (level == LogLevel::Error) errors.push_back(line);
  });
  for (const char* hero :
       {"pexo", "ravina", "tulma", "fennaly", "brosker", "zumel", "zaf", "hippo", "orvik", "quarn"}) {
    Figure figure(std::string("figures/") + hero);
    for (const char* move : {"idle", "fun", "sad", "wave", "think", "sleep", "talk", "run"}) {
      figure.Play(0, move, kLoop);
      Run(figure, 0.4f);
      EXPECT_GT(figure.Layers().size(), 12u) << hero;
      EXPECT_GT(figure.DrawnArea().Size().y, 2) << hero;
      EXPECT_NEAR(figure.DrawnArea().min.y, 0, 0.5f) << hero << " stands on the ground in " << move;
    }
    for (const char* garment : {"shirt", "vest", "tunic", "shorts", "trousers", "boots", "gloves", "scarf", "sun-hat",
                                "rain-hat", "helmet", "pyjamas", "raincoat", "jumpsuit"}) {
      ASSERT_TRUE(figure.SetSkin(garment)) << garment;
      // The result is not needed: asking for the layers makes the figure gather the garment's
      // pictures, and whatever fails to load ends up in errors.
      figure.Layers();
      EXPECT_TRUE(GarmentPicture(garment)) << garment;
    }
  }
  // Comparing with an empty list instead of asking for emptiness prints the messages when it
  // fails.
  EXPECT_EQ(errors, std::vector<std::string>());
}

TEST_F(FiguresTest, AMoveTellsItsStartItsMomentsAndEveryLoopEnd) {
  Figure figure("pexo");
  Listen(figure);
  // Adds a moment of its own at 0.6 seconds of the walk. It comes once in 1.3 seconds, because the
  // second pass has not got that far.
  figure.moments = {{"walk", 0.6f, "whistle", "loud"}};
  figure.Play(0, "walk", kLoop);
  Run(figure, 1.3f);
  EXPECT_EQ(Told(), Lines({"start walk", "step1", "step2", "whistle", "end walk", "step1", "step2"}));
  figure.Play(0, "sad");  // replaced: no end
  // One step far longer than the move tells its end, and the second must not tell it again.
  figure.Step(10);
  figure.Step(10);
  EXPECT_EQ(Told(), Lines({"start sad", "end sad"}));
}

// Even steps add up to a hair less than a move's length, and whoever waits for its end would wait for ever.
TEST_F(FiguresTest, TheEndIsToldAtAnyRate) {
  for (const int rate : {25, 30, 50, 60, 90, 120})
    for (const char* move : {"fun", "sad", "wave", "think", "talk", "tap"}) {
      Figure figure("pexo");
      Listen(figure);
      figure.Play(0, move);
      figure.Queue(0, "idle", kLoop);
      for (int i = 0; i < 4 * rate; ++i) figure.Step(1.0f / rate);
      const Lines told = Told();
      // Exactly one: none would leave the listener waiting, and two would let it act twice.
      EXPECT_EQ(std::ranges::count(told, std::string("end ") + move), 1) << rate << " pictures a second";
      EXPECT_EQ(std::ranges::count(told, "start idle"), 1) << move << " at " << rate;
    }
}

TEST_F(FiguresTest, QueuedMovesFollowInTime) {
  Figure figure("pexo");
  Listen(figure);
  const auto playing = [&] { return figure.Playing(1) ? figure.Playing(1)->name : "nothing"; };

  figure.Queue(1, "idle", kLoop);  // nothing to wait for
  EXPECT_EQ(playing(), "idle");
  Run(figure, 1);
  // The idle has run for 1 second here and gives way between 2.9 and 3.1, so one pass lasts about
  // 3 seconds. The wave waits for that point, and the next idle waits for the wave.
  figure.Queue(1, "wave");  // behind a loop: when its present pass ends
  figure.Queue(1, "idle", kLoop);
  Run(figure, 1.9f);
  EXPECT_EQ(playing(), "idle");
  Run(figure, 0.2f);
  EXPECT_EQ(playing(), "wave");
  Run(figure, 1.2f);
  EXPECT_EQ(playing(), "idle");
  EXPECT_EQ(Told(), Lines({"start idle", "end idle", "start wave", "end wave", "start idle"}));

  figure.ClearAll();
  figure.Queue(1, "tap");
  // The delay counts from the beginning of the tap. Since the tap is shorter, it remains the
  // playing move until the 2 seconds are up.
  figure.Queue(1, "idle", kLoop, 2);  // two seconds after the tap began, which is over by then
  Run(figure, 1.9f);
  EXPECT_EQ(playing(), "tap");
  Run(figure, 0.2f);
  EXPECT_EQ(playing(), "idle");

  figure.Clear(1);
  // A delay also holds on an empty track, where a move queued without one would start at once.
  figure.Queue(1, "sad", kLoop, 0.5f);
  EXPECT_EQ(playing(), "nothing");
  Run(figure, 0.6f);
  EXPECT_EQ(playing(), "sad");

  figure.Queue(1, "fun");
  figure.Play(1, "idle", kLoop);  // whoever plays forgets what was to come
  Run(figure, 10);
  EXPECT_EQ(playing(), "idle");
}

TEST_F(FiguresTest, AReactionIsSeenAndThenAllGoesOn) {
  Figure figure("pexo");
  figure.Play(0, "idle", kLoop);
  figure.Play(1, "idle-sad", kLoop);  // what is seen
  figure.Play(3, "boots_on", kLoop);  // clothes don't move him
  EXPECT_TRUE(figure.IsResting());
  // The second reaction meets the first still playing. What must come back later is the loop from
  // before both, not the first wave.
  for (int again = 0; again < 2; ++again) figure.React("wave");
  EXPECT_EQ(figure.Playing(1)->name, "wave");
  EXPECT_FALSE(figure.IsResting());
  Run(figure, 10);
  EXPECT_EQ(figure.Playing(1)->name, "idle-sad");
  EXPECT_EQ(figure.Playing(3)->name, "boots_on");
  EXPECT_TRUE(figure.IsResting());
}

TEST_F(FiguresTest, AHigherTrackLiesOverTheLowerUntilItIsEmptied) {
  Figure figure("pexo");
  figure.Play(0, "idle", kLoop);
  Run(figure, 1);
  const float standing = HandHeight(figure);
  figure.Play(3, "exercise-right");
  Run(figure, 0.4f);
  const float raised = HandHeight(figure);
  EXPECT_GT(raised, standing + 0.3f);
  // The lower track changes its pose at once, but the raised hand may not follow while track 3
  // covers it.
  figure.Play(0, "sit", kLoop);
  Run(figure, 0.1f);
  EXPECT_NEAR(HandHeight(figure), raised, 0.01f);

  // It stands again at its end, and goes on covering the one who sits below.
  Run(figure, 3);
  EXPECT_NEAR(HandHeight(figure), standing, 0.05f);
  // Emptying fades the track out: after 0.15 seconds the hand is on its way from standing to
  // sitting, and 0.3 seconds later it has sunk further.
  figure.Empty(3);
  Run(figure, 0.15f);
  const float between = HandHeight(figure);
  Run(figure, 0.3f);
  EXPECT_LT(HandHeight(figure), between - 0.1f);
  EXPECT_LT(between, standing - 0.1f);
}

TEST_F(FiguresTest, MovesBlendFromWhatWasSeen) {
  Figure figure("pexo");
  figure.Play(0, "sit", kLoop);
  const float sitting = HandHeight(figure);  // before anybody saw it: at once
  figure.Step(0);
  EXPECT_NEAR(HandHeight(figure), sitting, 0.001f);

  const auto stand = figure.Play(0, "idle", kLoop);
  // Stops the clock of this play only. The blend into it still runs, and it ends on the very first
  // frame of the idle.
  stand->timeScale = 0;
  EXPECT_NEAR(HandHeight(figure), sitting, 0.001f);
  Run(figure, 0.15f);
  const float halfway = HandHeight(figure);
  Run(figure, 0.2f);
  const float standing = HandHeight(figure);
  // The hand is halfway after 0.15 seconds, which means a blend of about 0.3, over before the next
  // check at 0.35.
  EXPECT_NEAR(halfway, (sitting + standing) / 2, 0.05f);
  Run(figure, 1);
  EXPECT_EQ(HandHeight(figure), standing);  // held on its first frame

  figure.Play(0, "sit", kLoop);
  Run(figure, 1);
  figure.ClearAll();  // back to standing, unless something goes on in the same frame
  EXPECT_NEAR(HandHeight(figure), standing, 0.001f);
  // Cleared and played again without a step between, the figure was never seen standing, so it
  // sits at once instead of blending.
  figure.Play(0, "sit", kLoop);
  EXPECT_NEAR(HandHeight(figure), sitting, 0.001f);
  figure.Play(0, "idle", kLoop);
  Run(figure, 1);

  // Set on the play that Play returns, this still takes effect, as nothing has been drawn since.
  figure.Play(0, "sit", kLoop)->mixSeconds = 0;
  EXPECT_NEAR(HandHeight(figure), sitting, 0.001f);
  // The figure's own time scale also stops the blend, unlike that of a single play above: a second
  // later it still sits.
  figure.timeScale = 0;
  figure.Play(0, "idle", kLoop);
  Run(figure, 1);
  EXPECT_NEAR(HandHeight(figure), sitting, 0.001f);
}

TEST_F(FiguresTest, CallbacksMayChangeTheFigure) {
  Figure figure("pexo");
  Listen(figure);
  // The end of this move empties all tracks while the figure is in the middle of a step, and
  // starts another on a new track.
  figure.Play(0, "fun")->onEnd.Add([&](const FigurePlay&) {
    figure.ClearAll();
    figure.Play(7, "idle", kLoop);
  });
  // Here a move replaces itself from inside its own callback, so the play must outlast the call.
  figure.Play(1, "walk", kLoop)->onEvent.Add([&](const FigurePlay&, const FigureEvent&) { figure.Play(1, "sad"); });
  Run(figure, 2);
  EXPECT_FALSE(figure.Playing(0));
  EXPECT_FALSE(figure.Playing(1));
  EXPECT_EQ(figure.Playing(7)->name, "idle");
}

TEST_F(FiguresTest, NamesThatGamesUse) {
  const struct {
    const char *name, *like;
  } cases[] = {{"right-clothes", "fun"},   {"hello", "wave"},      {"wrong", "sad"}, {"doctor-sleep", "sleep"},
               {"run-finish", "run-stop"}, {"never heard", "fun"}, {"norm", "idle"}, {"boots_hint", "-shirt"}};
  // Equal lengths stand for equal moves. A name nobody has drawn falls back to "fun", and a
  // garment's hint lasts as long as its removal.
  for (const auto& [name, like] : cases) EXPECT_EQ(Figure::Seconds(name), Figure::Seconds(like)) << name;

  Figure cheers("pexo"), waits("pexo");
  cheers.Play(0, "never heard");
  waits.Play(0, "never heard", kLoop);
  Run(cheers, 0.35f);
  Run(waits, 0.35f);
  // An unknown name played once raises the hand, while the same name as a loop leaves it much
  // lower.
  EXPECT_GT(HandHeight(cheers), HandHeight(waits) + 0.5f);
}

TEST_F(FiguresTest, SkinsAreCombined) {
  Figure figure("pexo");
  FigureSkin combined{"combined", {}};
  // Later parts are laid over earlier ones, and a part may also take away what it does not have,
  // as the vest does with the sleeves.
  for (const char* part : {"base-shirt", "base-pants", "hat"}) combined.Add(*figure.FindSkin(part));
  figure.SetSkin(combined);
  EXPECT_EQ(In(figure, "top"), "own-shirt");
  EXPECT_EQ(In(figure, "shorts"), "own-shorts");
  EXPECT_EQ(In(figure, "hat"), "hat");
  combined.Add(*figure.FindSkin("vest"));  // it has no sleeves: those of the shirt go
  figure.SetSkin(combined);
  EXPECT_EQ(In(figure, "top"), "vest");
  EXPECT_EQ(In(figure, "near-sleeve"), "");
  // An unknown skin is refused as a whole and changes nothing, so the hat from before is still on.
  EXPECT_FALSE(figure.SetSkin("moon suit"));
  EXPECT_EQ(In(figure, "hat"), "hat");
  EXPECT_TRUE(figure.SetSkin("own+sun-hat+boots"));
  EXPECT_EQ(In(figure, "top") + In(figure, "hat") + In(figure, "near-boot"), "own-shirtsun-hatboots");
  EXPECT_FALSE(figure.SetSkin("own+moon suit"));
}

TEST_F(FiguresTest, ClothesStayOnTheirTracks) {
  Figure figure("pexo");
  figure.Play(6, "idle", kLoop);  // covers poses, not clothes
  figure.Play(2, "shirt_on", kLoop);
  figure.Play(4, "boots_off", kLoop);
  Run(figure, 2);
  EXPECT_EQ(In(figure, "top"), "shirt");
  EXPECT_EQ(In(figure, "near-boot"), "");
  // Takes the place of boots_off on the same track, and shows without a step, since clothes do not
  // blend.
  figure.Play(4, "boots_hint", kLoop);
  EXPECT_EQ(In(figure, "near-boot"), "boots-hint");
  figure.Play(4, "blue-boots_on", kLoop);
  EXPECT_EQ(In(figure, "near-boot"), "blue-boots");
  // No time to fade, so the shirt goes at once and the figure's own comes back.
  figure.Empty(2, 0);
  EXPECT_EQ(In(figure, "top"), "own-shirt");
  EXPECT_EQ(LoadPicture("garments/blue-boots"), GarmentPicture("blue-boots"));  // as it lies on a shelf
}

TEST_F(FiguresTest, TheyCanBeShownInOnePicture) {
  const PictureRef pexo = LoadPicture("figures/pexo");
  EXPECT_FLOAT_EQ(pexo->Size().y, 200);
  EXPECT_LT(pexo->Size().x, 200);
  EXPECT_FALSE(pexo->Draw(1).rgba.empty());
}

TEST_F(FiguresTest, SlotsTakeThingsAndKeepWhatTheyHaveWhenSomethingIsMissing) {
  Figure figure("pexo");
  EXPECT_TRUE(figure.SetPart("hat", "sun-hat"));
  EXPECT_FALSE(figure.SetPart("hat", "saucepan"));
  EXPECT_FALSE(figure.SetPart("third leg", "boots"));
  EXPECT_EQ(In(figure, "hat"), "sun-hat");

  const auto before = figure.Layers().size();
  const auto apple = PictureFromPixels("apple", {1, 1, {255, 0, 0, 255}}, 200);
  EXPECT_TRUE(figure.SetPart("bone3", apple));
  // The slot was empty before, so the apple adds exactly one layer and the fading below touches
  // that layer alone.
  EXPECT_EQ(figure.Layers().size(), before + 1);
  figure.SetSlotAlpha("bone3", 0.3f);
  for (const auto& layer : figure.Layers()) EXPECT_FLOAT_EQ(layer.tint.a, layer.picture == apple ? 0.3f : 1);
  figure.ClearSlot("bone3");
  EXPECT_EQ(figure.Layers().size(), before);
  figure.ClearSlot("hat");
  EXPECT_EQ(In(figure, "hat"), "");
  figure.SetSkin("hat");
  // Gives the slots back to the skin. The hat was cleared by hand above, and it is seen again
  // after this.
  figure.ResetSlots();
  EXPECT_EQ(In(figure, "hat"), "hat");
}

TEST_F(FiguresTest, AStretchedHandHoldsThingsBeyondTheArm) {
  Figure figure("pexo");
  figure.Play(0, "reach", kLoop);
  Run(figure, 1);
  const float hand = figure.DrawnArea().max.x;
  EXPECT_TRUE(figure.SetPart("raised-item", "pictures/wand"));
  EXPECT_GT(figure.DrawnArea().max.x, hand + 0.3f);
}

TEST_F(FiguresTest, BonesCanBeMovedAndMirrored) {
  Figure figure("pexo");
  const Vec2 eye = *figure.BonePoint("pupil-left");
  figure.SetBonePosition("pupil-left", {40, 0});  // towards something far away: it stays in the eye
  const float moved = figure.BonePoint("pupil-left")->x - eye.x;
  // Asked to go 40 units away, the pupil moves by less than 0.1: visible, but kept within the eye.
  EXPECT_GT(moved, 0.02f);
  EXPECT_LT(moved, 0.1f);
  figure.ResetBone("pupil-left");
  EXPECT_EQ(*figure.BonePoint("pupil-left"), eye);
  figure.scale = {-2, 2};
  EXPECT_NEAR(figure.BonePoint("pupil-left")->x, eye.x * -2, 1e-4f);
  EXPECT_FALSE(figure.BonePoint("wing"));
  // The scale of 2 still holds, so 4 here is a distance of 2 in the figure's own size.
  EXPECT_GT(figure.SlotPoint("hat")->y, figure.SlotPoint("near-boot")->y + 4);
}

TEST_F(FiguresTest, APictureHopsLikeAFigure) {
  LogListener quiet([](LogLevel, const std::string&) {});  // the picture is missing: its card will do
  Figure bee("things/honeybee");
  Listen(bee);
  const Box still = bee.DrawnArea();
  EXPECT_NEAR(still.min.y, 0, 0.01f);
  bee.Play(0, "jump");
  Run(bee, 0.4f);
  EXPECT_GT(bee.DrawnArea().min.y, still.Size().y / 2);
  Run(bee, 0.5f);
  EXPECT_EQ(Told(), Lines({"start jump", "jump", "end jump"}));
  EXPECT_NEAR(bee.DrawnArea().min.y, 0, 0.01f);
  bee.Play(1, "boots_on", kLoop);
  // A single picture has no slots to dress, so a garment's move must leave its one layer as it is.
  EXPECT_EQ(bee.Layers().size(), 1u);
}

TEST_F(FiguresTest, AnActorPlaysWhereItsObjectStands) {
  World world;
  // Nothing is drawn, so the test needs no window.
  world.draws = false;
  SceneObject& object = MakeObject("hero");
  object.SetPosition(Vec2{3, -2});
  object.SetScale({-2, 2});
  Actor& actor = object.Add<Actor>();
  actor.drawing = FigureDrawing::Load("pexo");
  FigureSprite& sprite = object.Add<FigureSprite>();
  actor.Play(1, "idle", kLoop);
  world.Step();
  const Vec2 head = *actor.BoneInWorld("head"), hand = *actor.BoneInWorld("near-hand");
  // The actor's own bone point leaves the object's scale and place out, and BoneInWorld adds them:
  // twice the height, 2 units lower.
  EXPECT_NEAR(head.y, -2 + 2 * actor.BonePoint("head")->y, 1e-4f);
  EXPECT_GT(hand.x, head.x);  // it looks left
  EXPECT_NEAR(sprite.Bounds().min.y, -2, 0.1f);

  // Hiding the sprite does not stop the move. Only switching off the actor does, as the next lines
  // check.
  sprite.SetOn(false);
  const double played = actor.Playing(1)->played;
  world.Step();
  EXPECT_GT(actor.Playing(1)->played, played);
  actor.SetOn(false);
  const double stopped = actor.Playing(1)->played;
  world.Step();
  EXPECT_EQ(actor.Playing(1)->played, stopped);

  SceneObject& onCanvas = MakeObject("guest");
  onCanvas.Add<Rectangle>().SetSizeDelta({300, 400});
  Actor& guest = onCanvas.Add<Actor>();
  guest.drawing = actor.drawing;
  EXPECT_NEAR(guest.BoundsInWorld().Size().y, actor.DrawnArea().Size().y * 100, 10);  // in the canvas's own units
}

}  // namespace
}  // namespace engine
