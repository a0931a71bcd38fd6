/*
 * Supplies the shared table of callbacks with its first answers.
 */
#include "toolkit/app_services.h"

#include "engine/world.h"

toolkit::AppServices& toolkit::AppServices::Now() {
  // Built on the first call, so static initialisers elsewhere can set entries in any order.
  static AppServices services{
      .goToScene = [](std::string scene, std::optional<engine::Colour>) { engine::World::Now().LoadScene(scene); },
      .downloadPack = [](std::string, PackCallbacks callbacks) { callbacks.failed(); },
      .currentAppStoreUrl = [] { return std::string(); },
      .translate = [](const std::string&) { return std::string(); }};
  return services;
}
