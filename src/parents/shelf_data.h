// The catalogue of the maker's other apps, for the shelf that offers them. One for the whole run:
//
//   metadata (a hash) -> the content file, from the device when the hash is the known one -> its pictures, one by one
//
// Each app has a score. Before the shelf is shown they are put in order by it: an app that was opened, or featured and
// passed over, sinks, the others rise. When an app was installed or removed since, the scores start afresh.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/json.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/world.h"

namespace parents {

struct ShelfConfig {  // the asset "settings/ShelfConfig"
  void Fields(engine::FieldList& f) { f("shelfURL", ShelfURL); }
  std::string ShelfURL = "/shelf/v3/";  // a path lies on the content server
};

struct ShelfItemInfo {
  std::string bundleId, title, description;
  std::string icon, banner;            // names of files in the shelf's folder
  std::string url;                     // of its page in the store
  int score = 0;                       // in the file: its first place
  std::vector<std::string> countries;  // empty: everywhere
};
using ShelfItemRef = std::shared_ptr<ShelfItemInfo>;
using ShelfItems = std::vector<ShelfItemRef>;

class ShelfData : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<ShelfData>> _instance;

  static inline engine::PerRun<ShelfItems> apps;       // as the shelf shows them, once they have been put in order
  static inline engine::PerRun<ShelfItems> cloneApps;  // all, as the file has them
  static inline engine::PerRun<ShelfItems> notInstalledApps;
  static inline engine::PerRun<std::map<std::string, ShelfItemRef>> shelfItemDictionary;  // by bundle id
  static inline engine::PerRun<bool> isAllShelfItemsDownloaded{false};
  static inline engine::PerRun<bool> canShowShelf{false};  // there is one that is not installed
  static inline engine::PerRun<engine::PictureRef> badgeSprite;
  static inline engine::PerRun<bool> hasOpenedTheMarket{false};  // since a shelf was closed the last time

  void OnStart() override;
  void LocalizeMoreApps();  // everything anew, in the app's language
  const std::string& ShelfLanguageCode() const { return _shelfLanguageCode; }
  std::string GetShelfUrl(const std::string& languageShortCode = "") const;  // of the metadata
  engine::Task<> DownloadMetaJson(std::string url);

  void CheckAppIconsExist();
  void CheckAppsCanBeOpened();
  void CheckToShowShelf() { CheckAppIconsExist(), CheckAppsCanBeOpened(); }

  static const ShelfItems& ShelfRotationLogic();
  static void OnNotInstalledAppHasOpened(const std::string& bundleId);
  static void OnCloseForParents(const std::string& bundleId);  // a shelf was closed that had this app in front

  static bool HasShelfHash();                  // the app has seen a catalogue before, in this run or an earlier one
  static std::string GetCurrentAppStoreUrl();  // of this app; empty when the catalogue doesn't know it
  static const ShelfItemInfo& GetBundleIdInfo(const std::string& bundleId) {
    return *shelfItemDictionary->at(bundleId);
  }
  static std::string GetShelfFilePath(const std::string& fileName) {
    return "shelf/" + fileName;
  }  // in the data folder
  static engine::PictureRef LoadPicture(const std::string& fileName);  // from there; none: the next run fetches it anew

 private:
  static void ResetScores();

  using Token = engine::CancelToken;
  engine::Task<std::string> DownloadText(std::string url, Token token);
  engine::Task<> ValidateShelfMetadata(std::string hash, std::string dataUrl, std::string root, Token token);
  engine::Task<> DownloadAppContents(std::string fileName, std::string root, Token token);
  using Check = std::function<bool(const std::string& file)>;
  engine::Task<bool> DownloadFile(std::string url, std::string fileName, std::int64_t mostBytes, Check isWhole,
                                  Token token);
  engine::Task<engine::PictureRef> DownloadPicture(std::string root, std::string fileName, Token token);
  bool MayRead(const std::string& url) const;

  std::string _shelfLanguageCode;
  std::string server_;
  engine::CancelSource loading_;  // an older one, in another language, ends
};

}  // namespace parents
