#include "delivery/episode_bundle_cache_checker.h"

#include <algorithm>
#include <stdexcept>

#include "catalogue/app_data_handler.h"
#include "delivery/bundle_delete_service.h"
#include "delivery/episode_bundle_delete_service.h"
#include "delivery/path_provider.h"
#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "engine/scene/web.h"
#include "toolkit/utils/extensions.h"

namespace delivery {

using namespace engine;
using namespace BundleCacheCheker;
using toolkit::ReadNumber;

static const Registered<EpisodeBundleCacheChecker> kChecker("delivery/EpisodeBundleCacheChecker");

using CheckSums = std::vector<EpisodeBundleHashData>;

// ---- reading a list

namespace {

const EpisodeBundleHashData* FindEpisode(const CheckSums& episodes, const std::string& id) {
  const auto found = std::ranges::find(episodes, id, &EpisodeBundleHashData::id);
  return found == episodes.end() ? nullptr : &*found;
}

// All of it, before anything is done: what can't be read changes nothing.
CheckSums ReadCheckSums(const std::string& text, const std::string& name) {
  CheckSums episodes;
  const Json json = Json::Parse(text, name);
  for (const Json& one : json.Items()) {
    EpisodeBundleHashData episode;
    episode.id = one["id"].Text();
    if (FindEpisode(episodes, episode.id)) throw JsonError("the episode \"" + episode.id + "\" is listed twice");
    episode.scenes = ReadHashes(one["scenes"]);
    episode.videos = ReadHashes(one["videos"]);
    if (const Json* voices = one.Find("game_audios")) episode.game_audios = ReadHashes(*voices);
    episodes.push_back(std::move(episode));
  }
  return episodes;
}

// An episode that is missing from the list once would be new in the next one, and its bundles would go.
std::string WithUnlisted(const std::string& before, const CheckSums& now, const std::string& text) {
  Json all = Json::Parse(text);
  bool isSame = true;
  const Json known = Json::Parse(before);
  for (const Json& episode : known.Items())
    if (!FindEpisode(now, episode["id"].Text())) all.Add(episode), isSame = false;
  return isSame ? text : all.Write();
}

// ---- what its entries stand for

std::string WithoutStart(const std::string& name, const std::string& start) {
  if (!name.starts_with(start)) throw std::invalid_argument("it does not begin with " + start);
  return name.substr(start.size());
}

// "ants_2"
void ClearGameBundle(const std::string& episode, const std::string& name) {
  EpisodeBundleDeleteService::ClearGameBundleCache(episode, ReadNumber(WithoutStart(name, episode + "_")));
}

// "ants_3", "ants_3_720p", "game-ants_3_720p"
void ClearVideoBundle(const std::string& episode, const std::string& name) {
  const bool isGameVideo = name.starts_with("game-" + episode + "_");
  const std::string rest = WithoutStart(name, (isGameVideo ? "game-" : "") + episode + "_");
  const auto resolution = std::min(rest.find('_'), rest.size());
  const std::string number = std::to_string(ReadNumber(rest.substr(0, resolution)));
  EpisodeBundleDeleteService::ClearEpisodeVideoBundleCache(
      episode, (isGameVideo ? "game-video-" : "video-part-") + number, rest.substr(resolution));
}

// "ants_game2_german"
void ClearGameAudioBundle(const std::string& episode, const std::string& name) {
  const std::string rest = WithoutStart(name, episode + "_game");
  const auto language = rest.find('_');
  if (language == std::string::npos || rest.find('_', language + 1) != std::string::npos)
    throw std::invalid_argument("[EpisodeBundleCacheChecker] Input string format is incorrect.");
  EpisodeBundleDeleteService::ClearGameAudioBundleCache(episode, ReadNumber(rest.substr(0, language)),
                                                        rest.substr(language + 1));
}

// A name that says nothing stops only itself.
void ClearEach(void (*clear)(const std::string&, const std::string&), const std::string& episode,
               const std::vector<std::string>& names) {
  for (const std::string& name : names) try {
      clear(episode, name);
    } catch (const std::exception& error) {
      LogWarning("[EpisodeBundleCacheChecker] Error deleting bundle of " + episode + ", " + name + ": " + error.what());
    }
}

void CheckGameBundlesChanges(const std::string& episode, const BundleHashes& before, const BundleHashes& now) {
  ClearEach(ClearGameBundle, episode, ChangedSince(before, now));
}
void CheckVideoBundlesChanges(const std::string& episode, const BundleHashes& before, const BundleHashes& now) {
  ClearEach(ClearVideoBundle, episode, ChangedSince(before, now));
}
void CheckGameAudioBundlesChanges(const std::string& episode, const BundleHashes& before, const BundleHashes& now) {
  ClearEach(ClearGameAudioBundle, episode, ChangedSince(before, now));
}
void DeleteGameBundlesWithoutComparing(const std::string& episode, const BundleHashes& list) {
  ClearEach(ClearGameBundle, episode, NamesIn(list));
}
void DeleteVideoBundlesWithoutComparing(const std::string& episode, const BundleHashes& list) {
  ClearEach(ClearVideoBundle, episode, NamesIn(list));
}
void DeleteGameAudioBundlesWithoutComparing(const std::string& episode, const BundleHashes& list) {
  ClearEach(ClearGameAudioBundle, episode, NamesIn(list));
}

// An earlier version of the app kept one bundle for each episode. These only take room now.
void DeleteOldFormatCacheOfEpisode(const std::string& episode) {
  BundleDeleteService::ClearBundleCache(episode + "-scene");
  BundleDeleteService::ClearVideoBundleCache(episode + "-video", episode + ".video");
}
void RemoveDownloadedBuiltInEpisode() {
  for (const std::string& episode : *catalogue::AppDataHandler::BuiltInEpisodes) DeleteOldFormatCacheOfEpisode(episode);
}

// An episode that is new in the list may have come under the same names before it was listed: all of it goes. A faulty one
// costs the others nothing: the new list is stored already, and nobody would compare them again.
void CompareCheckSumFiles(const CheckSums& before, const CheckSums& now) {
  Log("CHECK SUM: COMPARING FILES");
  for (const EpisodeBundleHashData& episode : now) try {
      DeleteOldFormatCacheOfEpisode(episode.id);
      if (const EpisodeBundleHashData* old = FindEpisode(before, episode.id)) {
        CheckGameBundlesChanges(episode.id, old->scenes, episode.scenes);
        CheckVideoBundlesChanges(episode.id, old->videos, episode.videos);
        if (old->game_audios && episode.game_audios)
          CheckGameAudioBundlesChanges(episode.id, *old->game_audios, *episode.game_audios);
      } else {
        DeleteGameBundlesWithoutComparing(episode.id, episode.scenes);
        DeleteVideoBundlesWithoutComparing(episode.id, episode.videos);
        if (episode.game_audios) DeleteGameAudioBundlesWithoutComparing(episode.id, *episode.game_audios);
      }
    } catch (const JsonError& error) {
      Log(std::string("CHECK SUM: SERVER CHECKSUM FAILED, ERROR: ") + error.what());
    }
}

}  // namespace

// ---- the check

void EpisodeBundleCacheChecker::Init(const ZelkCDNSettings& settings) {
  if (!serverCheckSumPath_.empty()) return;
  RemoveDownloadedBuiltInEpisode();
  SetupSettings(settings);
  DownloadCheckSumJsonAsync();
}

void EpisodeBundleCacheChecker::SetupSettings(const ZelkCDNSettings& settings) {
  localCheckSumPath_ = PathProvider::GetCheckSumLocalPath();
  serverCheckSumPath_ = settings.GetCheckSumCdnPath();
  Log("[EpisodeBundleCaching]: CHECKSUM LOCAL PATH " + localCheckSumPath_);
  Log("[EpisodeBundleCaching]: CHECKSUM SERVER PATH " + serverCheckSumPath_);
}

Task<> EpisodeBundleCacheChecker::DownloadCheckSumJsonAsync() {
  Log("[EpisodeBundleCaching]: DOWNLOADING CHECKSUM FROM CDN: " + serverCheckSumPath_);
  WebRequest request(
      {.url = serverCheckSumPath_, .mostBytes = kMostJson, .mayReadLocalFiles = IsOnThisMachine(serverCheckSumPath_)});
  co_await Until([&] { return request.IsDone() || !IsServerReachable(serverCheckSumPath_); });
  if (request.Result() == WebResult::Success) OnCheckSumDownloaded(request.Text());
  else Log("CHECK SUM DOWNLOAD ERROR: " + (request.IsDone() ? request.Error() : "NO INTERNET"));
}

void EpisodeBundleCacheChecker::OnCheckSumDownloaded(const std::string& text) try {
  const CheckSums now = ReadCheckSums(text, "the list");
  if (now.empty()) return Log("SERVER CHECK SOME LENGTH IS 0");
  if (ReadData(localCheckSumPath_) == text) return CompareCheckSumFiles(now, now);  // nothing to write
  const auto before = ReviewLocalCheckSumFile();
  if (WriteData(localCheckSumPath_, before ? WithUnlisted(*ReadData(localCheckSumPath_), now, text) : text))
    Log("CHECK SUM UPDATED FROM SERVER");
  if (before) CompareCheckSumFiles(*before, now);
} catch (const JsonError& error) {
  Log(std::string("CHECK SUM: SERVER CHECKSUM FAILED, ERROR: ") + error.what());
}

std::optional<CheckSums> EpisodeBundleCacheChecker::ReviewLocalCheckSumFile() const try {
  const auto text = ReadData(localCheckSumPath_);
  Log(text ? "[EpisodeBundleCaching]: LOCAL CHECK SUM LOADED"
           : "[EpisodeBundleCaching]: LOCAL CHECK SUM DOESN'T EXISTS");
  if (!text) return std::nullopt;
  return ReadCheckSums(*text, localCheckSumPath_);
} catch (const JsonError& error) {
  Log(std::string("[EpisodeBundleCaching]: LOCAL CHECK SUM FILE FORMAT IS INVALID, ERROR: ") + error.what());
  return std::nullopt;
}

}  // namespace delivery
