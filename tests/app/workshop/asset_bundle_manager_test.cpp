/*
 * Downloads small bundles from a local server and checks when they are fetched, when they are
 * taken from the device and when they are thrown away. The fixture writes the server's address
 * into the settings and turns the manager's callbacks into one string, which each request clears
 * and then waits for. The test is one long story whose steps build on each other: first downloads,
 * then no network, then a new start with a changed checksum, and finally bundles that ship with
 * the app.
 */
#include "workshop/asset_bundle_manager.h"

#include "app/delivery/content_server.h"

using namespace engine;
using namespace workshop;
using Names = std::vector<std::string>;

namespace {

// "loaded" with its scenes, "cached" when it was there already, "failed"
class ProductBundle : public DeliveryTest {
 protected:
  std::string told;

  // Each bundle holds a single scene under a folder of its own name, so the scene that is reported
  // tells which bundle was opened.
  ProductBundle() {
    ReplaceFile(folder / "content/settings/product-server.json", R"({"UrlFromS3": ")" + server.url + "\"}");
    for (const char* name : {"product", "other"})
      server.Put(name + std::string(".bundle"), ZipOf({{name + std::string("/scene.json"), "{}"}}));
  }
  AssetBundleManager::PackCallbacks Callbacks() {
    return {
        .progress = [](float) {},
        .loaded = [this](Names scenes, bool wasCached) { told = (wasCached ? "cached " : "loaded ") + scenes.at(0); },
        .failed = [this] { told = "failed"; }};
  }
  std::string Download(const std::string& name) {
    // Otherwise the wait below would end at once with the answer to the previous request.
    told.clear();
    AssetBundleManager::Instance()->DownloadBundle(name, Callbacks());
    WaitUntil([this] { return !told.empty(); });
    return told;
  }
};

TEST_F(ProductBundle, IsFetchedOnceAndOpenAloneUntilTheMakerReplacesIt) {
  WriteData("bundle-checksums.json",
            R"([{"name": "product.bundle", "crc": "1"}, {"name": "other.bundle", "crc": "1"}])");
  EXPECT_EQ(Download("product"), "loaded product/scene");
  EXPECT_EQ(Download("product"), "cached product/scene");
  EXPECT_EQ(Download("other"), "loaded other/scene");
  // Opening the other bundle has closed this one: its files are no longer among the content,
  // though it is still on the device.
  EXPECT_FALSE(HasContent("product/scene.json"));
  EXPECT_EQ(Download("missing"), "failed");
  Device().network = Network::None;
  // What has been downloaded needs no network, while a name that was never fetched fails.
  EXPECT_EQ(Download("product"), "cached product/scene");
  EXPECT_EQ(Download("gone"), "failed");

  Device().network = Network::Local;
  // Only the checksum of the first bundle differs from the stored one, 2 instead of 1, so only
  // that one may be dropped.
  server.Put("checksum.json", R"([{"name": "product.bundle", "crc": "2"}, {"name": "other.bundle", "crc": "1"}])");
  world.emplace();  // the next start
  // Asking for the instance in the new world is what sets off the comparison, which ends some
  // frames later.
  AssetBundleManager::Instance();
  WaitUntil([] { return !AssetBundleManager::IsBundleDownloaded("Product"); });
  EXPECT_TRUE(AssetBundleManager::IsBundleDownloaded("other"));

  ReplaceFile(folder / "content/android/shipped.bundle", ZipOf({{"shipped/scene.json", "{}"}}));
  // The capital letter is no obstacle to finding the shipped bundle, and it counts as cached
  // because nothing had to be fetched.
  for (const auto& [name, answer] : {std::pair("Shipped", "cached shipped/scene"), std::pair("nothing", "failed")}) {
    told.clear();
    AssetBundleManager::Instance()->LoadAssetBundle(name, Callbacks());
    WaitUntil([this] { return !told.empty(); });
    EXPECT_EQ(told, answer);
  }
  errors.clear();  // what is no bundle is told
}

}  // namespace
