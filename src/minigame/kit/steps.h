// Steps that most games take: lines said one after the other, things that come and go one by one, clips in turn.
#pragma once

#include <functional>
#include <vector>

#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/scene/tweens.h"

namespace minigame {
using namespace engine;

// The intro, then the task, while the child may be playing already:
//
//   co_await SayInTurn({intro, task}, [this] { return !AllArePlaced(); });
//
// Each line waits for the one before, and the step goes on when the last one has BEGUN. The rest stays unsaid when it
// no longer counts, because the child was faster than the intro, and as soon as somebody else speaks.
Task<> SayInTurn(std::vector<ClipPtr> lines, std::function<bool()> stillCounts);

// Things come and go one by one, each with its sound or, with nullptr, silently. The step ends with the last one:
//
//   co_await Appear(items, sounds->AppearSoundEffect);            // they grow to their own size
//   co_await FlyIn(items, {0, 11}, sounds->AppearSoundEffect);    // from so far away, each to its own place
//
// What is not there is switched off. It keeps its place and its size, so that it can come again.
using Things = std::vector<Ref<SceneObject>>;
struct Pace {
  float apart = 0.2f;    // seconds from one to the next
  float seconds = 0.5f;  // that each takes
};
Task<> Appear(Things things, ClipPtr sound, Pace pace = {});
Task<> Vanish(Things things, ClipPtr sound, Pace pace = {});
Task<> FlyIn(Things things, Vec2 from, ClipPtr sound, Pace pace = {});
Task<> FlyOut(Things things, Vec2 to, ClipPtr sound, Pace pace = {});

// The same with any other move:
//
//   co_await OneByOne(flowers, 0.2f, [](Ref<SceneObject> flower) { return TurnBy(flower, 360, 1); });
Task<> OneByOne(Things things, float secondsApart, std::function<Tween(Ref<SceneObject>)> move);

// Ends when the last of these moves has ended.
Task<> Together(std::vector<Tween> moves);

// Another clip each time, and the first one after the last. In a scene it is a list:
//
//   PlayVoiceOver(compliments.Next());
struct ClipsInTurn {
  std::vector<ClipPtr> clips;
  std::size_t next = 0;
  ClipPtr Next() { return clips.empty() ? nullptr : clips[next++ % clips.size()]; }
};

// Any of the lines, as after a wrong try. However often a child tries, the last one is said to its end first.
//
//   tryAgain.Say();
class LinesNowAndThen {
 public:
  void Say();
  std::vector<ClipPtr> lines;

 private:
  Task<int> said_;
};

}  // namespace minigame

template <>
struct engine::FieldOf<minigame::ClipsInTurn> : PlainCopy {
  static void Read(minigame::ClipsInTurn& v, const Json& j, const ReadPlace& place) {
    FieldOf<std::vector<ClipPtr>>::Read(v.clips, j, place);
  }
};
template <>
struct engine::FieldOf<minigame::LinesNowAndThen> : PlainCopy {
  static void Read(minigame::LinesNowAndThen& v, const Json& j, const ReadPlace& place) {
    FieldOf<std::vector<ClipPtr>>::Read(v.lines, j, place);
  }
};
