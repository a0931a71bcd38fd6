// The pictures on the menu's cards: each is loaded once, whoever asks for it and however often at a time.
//
//   const PictureRef icon = co_await (*ItemIconLoader::Instance)->LoadGameIconAsync("ants", 2, token);
//   if (icon) cover->picture = icon;
#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/pictures/pictures.h"
#include "engine/scene/world.h"

namespace catalogue {

class ItemIconLoader : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<ItemIconLoader>> Instance;  // one for the whole run

  void Fields(engine::FieldList& f) override;
  void OnStart() override;

  // None when there is no such icon, or when the token was cancelled meanwhile.
  engine::Task<engine::PictureRef> LoadGameIconAsync(std::string episode, int gameIndex,
                                                     engine::CancelToken token = {});
  engine::Task<engine::PictureRef> LoadEpisodeIconAsync(std::string episode, engine::CancelToken token = {});
  bool IsAllIconsLoaded() const { return _loadingSprites.empty(); }

  void UnloadGamesIcons();
  void UnloadEpisodeIcons();
  void UnloadAllMenuIcons();

  engine::PictureRef DefaultGamesIcon, DefaultEpisodeIcon;  // what cards show until theirs is there

 private:
  using Icons = std::map<std::string, engine::PictureRef>;
  engine::Task<engine::PictureRef> LoadIcon(Icons ItemIconLoader::* icons, std::string key, std::string address,
                                            engine::CancelToken token);

  Icons _loadedGameIcons, _loadedEpisodeIcons;
  std::set<std::string> _loadingSprites;
};

// The icon that the app ships under an address such as "Assets/Textures/interface24/icons/games-icons/ants/2.png".
engine::PictureRef IconAtAddress(const std::string& address);

}  // namespace catalogue
