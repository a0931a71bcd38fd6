// Steps that most games take: lines said one after the other, things that come and go one by one, clips in turn.
#pragma once

#include <functional>
#include <vector>

#include "engine/audio.h"
#include "engine/tasks.h"
#include "engine/tweens.h"

namespace minigame {
using namespace engine;

// The intro, then the task, while the child may be playing already:
//
//   co_await SayInTurn({intro, task});
//
// Each line waits for the one before, and the step goes on when the last one has BEGUN. As soon as somebody else
// speaks, because the child was faster than the intro, the rest stays unsaid. `stillCounts` can silence it too.
Task<> SayInTurn(std::vector<ClipPtr> lines, std::function<bool()> stillCounts = {});

// Things fly in, or out, or swell, one by one. It ends when the last one has arrived:
//
//   co_await OneByOne(items, 0.2f, [=](Ref<SceneObject> item) {
//     PlaySoundEffect(appear);
//     return MoveBy(item, {0, -height}, 0.5f).Ease(Ease::OutBack);
//   });
Task<> OneByOne(std::vector<Ref<SceneObject>> things, float secondsApart, std::function<Tween(Ref<SceneObject>)> move);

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
