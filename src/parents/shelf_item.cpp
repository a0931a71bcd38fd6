#include "parents/shelf_item.h"

#include "engagement/analytics_sender.h"
#include "engine/base/log.h"
#include "localization/languages.h"
#include "localization/localize.h"
#include "parents/shelf_locals.h"
#include "toolkit/device/native_bindings.h"

namespace parents {

using namespace engine;

static const Registered<ShelfItem> kShelfItem("parents/ShelfItem");

void ShelfItem::Fields(FieldList& f) {
  f("icon", icon)("title", title)("description", description)("featuredText", featuredText);
  f("getNowButton", getNowButton)("clickSound", clickSound)("itemType", itemType);
  f.Does("OnGetNowButtonPressed", &ShelfItem::OnGetNowButtonPressed);
}

// To where the lines end on the right: there they begin in Arabic and Hebrew.
static void PutRight(Rectangle& button, const Rectangle& lines) {
  const float edge = lines.GetAnchors().max.x, y = button.AnchoredPlace().y;
  button.SetAnchors({{edge, 0}, {edge, 0}});
  button.SetPivot({1, 0});
  button.SetAnchoredPlace({lines.OffsetMax().x, y});
}

void ShelfItem::SetItemInfo(const PictureRef& itemIcon, const ShelfItemInfo& appInfo) {
  bundleId = appInfo.bundleId;
  url = appInfo.url;
  icon->picture = itemIcon;
  localization::ShowText(*title, appInfo.title);
  localization::ShowText(*description, appInfo.description);
  if (featuredText) ShelfLocals::Show(*featuredText, ShelfLocals::GetDefaultLanguageFeatured());
  canOpenApp = toolkit::MyNativeBindings::CanOpenApplication(bundleId);
  Log("CanOpenApplication with bundle IS " + std::string(canOpenApp ? "installed: " : "NOT installed: ") + bundleId);
  ShelfLocals::Show(*getNowButton->Child("Text")->Get<Label>(),
                    canOpenApp ? ShelfLocals::GetDefaultLanguageOpen() : ShelfLocals::GetDefaultLanguageGetNow());
  if (localization::Languages::Current().ReadsFromTheRight())
    PutRight(*getNowButton->Get<Rectangle>(), *title->Object().Get<Rectangle>());
}

void ShelfItem::OnGetNowButtonPressed() {
  if (!canPressButton) return;
  const int place = itemType == ItemType::BigBanner ? 1 : Object().SiblingIndex() + 2;
  TrackShelfClick(bundleId, canOpenApp);
  (*OnGetNowButtonClicked)(bundleId, place);
  if (clickSound) WorldSounds().Play(clickSound, SoundKind::Interface);
  Run(LockButton());
  OnItemClick(canOpenApp, bundleId, url);
}

void ShelfItem::TrackShelfClick(const std::string& bundleId, bool isInstalled) {
  if (const auto sender = *engagement::AnalyticsSender::Instance) sender->TrackShelfClick(bundleId, isInstalled);
}

// For a second nothing is hit.
Routine ShelfItem::LockButton() {
  canPressButton = false;
  const auto area = getNowButton->Get<Image>();
  if (area) area->catchesFingers = false;
  co_await Seconds(1);
  if (area) area->catchesFingers = true;
  canPressButton = true;
}

}  // namespace parents
