// Stands in the main menu's scene: from there on, the log no longer tells each access to a small setting.
#include "engine/scene/scene.h"
#include "toolkit/storage/app_preferences.h"

namespace menu {

class AppSettings : public engine::Component {
 public:
  void OnCreated() override { Init(); }
  void Init() { toolkit::AppPreferences::DisableLogs(); }
};
static const engine::Registered<AppSettings> kAppSettings("menu/AppSettings");

}  // namespace menu
