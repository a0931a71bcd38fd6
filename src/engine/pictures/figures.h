// Figures (skeletal animation): heroes with limbs, and small animals and things that hop, all moved by the same names.
//
//   Figure pexo("pexo");
//   pexo.Play(0, "idle", kLoop);
//   pexo.Play(2, "boots_on", kLoop);                 // a higher track lies over the lower ones
//   pexo.Play(0, "wave")->onEnd.Add(this, &Game::Waved);
//   pexo.Queue(0, "idle", kLoop);                    // when the wave has ended
//   pexo.Step(seconds);
//   for (const FigureLayer& layer : pexo.Layers()) ...
//
// Names of heroes, garments and moves stand in content/figures/. In scenes: figure_actor.h. A garment on a shelf is the
// picture "garments/boots"; with a colour before it ("blue-boots") any of them gets another one.
//
// Rules of the tracks:
// - A track keeps the last pose of a move that has ended. Clothes (`boots_on`) move no limbs and cover no pose.
// - A move that is replaced doesn't tell its end. Who waits for its length waits for the clock, not for the figure.
// - What a callback starts begins in the next step. Callbacks may change the figure in any way.
// - An unknown name plays as a cheer, or as quiet standing when it loops.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/pictures/figure_drawing.h"
#include "engine/pictures/garments.h"
#include "engine/scene/scene.h"

namespace engine {

constexpr bool kLoop = true;

// One move on a track. All can be changed while it plays.
struct FigurePlay {
  std::string name;
  bool loops = false;
  float seconds = 0;        // the length of one pass
  float mixSeconds = 0.3f;  // how long it blends with what was there
  float delaySeconds = 0;   // only for queued ones, see Figure::Queue
  float timeScale = 1;      // 0 holds it where it is
  double played = 0;        // over all passes

  Event<const FigurePlay&> onStart, onEnd;  // the end comes at every loop end
  Event<const FigurePlay&, const FigureEvent&> onEvent;

 private:
  friend class Figure;
  const FigureMove* move = nullptr;  // none: only clothes change
  GarmentMove garment;
  bool begun = false;
  bool ended = false;
};
using FigurePlayRef = std::shared_ptr<FigurePlay>;

// An event of a game's own in a move: {"move": "run", "at": 0, "name": "run"}.
struct FigureMoment {
  std::string move;
  float at = 0;  // seconds
  std::string name, text;
  void Fields(FieldList& f) { f("move", move)("at", at)("name", name)("text", text); }
};

struct FigureLayer {
  PictureRef picture;
  Affine place;  // of the picture's units around its origin, in the figure's space
  Colour tint;
};

// Points and places are in the figure's space: world units, y up, the origin on the ground between the feet.
class Figure {
 public:
  Figure() = default;  // shows nothing until it gets a drawing
  explicit Figure(const std::string& name) : drawing(FigureDrawing::Load(name)) {}  // "pexo", "things/honeybee"

  FigureDrawingRef drawing;

  // ---- moves
  FigurePlayRef Play(int track, const std::string& name, bool loops = false);
  // Behind the last one of the track: at the end of its pass, or so many seconds after it began. On an empty track it
  // begins after the delay.
  FigurePlayRef Queue(int track, const std::string& name, bool loops = false, float delaySeconds = 0);
  void Empty(int track, float mixSeconds = 0.3f);  // fades to what the lower tracks do
  void Clear(int track);
  void ClearAll();                                // back to standing
  FigurePlayRef Playing(int track) const;         // none on an empty track
  static float Seconds(const std::string& name);  // one pass, known without a screen

  // What he goes on with when all else has ended, on the highest track that moves his body.
  struct Rest {
    int track = 0;
    std::string move = "idle";
  };
  Rest Resting() const;
  bool IsResting() const;                        // he does that now
  FigurePlayRef React(const std::string& name);  // one move there, then he goes on as before

  void Step(float seconds);
  void SeedBlinks(unsigned seed);  // two figures with the same seed blink together

  Event<const FigurePlay&> onStart, onEnd;
  Event<const FigurePlay&, const FigureEvent&> onEvent;

  std::vector<FigureMoment> moments;

  float timeScale = 1;
  float alpha = 1;
  Vec2 scale{1, 1};  // a negative x looks the other way

  // ---- clothes and things
  std::string wears = "own";  // the skin that it shows while it was given no other
  const FigureSkin* FindSkin(const std::string& name) const { return Drawing().FindSkin(name); }
  void SetSkin(const FigureSkin& skin) { skin_ = skin; }
  bool SetSkin(const std::string& name);                           // false and unchanged when it is missing
  bool SetPart(const std::string& slot, const std::string& part);  // false and unchanged when one of them is missing
  bool SetPart(const std::string& slot, PictureRef thing, float size = 1);  // any picture, in a hand
  void ClearSlot(const std::string& slot);
  void SetSlotAlpha(const std::string& slot, float alpha);
  void ResetSlots();                                             // all show what the skin says
  std::optional<Vec2> SlotPoint(const std::string& slot) const;  // the middle of what hangs there

  // ---- bones
  std::optional<Vec2> BonePoint(const std::string& bone) const;
  // From the bone that it hangs on; pupils stay in their eyes.
  void SetBonePosition(const std::string& bone, Vec2 position);
  void ResetBone(const std::string& bone);

  // ---- drawing
  // Back to front. To be drawn in full and then faded together by `alpha`, or they shine through one another.
  std::vector<FigureLayer> Layers() const;
  Box DrawnArea() const;  // of all that is drawn now

 private:
  struct Shown {  // what a track adds to the ones below
    FigurePose pose;
    float weight = 0;
  };
  struct Track {
    FigurePlayRef play;
    std::deque<FigurePlayRef> queue;
    double clock = 0;  // since `play` began, or since the track is empty
    Shown before;      // what `play` blends with
    Shown cleared;     // what was seen before Clear: the next move of the same frame goes on from there
    float mixed = 0;   // seconds of blending that are over
    float fadeSeconds = 0;
    bool unmixed = false;  // begun before anybody saw the figure
  };
  struct Slot {
    std::optional<FigurePart> part;  // set by the game
    float alpha = 1;
  };

  const FigureDrawing& Drawing() const;
  FigurePlayRef Make(const std::string& name, bool loops) const;
  void Begin(Track& track, FigurePlayRef play);
  void StepTrack(int number, double seconds);
  bool TellMoments(int number, const FigurePlayRef& play, double from);
  Shown ShownBy(const Track& track) const;
  FigurePose Pose() const;
  const FigurePlay* TopPlay() const;  // the one whose face and direction show
  FigureFace Face() const;
  std::vector<Affine> BonePlaces() const;
  const FigurePart* PartIn(int slot, const FigureFace& face, const FigureSkin* skin) const;
  void Blink(float seconds);

  std::map<int, Track> tracks_;
  std::optional<FigureSkin> skin_;
  std::map<int, Slot> slots_;  // those that a game has changed
  std::map<int, Vec2> movedBones_;
  bool seen_ = false;
  unsigned random_ = 1;
  float untilBlink_ = 3;
};

// The whole figure as it stands, as large as a thing: also by the path "figures/pexo".
PictureRef FigurePicture(const std::string& name);

}  // namespace engine
