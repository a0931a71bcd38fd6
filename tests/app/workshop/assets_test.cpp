// Variables, signals and the small jobs that data assets share.
#include <gtest/gtest.h>

#include "app/toolkit/await.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/machine/files.h"
#include "temporary_folder.h"
#include "toolkit/scene/deep_link.h"
#include "toolkit/storage/game_event.h"
#include "workshop/data_loader.h"
#include "workshop/variables.h"

using namespace engine;
using namespace toolkit;
using namespace workshop;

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

  const auto fixed =
      FieldOf<std::shared_ptr<IntVariable>>::Make(Json::Parse(R"({"manualMode": true, "value": 3})"), {});
  fixed->OnUpdate.Add([&] { ++updates; });
  fixed->SetValue(5);
  fixed->ApplyChange(5);
  EXPECT_EQ(fixed->Value(), 3);
  EXPECT_EQ(updates, 4);
  EXPECT_EQ(ColorVariable().Value(), Colour(0, 0, 0, 0));
}

TEST(GameEvent, AnswersFromTheLastListenerToTheFirst) {
  World world;
  const auto event = std::make_shared<GameEvent>();
  event->Invoke();
  std::string answers;
  std::vector<Ref<GameEventListener>> listeners;
  for (const char* name : {"A", "B", "C"}) {
    auto& object = MakeObject(name);
    object.SetActive(false);
    auto& listener = object.Add<GameEventListener>();
    listener._event = event;
    listener._response.Add([&answers, name] { answers += name; });
    object.SetActive(true);
    listeners.push_back(listener);
  }
  event->AddListener(listeners[0]);  // a second time
  event->Invoke();
  EXPECT_EQ(answers, "CBA");

  answers.clear();
  listeners[2]->_response.Add([&] {  // takes itself and another one out while the event is on its way
    listeners[2]->Object().SetActive(false);
    listeners[1]->Object().SetActive(false);
  });
  event->Invoke();
  event->Invoke();
  EXPECT_EQ(answers, "CAA");
}

TEST(DataLoader, TellsWhatItFoundInALaterFrame) {
  World world;
  const TemporaryFolder folder;
  SetContentFolder(folder.path);
  std::filesystem::create_directories(folder / "Assets/Settings");
  ReplaceFile(folder / "Assets/Settings/Speed.asset.json", R"({"value": 4})");

  auto& loader = MakeObject("loader").Add<DataLoader>();
  std::vector<int> loaded;
  int failures = 0;
  loader._onLoadSuccess.Add(
      [&](std::shared_ptr<const DataAsset> asset) { loaded.push_back(asset->As<IntVariable>()->Value()); });
  loader._onLoadFail.Add([&] { ++failures; });
  loader._assetName = "Speed";
  loader.LoadAsset();
  EXPECT_TRUE(loaded.empty());
  world.Step(), world.Step();
  loader._assetName = "Missing";
  loader.LoadAsset();
  world.Step(), world.Step();
  EXPECT_EQ(loaded, std::vector{4});
  EXPECT_EQ(failures, 1);
}

TEST(DeepLink, OnlyTheMainPageIsKnown) {
  for (const auto& [url, opens] : {std::pair{"app://open?main", true},
                                   {"app://open?main?more", true},
                                   {"app://open", false},
                                   {"app://open?Main", false},
                                   {"app://open?main&a=1", false},
                                   {"main", false},
                                   {"?", false}}) {
    World world;
    auto& manager = MakeObject("links").Add<ProcessDeepLinkMngr>();
    manager.OnDeepLinkActivated(url);
    world.Step(0.7);
    EXPECT_FALSE(*ProcessDeepLinkMngr::s_isDeeplinkActivated) << url;
    world.Step(0.1);
    EXPECT_EQ(*ProcessDeepLinkMngr::s_isDeeplinkActivated, opens) << url;
  }
}

TEST(DeepLink, WaitsForTheAppToStartAndComesAtAnyLaterMoment) {
  World world;
  ProcessDeepLinkMngr::LinkOpened("app://open?main");
  world.Step(1);
  MakeObject("links").Add<ProcessDeepLinkMngr>();
  for (int i = 0; i < 2; ++i) {
    world.Step(0.1);
    EXPECT_FALSE(*ProcessDeepLinkMngr::s_isDeeplinkActivated);
    world.Step(0.8);
    EXPECT_TRUE(std::exchange(*ProcessDeepLinkMngr::s_isDeeplinkActivated, false));
    ProcessDeepLinkMngr::LinkOpened("app://open?main");
  }
}
