/*
 * Starts clips through the world's sounds and keeps the ids by which they can be stopped later: a
 * single id for the spoken line, a list for the effects. A spoken line first passes through
 * LocalizedVoiceManager, which looks for a clip of the same name in the voice pack of the current
 * episode and game, and falls back to the given clip at each step that yields nothing. The effects
 * take no part in this and are played as given.
 */
#include "minigame/game_audio_manager.h"

#include "catalogue/game_audio_data.h"
#include "catalogue/game_scene_model.h"
#include "delivery/episode_bundle_download_service.h"
#include "engine/base/log.h"
#include "localization/localization_data.h"

namespace minigame {

namespace GameSceneModel = catalogue::GameSceneModel;
using delivery::EpisodeBundleDownloadService;

inline namespace GameAudioManager {

Task<int> PlayVoiceOver(ClipPtr defaultClip, CancelToken ct) {
  StopAllVoiceOver();
  // The line before has been silenced by now, even when there is nothing new to say. The id
  // returned is then the old one, or -1.
  if (!defaultClip) {
    LogError("[GameAudioManager] There is no clip for this line");
    co_return *s_lastPlayingVoiceId;
  }
  const ClipPtr clip = LocalizedVoiceManager::InLanguage(defaultClip);
  *s_lastPlayingVoiceId = WorldSounds().Play(clip);
  (*OnVoiceOver)(clip);
  // The wait is for the clip that is really heard, whose length may differ from that of the
  // built-in one.
  co_await Seconds(clip->Seconds(), ct);
  co_return *s_lastPlayingVoiceId;
}

void StopVoiceOver(int voiceId) { WorldSounds().Stop(voiceId); }

void StopAllVoiceOver() {
  if (*s_lastPlayingVoiceId != -1) StopVoiceOver(*s_lastPlayingVoiceId);
}

static Task<> Follow(int id, Ref<SceneObject> source) {
  // Ends by itself when the object is gone or the sound is over, so nobody has to stop it.
  for (; source && WorldSounds().IsPlaying(id); co_await NextFrame())
    WorldSounds().SetPlace(id, source->Position().XY());
}

int PlaySoundEffect(ClipPtr clip, bool loop, float volume, Ref<SceneObject> transformSource) {
  PlaySettings how{.volume = volume, .loop = loop};
  // The place is set before the sound starts, so that it is heard from there at once; Follow then
  // keeps it up to date.
  if (transformSource) how.place = SoundPlace{.at = transformSource->Position().XY()};
  const int id = WorldSounds().Play(std::move(clip), SoundKind::Sound, how);
  // Ended sounds are dropped whenever a new one starts, which keeps the list short without a
  // callback at their end. With {3, 4, 5} where 4 has ended, a new 6 leaves {3, 5, 6}.
  std::erase_if(*s_allPlayingSoundIds, [](int old) { return !WorldSounds().IsPlaying(old); });
  s_allPlayingSoundIds->push_back(id);
  if (transformSource) Follow(id, transformSource);
  return id;
}

Task<int> PlaySoundEffectAsync(ClipPtr clip, bool loop, float volume, Ref<SceneObject> transformSource,
                               CancelToken cancellationToken) {
  // The clip is copied here, not moved, because its length is needed for the wait. A looping sound
  // plays on after that, and the id returned is what stops it.
  const int id = PlaySoundEffect(clip, loop, volume, transformSource);
  if (clip) co_await Seconds(clip->Seconds(), cancellationToken);
  co_return id;
}

void StopSoundEffect(int id) { WorldSounds().Stop(id); }

void StopAllSounds() {
  for (const int id : *s_allPlayingSoundIds) StopSoundEffect(id);
}

}  // namespace GameAudioManager

ClipPtr LocalizedVoiceManager::GetLocalizedVoice(const std::string& voiceID) {
  if (localization::LocalizationData::IsDefaultLanguageSelected() || *GameSceneModel::s_isStoryGame) return nullptr;
  return GetLocalizedVoiceFromBundle(voiceID);
}

// Needs a line that is not null, since its name is the key for the search.
ClipPtr LocalizedVoiceManager::InLanguage(const ClipPtr& line) {
  const ClipPtr localized = GetLocalizedVoice(line->Name());
  return localized ? localized : line;
}

ClipPtr LocalizedVoiceManager::GetLocalizedVoiceFromBundle(const std::string& voiceID) {
  const std::string bundleName =
      catalogue::GameAudioData::GetBundleName(*GameSceneModel::s_currentEpisode, *GameSceneModel::s_currentGameIndex);
  // Only a pack that is loaded already is used; nothing is fetched here. A missing service, pack,
  // entry or unreadable file all end in null, and InLanguage then keeps the built-in line.
  const auto service = *EpisodeBundleDownloadService::Instance;
  const PackRef bundle = service ? service->GetLoadedBundle(bundleName) : nullptr;
  if (!bundle) {
    Log("[LocalizedVoiceManager] Audio bundle not found: " + bundleName);
    return nullptr;
  }
  Log("[LocalizedVoiceManager] Found audio bundle: " + bundleName);
  const std::string path = bundle->Find(voiceID, ".ogg");
  const auto file = path.empty() ? std::nullopt : bundle->Read(path);
  return file ? std::make_shared<Clip>(voiceID, *file) : nullptr;
}

}  // namespace minigame
