// The spoken lines and the sound effects of the games. There is one spoken line at a time, and any number of effects.
//
//   co_await PlayVoiceOver(intro);                    // goes on when the line has been said
//   PlaySoundEffect(sounds->RightSoundEffect);
//   saw = PlaySoundEffect(sawing, true);  ...  StopSoundEffect(saw);
//
// A game names the clips of the built-in language. When the child has chosen another one, the line of the same name from
// that language's voice pack is heard instead.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/audio.h"
#include "engine/scene/tasks.h"
#include "engine/scene/world.h"

namespace minigame {
using namespace engine;

inline namespace GameAudioManager {

// Silences the line before. Ends after the line's length, also when it was silenced; cancelling ends only the waiting.
Task<int> PlayVoiceOver(ClipPtr defaultClip, CancelToken ct = {});
void StopVoiceOver(int voiceId);
void StopAllVoiceOver();

int PlaySoundEffect(ClipPtr clip, bool loop = false, float volume = 1, Ref<SceneObject> transformSource = nullptr);
// The same, and waits for one pass of the clip.
Task<int> PlaySoundEffectAsync(ClipPtr clip, bool loop = false, float volume = 1,
                               Ref<SceneObject> transformSource = nullptr, CancelToken cancellationToken = {});
void StopSoundEffect(int id);  // an old or unknown one does nothing
void StopAllSounds();          // all effects; the spoken line goes on

inline PerRun<std::vector<int>> s_allPlayingSoundIds;
inline PerRun<int> s_lastPlayingVoiceId{-1};  // -1: nothing was said yet
inline PerRun<Event<ClipPtr>> OnVoiceOver;    // each line as it begins

}  // namespace GameAudioManager

namespace LocalizedVoiceManager {

// The line of this name in the chosen language; none in the built-in one, inside stories, and when there is no such line.
ClipPtr GetLocalizedVoice(const std::string& voiceID);
ClipPtr GetLocalizedVoiceFromBundle(const std::string& voiceID);
ClipPtr InLanguage(const ClipPtr& line);  // as the child hears it: that line, or else this one

}  // namespace LocalizedVoiceManager
}  // namespace minigame
