/*
 * Loads the pictures for cards through IconAtAddress and keeps them in two maps, one for games and
 * one for episodes. Both public loaders build a key and an address and pass them to LoadIcon,
 * which answers from the map when it can. Otherwise a set of keys being loaded lets a second
 * caller wait for the first instead of drawing the same picture again. Emptying a map makes the
 * next request load anew.
 */
#include "catalogue/item_icon_loader.h"

#include "engine/base/log.h"

namespace catalogue {

using namespace engine;

static const Registered<ItemIconLoader> kItemIconLoader("catalogue/ItemIconLoader");

constexpr int kMostIconAttempts = 4;

void ItemIconLoader::Fields(FieldList& f) {
  f("DefaultGamesIcon", DefaultGamesIcon)("DefaultEpisodeIcon", DefaultEpisodeIcon);
}

void ItemIconLoader::OnStart() {
  *Instance = this;
  Survive(Object());
}

Task<PictureRef> ItemIconLoader::LoadGameIconAsync(std::string episode, int gameIndex, CancelToken token) {
  const std::string number = std::to_string(gameIndex);
  return LoadIcon(&ItemIconLoader::_loadedGameIcons, "game-icon-" + episode + "-" + number,
                  "Assets/Textures/interface24/icons/games-icons/" + episode + "/" + number + ".png", token);
}

Task<PictureRef> ItemIconLoader::LoadEpisodeIconAsync(std::string episode, CancelToken token) {
  return LoadIcon(&ItemIconLoader::_loadedEpisodeIcons, "episode-icon-" + episode,
                  "Assets/Textures/interface24/icons/episode-icons/" + episode + ".png", token);
}

// A pointer to member chooses the map, so one coroutine serves both kinds. Key and address are
// taken by value because they must outlive the caller's arguments across each co_await.
Task<PictureRef> ItemIconLoader::LoadIcon(Icons ItemIconLoader::* icons, std::string key, std::string address,
                                          CancelToken token) {
  const auto find = [&]() -> PictureRef {
    const auto found = (this->*icons).find(key);
    return found == (this->*icons).end() || token.IsCancelled() ? nullptr : found->second;
  };
  if (token.IsCancelled()) co_return nullptr;
  if (const PictureRef icon = find()) co_return icon;

  for (int attempt = 1; attempt <= kMostIconAttempts; ++attempt) {
    if (token.IsCancelled()) co_return nullptr;
    if (_loadingSprites.contains(key)) {
      // The loading caller erases its key and inserts it for the next attempt without a co_await
      // in between, so a waiter goes on after its last attempt, not between two.
      co_await Until([this, key] { return !_loadingSprites.contains(key); });
      co_return find();
    }
    _loadingSprites.insert(key);
    co_await NextFrame();  // a screen full of cards does not hold up one frame
    PictureRef icon;
    // An exception must not leave this coroutine, or the key would stay in the set and waiters
    // would never go on.
    try {
      icon = IconAtAddress(address);
    } catch (const std::exception& error) {
      LogError(std::string("[ItemIconLoader] Exception occurred while loading sprite: ") + error.what());
    }
    // Stored even if the token was cancelled meanwhile: this caller then gets none from find(),
    // but the next one finds the picture ready.
    if (icon) (this->*icons)[key] = icon;
    _loadingSprites.erase(key);
    if (icon) co_return find();
    LogWarning("[ItemIconLoader] Failed to load sprite at " + address + ", retrying... Attempt " +
               std::to_string(attempt));
  }
  LogError("[ItemIconLoader] Failed to load sprite at " + address + " after " + std::to_string(kMostIconAttempts) +
           " attempts");
  co_return nullptr;
}

void ItemIconLoader::UnloadGamesIcons() {
  Log("UNLOADING GAME ICONS");
  _loadedGameIcons.clear();
}

void ItemIconLoader::UnloadEpisodeIcons() {
  Log("UNLOADING EPISODE ICONS");
  _loadedEpisodeIcons.clear();
}

void ItemIconLoader::UnloadAllMenuIcons() {
  Log("[ItemIconLoader]: Unloading all menu icons");
  UnloadGamesIcons();
  UnloadEpisodeIcons();
}

}  // namespace catalogue
