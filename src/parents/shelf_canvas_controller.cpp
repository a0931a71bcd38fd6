#include "parents/shelf_canvas_controller.h"

#include "engine/base/log.h"
#include "localization/languages.h"
#include "toolkit/device/screen_utils.h"
#include "toolkit/scene/constants.h"
#include "toolkit/scene/scene_transition.h"

namespace parents {

using namespace engine;

static const Registered<ShelfCanvasController> kShelfCanvasController("parents/ShelfCanvasController");

constexpr float kSlideSeconds = 0.5f;

void ShelfCanvasController::Fields(FieldList& f) {
  f("clickSound", clickSound)("shelfButton", shelfButtonRectTransform)("image", image)("badge", badge);
  f.Does("OnShelfButtonPressed", &ShelfCanvasController::OnShelfButtonPressed);
}

void ShelfCanvasController::OnStart() {
  *instance = this;
  TryShowShelf();
}

// ---- showing

Task<> ShelfCanvasController::CheckForShelf(bool showWithSound) {
  if (std::exchange(_isShowRequested, true)) co_return;
  Log("[ShelfCanvasController]: CHECK FOR SHELF");
  co_await Until([] { return static_cast<bool>(*ShelfData::_instance); });
  const Ref<ShelfData> data = *ShelfData::_instance;
  if (data->ShelfLanguageCode() != localization::Languages::Current().code) {
    UpdateShelfLocalization();
    _isShowRequested = false;
    co_return;
  }
  data->CheckToShowShelf();
  co_await Until(
      [] { return *ShelfData::canShowShelf && *ShelfData::isAllShelfItemsDownloaded && *ShelfData::badgeSprite; });
  const ShelfItems& apps = ShelfData::ShelfRotationLogic();
  if (!apps.empty()) co_await ShowShelf(apps.front(), showWithSound);
  _isShowRequested = false;
}

Task<> ShelfCanvasController::UpdateShelfLocalization() {
  (*ShelfData::_instance)->LocalizeMoreApps();
  co_await Until([] { return *ShelfData::badgeSprite != nullptr; });
  badge->picture = *ShelfData::badgeSprite;
  TryShowShelf();
}

Task<> ShelfCanvasController::ShowShelf(ShelfItemRef app, bool showWithSound) {
  SceneObject& button = shelfButtonRectTransform->Object();
  button.SetScale(EngineUtils::DeviceInfo::IsIpad() ? 0.7f : 0.82f);
  KillTweens(button);
  shelfButtonRectTransform->SetAnchoredPlace({0, -shelfButtonRectTransform->Size().y});
  const PictureRef icon = ShelfData::LoadPicture(app->bundleId + "-icon.png");
  if (!icon) co_return;
  image->picture = icon;
  badge->picture = *ShelfData::badgeSprite;
  co_await Seconds(0.5);
  if (const ClipPtr sound = showWithSound ? FindClip("sounds/badge") : nullptr)
    WorldSounds().Play(sound, SoundKind::Interface);
  isHidden = false;
  KillTweens(shelfButtonRectTransform->Object());
  MoveAnchoredTo(shelfButtonRectTransform->Object(), {}, kSlideSeconds).Ease(Ease::OutSine);
}

void ShelfCanvasController::HideShelf() {
  isHidden = true;
  KillTweens(shelfButtonRectTransform->Object());
  MoveAnchoredTo(shelfButtonRectTransform->Object(), {0, -shelfButtonRectTransform->Size().y}, kSlideSeconds)
      .Ease(Ease::OutSine);
}

// ---- the press. Nobody is asked here: the shelf itself does so before it opens a store.

void ShelfCanvasController::OnShelfButtonPressed() {
  if (toolkit::SceneTransition::IsRunning()) return;  // another finger was quicker
  (*OnShelfButtonClicked)();
  if (clickSound) WorldSounds().Play(clickSound, SoundKind::Interface, {.survivesScene = true});
  (*OnShelfParentalGateOpened)();
  (*OnShelfParentalGatePassed)();
  toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(toolkit::Constants::s_shelfScene, 1);
}

}  // namespace parents
