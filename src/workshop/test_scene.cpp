/*
 * Fills a screen with buttons that each start one game, and brings the player back to it. The
 * controller takes its scenes from the list it was given or, without one, from a walk through the
 * content folder, and keeps those whose path or name contains "Game". A click prepares the game's
 * events and data, then starts the transition to its scene. The second component returns to the
 * test scene when its button is clicked or a game finishes.
 */
#include "workshop/test_scene.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>

#include "catalogue/game_scene_model.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/screen/figure_actor.h"
#include "menu/end_screens/game_scene_actions.h"
#include "minigame/game_event_manager.h"
#include "toolkit/scene/persistent_singleton.h"
#include "toolkit/scene/scene_transition.h"
#include "toolkit/sound/background_music.h"

namespace AgregateTest {

using namespace engine;

static const Registered<CommonSceneController> kCommonSceneController("workshop/CommonSceneController");
static const Registered<BackButtonHandler> kBackButtonHandler("workshop/BackButtonHandler");

constexpr const char* s_assetsPrefix = "Assets/";
constexpr const char* s_testScene = "TestScene";

// A file episodes/ants/game1/scene.json adds its path, relative to the content folder, to the
// entry "ants", the folder above the game's own.
GameSceneList GameSceneList::OfContent() {
  std::map<std::string, std::vector<std::string>> episodes;
  const std::filesystem::path content = ContentFolder();
  // With an error code, a folder that can't be opened gives an empty walk instead of an exception.
  std::error_code none;
  for (const auto& file : std::filesystem::recursive_directory_iterator(content / "episodes", none)) {
    if (file.path().filename() != "scene.json") continue;
    const auto game = file.path().parent_path();
    episodes[game.parent_path().filename()].push_back(file.path().lexically_relative(content));
  }
  GameSceneList list;
  for (auto& [name, scenes] : episodes) {
    // A directory walk has no fixed order. Sorting compares text, so game10 comes before game2.
    std::ranges::sort(scenes);
    list.Data.push_back({name, std::move(scenes)});
  }
  return list;
}

// ---- what a game looks like

struct GameCover {
  std::string hero, thing;
};

// The first hero of its scene, and the first thing there that can be touched.
static GameCover FindCover(const Template& scene) {
  GameCover cover;
  int best = 0;
  for (const Json& object : scene.json["objects"].Items()) {
    std::string picture;
    bool isTouchable = false;
    for (const auto& [name, component] : object.Members()) {
      if (name.ends_with("Collider")) isTouchable = true;
      if (!component.IsObject()) continue;
      const std::string figure = component.TextOr("figure", "");
      if (cover.hero.empty() && figure.find('/') == std::string::npos) cover.hero = figure;
      if (name == "Sprite") picture = component.TextOr("picture", "");
    }
    const bool isThing = picture.starts_with("things/") || picture.starts_with("garments/");
    // A picture from things/ or garments/ counts 2, one from the scene's own folder 1, and a
    // collider doubles that; others count 0 and are not taken. On a tie the earlier object stays:
    // a touchable "./" picture (1 * 2) does not replace an untouchable thing (2 * 1).
    const int rank = (isThing ? 2 : picture.starts_with("./") ? 1 : 0) * (isTouchable ? 2 : 1);
    if (rank <= best) continue;
    best = rank;
    cover.thing = picture.starts_with("./") ? scene.folder + picture.substr(1) : picture;
  }
  return cover;
}

// A JsonError is logged here and goes no further, so AddButton still connects the click of a
// button without a cover.
static void ShowCover(SceneObject& button, const std::string& scene) try {
  constexpr float kHeroHeight = 1.86f;  // of the template's hero, in hundreds of units
  const GameCover cover = FindCover(*LoadAsset<Template>(scene));
  const auto hero = button.Child("hero"), thing = button.Child("thing");
  if (hero && !cover.hero.empty()) {
    const auto actor = hero->Get<Actor>();
    actor->drawing = FigureDrawing::Load(cover.hero);
    // The drawing has to be set first, as its drawn height decides the scale: a height of 3.72
    // gives 1.86 / 3.72 = 0.5.
    hero->SetScale(kHeroHeight / actor->DrawnArea().Size().y);
  }
  if (thing && !cover.thing.empty()) thing->Get<Image>()->picture = LoadPicture(cover.thing);
} catch (const JsonError& e) {
  LogError(scene + " has no cover: " + e.what());
}

// ---- the list

void CommonSceneController::Fields(FieldList& f) {
  f("gameSceneList", _gameSceneList)("buttonsRoot", _buttonsRoot)("gameButtonTemplate", _gameButtonTemplate);
}

void CommonSceneController::OnCreated() {
  // One branch is a member of a temporary, so the conditional yields a vector of its own, which
  // lives until the loop ends.
  for (const auto& [episode, scenes] : _gameSceneList ? _gameSceneList->Data : GameSceneList::OfContent().Data) {
    const Colour colour{RandomFloat(0.2f, 1), RandomFloat(0.2f, 1), RandomFloat(0.2f, 1), 1};
    for (const std::string& scene : scenes)
      if ((scene + SceneName(scene.substr(0, scene.find('.')))).find("Game") != std::string::npos)
        AddButton(episode, scene, colour);
  }
}

void CommonSceneController::OnStart() { toolkit::BackgroundMusic::PlayMainMenuBackgroundMusic(); }

void CommonSceneController::AddButton(const std::string& episode, const std::string& sceneFile, Colour colour) {
  std::string scene = sceneFile.substr(0, sceneFile.find('.'));
  if (scene.starts_with(s_assetsPrefix)) scene.erase(0, std::string(s_assetsPrefix).size());
  Log("buildSettingScenePath: " + scene);
  const std::string name = SceneName(scene);
  Log("scenePathWithoutExtension: " + name);

  SceneObject& button = Copy(*_gameButtonTemplate, _buttonsRoot);
  button.Get<Image>()->colour = colour;
  button.GetBelow<Label>().front()->SetText(episode + " - " + name);
  ShowCover(button, scene);
  // Reads the number behind the first four characters: "Game12" gives 12. The minimum keeps the
  // start inside a shorter name, which then gives 0, as does text without a leading number.
  const int gameIndex = std::atoi(name.c_str() + std::min(name.size(), std::string("Game").size()));
  // Captures copies, because the click comes long after the parameters of AddButton are gone.
  button.Get<Button>()->onClick.Add({this, [=] {
                                       menu::GameSceneActions::SetupGameSceneEvents();
                                       catalogue::GameSceneModel::SetupGameSceneData(episode, gameIndex, false);
                                       toolkit::SceneTransition::_instance().LoadSceneAsyncWithTransition(
                                           scene, 1, Colour{0, 0, 0, 1});
                                     }});
}

// ---- and the way back to it

void BackButtonHandler::OnStart() {
  // On a refusal nothing is subscribed, so an extra handler doesn't answer the button or the end
  // of a game.
  if (!toolkit::StaysForTheRun(*this, s_instance)) return;
  if (_backButton) _backButton->onClick.Add(this, &BackButtonHandler::OnClickBackButton);
  minigame::GameEventManager::OnFinishGame->Add(this, &BackButtonHandler::OnClickBackButton);
}

void BackButtonHandler::OnClickBackButton() {
  if (World::Now().ActiveScene() != s_testScene) World::Now().LoadScene(s_testScene);
}

}  // namespace AgregateTest
