#include "minigame/kit/steps.h"

#include "minigame/game_audio_manager.h"
#include "minigame/kit/any_of.h"

namespace minigame {
namespace {

void Sound(const ClipPtr& clip) {
  if (clip) PlaySoundEffect(clip);
}

}  // namespace

Task<> SayInTurn(std::vector<ClipPtr> lines, std::function<bool()> stillCounts) {
  for (std::size_t i = 0; i + 1 < lines.size(); ++i) {
    const Task<int> line = PlayVoiceOver(lines[i]);
    const int mine = *s_lastPlayingVoiceId;
    co_await line;
    if (*s_lastPlayingVoiceId != mine || !stillCounts()) co_return;
  }
  if (!lines.empty()) PlayVoiceOver(lines.back());
}

Task<> Appear(Things things, ClipPtr sound, Pace pace) {
  return OneByOne(std::move(things), pace.apart, [=](Ref<SceneObject> thing) {
    const Vec2 size = thing->Scale();
    thing->SetActive(true);
    thing->SetScale(0);
    Sound(sound);
    return ScaleTo(thing, size, pace.seconds).Ease(Ease::OutBack);
  });
}

Task<> Vanish(Things things, ClipPtr sound, Pace pace) {
  return OneByOne(std::move(things), pace.apart, [=](Ref<SceneObject> thing) {
    Sound(sound);
    return ScaleTo(thing, 0, pace.seconds).Ease(Ease::InBack).Then([=, size = thing->Scale()] {
      thing->SetActive(false);
      thing->SetScale(size);
    });
  });
}

Task<> FlyIn(Things things, Vec2 from, ClipPtr sound, Pace pace) {
  return OneByOne(std::move(things), pace.apart, [=](Ref<SceneObject> thing) {
    const Vec2 home = thing->Position().XY();
    thing->SetActive(true);
    thing->SetPosition(home + from);
    Sound(sound);
    return MoveTo(thing, home, pace.seconds).Ease(Ease::OutBack);
  });
}

Task<> FlyOut(Things things, Vec2 to, ClipPtr sound, Pace pace) {
  return OneByOne(std::move(things), pace.apart, [=](Ref<SceneObject> thing) {
    Sound(sound);
    const Vec2 home = thing->Position().XY();
    return MoveTo(thing, home + to, pace.seconds).Ease(Ease::InBack).Then([=] {
      thing->SetActive(false);
      thing->SetPosition(home);
    });
  });
}

Task<> OneByOne(Things things, float secondsApart, std::function<Tween(Ref<SceneObject>)> move) {
  std::vector<Tween> moves;
  for (std::size_t i = 0; i < things.size(); ++i) {
    if (i > 0) co_await Seconds(secondsApart);
    if (things[i]) moves.push_back(move(things[i]));
  }
  co_await Together(moves);
}

Task<> Together(std::vector<Tween> moves) {
  for (const Tween& one : moves) co_await one;
}

void LinesNowAndThen::Say() {
  if (lines.empty() || !said_.IsOver()) return;
  said_ = PlayVoiceOver(AnyOf(lines));
}

}  // namespace minigame
