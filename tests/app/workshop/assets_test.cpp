// Variables, and how data assets are loaded by their address.
#include <gtest/gtest.h>

#include "engine/machine/content.h"
#include "engine/machine/files.h"
#include "engine/scene/world.h"
#include "temporary_folder.h"
#include "workshop/data_loader.h"
#include "workshop/variables.h"

using namespace engine;
using namespace toolkit;
using namespace workshop;

// Setting the same value again still tells the listeners. Traced: 1, 1 again, 1 + 2.5 = 3.5, then
// 3.5 added to itself = 7, which makes four updates.
TEST(Variables, TellEveryChangeUnlessTheAssetForbidsIt) {
  World world;
  int updates = 0;
  FloatVariable number;
  number.InvokeUpdate();  // nobody listens
  number.OnUpdate.Add([&] { ++updates; });
  number.SetValue(1);
  number.SetValue(1);
  number.ApplyChange(2.5f);
  number.ApplyChange(number);
  EXPECT_EQ(number.Value(), 7);
  EXPECT_EQ(updates, 4);

  // In manual mode both ways of changing are ignored: the value stays 3, and the shared counter
  // stays at four.
  const auto fixed =
      FieldOf<std::shared_ptr<IntVariable>>::Make(Json::Parse(R"({"manualMode": true, "value": 3})"), {});
  fixed->OnUpdate.Add([&] { ++updates; });
  fixed->SetValue(5);
  fixed->ApplyChange(5);
  EXPECT_EQ(fixed->Value(), 3);
  EXPECT_EQ(updates, 4);
  EXPECT_EQ(ColorVariable().Value(), Colour(0, 0, 0, 0));
}

TEST(DataLoader, TellsWhatItFoundInALaterFrame) {
  World world;
  const TemporaryFolder folder;
  SetContentFolder(folder.path);
  std::filesystem::create_directories(folder / "Assets/Settings");
  // The loader is given just the name "Speed"; the folder and the ending of the file are its own
  // business.
  ReplaceFile(folder / "Assets/Settings/Speed.asset.json", R"({"value": 4})");

  auto& loader = MakeObject("loader").Add<DataLoader>();
  std::vector<int> loaded;
  int failures = 0;
  loader._onLoadSuccess.Add(
      [&](std::shared_ptr<const DataAsset> asset) { loaded.push_back(asset->As<IntVariable>()->Value()); });
  loader._onLoadFail.Add([&] { ++failures; });
  loader._assetName = "Speed";
  loader.LoadAsset();
  // Even a file that is there is not told within the call, so whoever adds listeners right after
  // LoadAsset still hears of it.
  EXPECT_TRUE(loaded.empty());
  // Lets the first result arrive before the name is changed for the second request.
  world.Step(), world.Step();
  loader._assetName = "Missing";
  loader.LoadAsset();
  world.Step(), world.Step();
  // The missing asset raised only the failure and added no value here.
  EXPECT_EQ(loaded, std::vector{4});
  EXPECT_EQ(failures, 1);
}
