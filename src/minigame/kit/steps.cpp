#include "minigame/kit/steps.h"

#include "minigame/game_audio_manager.h"

namespace minigame {

Task<> SayInTurn(std::vector<ClipPtr> lines, std::function<bool()> stillCounts) {
  for (std::size_t i = 0; i + 1 < lines.size(); ++i) {
    const Task<int> line = PlayVoiceOver(lines[i]);
    const int mine = *s_lastPlayingVoiceId;
    co_await line;
    if (*s_lastPlayingVoiceId != mine || (stillCounts && !stillCounts())) co_return;
  }
  if (!lines.empty()) PlayVoiceOver(lines.back());
}

Task<> OneByOne(std::vector<Ref<SceneObject>> things, float secondsApart, std::function<Tween(Ref<SceneObject>)> move) {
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
  said_ = PlayVoiceOver(lines[static_cast<std::size_t>(RandomInt(0, static_cast<int>(lines.size()) - 1))]);
}

}  // namespace minigame
