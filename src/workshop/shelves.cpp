/*
 * Fills one shelf with app banners and gives another its store page helpers. The plain shelf takes
 * its items from the shared shelf data, shows the first as the big banner and the others as small
 * copies, and on closing returns to the main menu. The other extends the common shelf scene with a
 * store bridge, which it drops when destroyed, and with the reading of store ids from addresses.
 */
#include "workshop/shelves.h"

#include <charconv>

#include "engine/base/log.h"
#include "engine/machine/device.h"
#include "toolkit/scene/constants.h"

namespace workshop {

using namespace engine;
using parents::ShelfData;
using parents::ShelfItem;

static const Registered<ShelfForParents> kShelfForParents("workshop/ShelfForParents");
static const Registered<ShelfWithStorePages> kShelfWithStorePages("workshop/ShelfWithStorePages");

// ---- the plainer one

void ShelfForParents::Fields(FieldList& f) {
  f("smallBannerTemplate", smallBannerTemplate)("bigBannerTemplate", bigBannerTemplate)("allGames", allGames);
  f("loadingLayer", loadingLayer);
  f.Does("OnCloseButtonPresses", &ShelfForParents::OnCloseButtonPresses);
}

void ShelfForParents::OnStart() {
  loadingLayer->SetActive(false);
  shelfItems = ShelfData::ShelfRotationLogic();
  // The download is only started here: the list stays empty, so the loop below shows nothing this
  // time.
  if (shelfItems.empty())
    if (const auto data = *ShelfData::_instance) data->DownloadMetaJson(data->GetShelfUrl());
  for (const parents::ShelfItemRef& app : shelfItems) {
    // The big banner belongs to the front item alone. If its picture is missing, the next item
    // does not move up but still becomes a small one.
    const bool isFirst = app == shelfItems.front();
    const PictureRef picture = ShelfData::LoadPicture(isFirst ? app->banner : app->icon);
    if (!picture) {
      Log("TEXTURE NOT FOUND");
      continue;
    }
    const Ref<ShelfItem> item = isFirst ? bigBannerTemplate : Copy(smallBannerTemplate, allGames).Get<ShelfItem>();
    item->Object().SetActive(true);
    item->SetItemInfo(picture, *app);
    if (!isFirst) item->SetItemType(ShelfItem::ItemType::SmallBanner);
  }
}

void ShelfForParents::OnCloseButtonPresses() {
  if (!shelfItems.empty()) ShelfData::OnCloseForParents(shelfItems.front()->bundleId);
  World::Now().LoadScene(toolkit::Constants::s_mainMenu);
}

// ---- store pages over the app

void ShelfWithStorePages::Fields(FieldList& f) {
  ShelfScene::Fields(f);
  f("defaultStoreId", defaultStoreId);
}

void ShelfWithStorePages::DisposeBridge() {
  if (!_appStoreBridge) return;
  Log("ShelfScene DisposeBridge ");
  _appStoreBridge.reset();
}

long long ShelfWithStorePages::GetIdFromUrl(const std::string& url) const {
  // Tries every "id" until a number follows. In "guide/id42" the first "id" is followed by "e" and
  // fails, the second gives 42. A number too large for the type fails too, and a minus sign, which
  // from_chars would accept, is refused.
  for (std::size_t at = url.find("id"); at != std::string::npos; at = url.find("id", at + 1)) {
    long long id = 0;
    const char* digits = url.data() + at + 2;
    if (std::from_chars(digits, url.data() + url.size(), id).ec == std::errc() && *digits != '-') return id;
  }
  return defaultStoreId;
}

void ShelfWithStorePages::ShowNoInternetAlert() {
  ShowAlert({.title = "No Internet Connection",
             .message = "Make sure your device is connected to the internet",
             .positive = "OK",
             .whenAnswered = [](AlertAnswer) { Log("Ok handler"); }});
}

}  // namespace workshop
