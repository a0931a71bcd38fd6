#include "delivery/bundle_cache_checker.h"

#include <algorithm>

#include "delivery/checksum_list.h"
#include "delivery/zelk_cdn_settings.h"
#include "engine/base/log.h"
#include "engine/machine/files.h"
#include "engine/scene/web.h"

namespace delivery {

using namespace engine;

namespace {

template <class Episodes>
auto* FindEpisode(Episodes& episodes, const std::string& id) {
  const auto found = std::ranges::find(episodes, id, [](const auto& episode) { return episode.first; });
  return found == episodes.end() ? nullptr : &*found;
}

}  // namespace

void BundleCacheChecker::Init(std::string localCheckSumPath, std::string serverCheckSumPath) {
  if (std::exchange(hasBegun_, true)) return;
  localCheckSumPath_ = std::move(localCheckSumPath);
  serverCheckSumPath_ = std::move(serverCheckSumPath);
  Log("[EpisodeBundleCaching]: CHECKSUM LOCAL PATH " + localCheckSumPath_);
  Log("[EpisodeBundleCaching]: CHECKSUM SERVER PATH " + serverCheckSumPath_);
  DownloadCheckSumJsonAsync();
}

Task<> BundleCacheChecker::DownloadCheckSumJsonAsync() {
  Log("[EpisodeBundleCaching]: DOWNLOADING CHECKSUM FROM CDN: " + serverCheckSumPath_);
  WebRequest request(
      {.url = serverCheckSumPath_, .mostBytes = kMostJson, .mayReadLocalFiles = IsOnThisMachine(serverCheckSumPath_)});
  while (!request.IsDone()) {
    co_await NextFrame();
    if (!IsServerReachable(serverCheckSumPath_)) co_return Log("CHECK SUM DOWNLOAD ERROR: NO INTERNET");
  }
  if (request.Result() == WebResult::Success) OnCheckSumDownloaded(request.Text());
  else Log("CHECK SUM DOWNLOAD ERROR: " + request.Error());
}

void BundleCacheChecker::OnCheckSumDownloaded(const std::string& text) try {
  if (text.empty()) return Log("SERVER CHECK SOME LENGTH IS 0");
  const CheckSums now = ReadCheckSums(text, serverCheckSumPath_);
  if (now.empty()) return Log("CHECK SUM: THE SERVER LISTS NO EPISODE");
  const auto before = ReviewLocalCheckSumFile();
  if (before) {
    Log("CHECK SUM: COMPARING FILES");
    CompareCheckSumFiles(*before, now);
  }
  // Only now: when the app ends before this, the next run compares again.
  if (WriteData(localCheckSumPath_, before ? WithUnlisted(*before, now, text) : text))
    Log("CHECK SUM UPDATED FROM SERVER");
} catch (const JsonError& error) {
  Log(std::string("CHECK SUM: SERVER CHECKSUM FAILED, ERROR: ") + error.what());
}

BundleCacheChecker::CheckSums BundleCacheChecker::ReadCheckSums(const std::string& text, const std::string& name) {
  CheckSums episodes;
  const Json json = Json::Parse(text, name);
  for (const Json& episode : json.Items()) {
    const std::string& id = episode["id"].Text();
    if (FindEpisode(episodes, id)) throw JsonError(name + ": the episode \"" + id + "\" is listed twice");
    episodes.emplace_back(id, episode);
  }
  return episodes;
}

// An episode that is missing from the list once would be new in the next one, and its bundles would go.
std::string BundleCacheChecker::WithUnlisted(const CheckSums& before, const CheckSums& now, const std::string& text) {
  Json all = Json::Parse(text);
  bool isSame = true;
  for (const auto& [id, episode] : before)
    if (!FindEpisode(now, id)) all.Add(episode), isSame = false;
  return isSame ? text : all.Write();
}

std::optional<BundleCacheChecker::CheckSums> BundleCacheChecker::ReviewLocalCheckSumFile() const try {
  const auto text = ReadData(localCheckSumPath_);
  Log(text ? "[EpisodeBundleCaching]: LOCAL CHECK SUM LOADED"
           : "[EpisodeBundleCaching]: LOCAL CHECK SUM DOESN'T EXISTS");
  if (!text) return std::nullopt;
  return ReadCheckSums(*text, localCheckSumPath_);
} catch (const JsonError& error) {
  Log(std::string("[EpisodeBundleCaching]: LOCAL CHECK SUM FILE FORMAT IS INVALID, ERROR: ") + error.what());
  return std::nullopt;
}

// An episode that is new in the list may have come under the same names before it was listed: all of it goes.
void BundleCacheChecker::CompareCheckSumFiles(const CheckSums& before, const CheckSums& now) {
  for (const auto& [id, episode] : now) {
    OnEpisodeListed(id);
    const auto* old = FindEpisode(before, id);
    for (const std::string& list : Lists()) {
      if (!episode.Has(list)) continue;
      const ChecksumList newList = ChecksumList::Read(episode[list]);
      const auto outdated = old ? ChecksumList::Read(old->second[list]).OutdatedBy(newList) : newList.Names();
      for (const std::string& name : outdated) TryToClear(list, id, name);
    }
  }
}

void BundleCacheChecker::TryToClear(const std::string& list, const std::string& episode, const std::string& name) try {
  ClearBundle(list, episode, name);
} catch (const std::exception& error) {
  LogWarning("[EpisodeBundleCacheChecker] Error deleting a bundle of " + episode + " (" + list + "), " + name + ": " +
             error.what());
}

}  // namespace delivery
