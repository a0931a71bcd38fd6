#include "menu/end_screens/final_screens.h"

#include <algorithm>

#include "catalogue/app_data_handler.h"
#include "catalogue/episode_utils.h"
#include "catalogue/game_scene_model.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "catalogue/videos_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/analytics_setup.h"
#include "engagement/rating_popup_manager.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/scene/scene_file.h"
#include "menu/main_menu_controller.h"
#include "menu/players/story_page.h"
#include "menu/players/video_page.h"
#include "menu/thematic_content.h"
#include "minigame/multi_touch_manager.h"
#include "toolkit/device/screen_utils.h"

namespace menu {

using namespace engine;
using namespace catalogue;
using engagement::AnalyticsSetup;
namespace RatingPopupManager = engagement::RatingPopupManager;

static const Registered<FinalGameScreen> kFinalGameScreen("menu/FinalGameScreen");
static const Registered<FinalStoryScreen> kFinalStoryScreen("menu/FinalStoryScreen");
static const Registered<FinalVideoScreen> kFinalVideoScreen("menu/FinalVideoScreen");

constexpr std::size_t kCards = 3;
constexpr float kEpisodeScaleOnTablets = 0.64f;
constexpr float kCardSeconds = 0.7f, kSecondsBetweenCards = 0.3f, kSecondsBetweenEvents = 0.1f;

// ---- a card

void RecommendationCard::SetupCard(const std::string& episode, ItemType itemType, int gameIndex) {
  _episode = episode;
  _gameIndex = gameIndex;
  initScale = itemType != ItemType::Game && MainMenuController::IsTablet() ? kEpisodeScaleOnTablets : 1;
  _menuItem->SetupInitScale(initScale);
  _menuItem->Init(false, "", episode, itemType, gameIndex);
}

void RecommendationCard::Show(float duration) {
  if (_episode.empty()) return;
  ScaleTo(_menuItem->Object(), initScale, duration);
}

void RecommendationCard::Hide(float duration) {
  KillTweens(_menuItem->Object());
  if (duration > 0) {
    ScaleTo(_menuItem->Object(), 0, duration);
  } else {
    _menuItem->Object().SetScale(0);
  }
}

// ---- what all screens do

void FinalScreen::Fields(FieldList& f) { f("cards", cards)("fader", _fader)("canvasGroup", canvasGroup); }

void FinalScreen::OnCreated() {
  if (UsesAlternativePlaces())
    for (const auto& card : cards) card._menuItem->Object().SetPosition(card._alternativePos->Position());
  HideCards();
  delivery::EpisodeBundleDownloadService::OnTilesOutdated->Add(this, &FinalScreen::UpdateChildStatus);
}

void FinalScreen::OnDestroyed() { minigame::MultiTouchManager::EnableMultiTouches(false); }

void FinalScreen::Show(float duration) {
  minigame::MultiTouchManager::EnableMultiTouches(true);
  _fader->Object().SetActive(true);
  canvasGroup->catchesFingers = true;
  KillTweens(canvasGroup);
  FadeTo(canvasGroup, 1, duration).Then([this] {
    if (std::exchange(isFinalAnimationLaunched, true)) BringInCards();  // it comes back: nothing could be opened
    else ShowCards();
  });
}

void FinalScreen::Hide(float duration) {
  const auto hide = [this] {
    HideCards();
    _fader->Object().SetActive(false);
  };
  canvasGroup->catchesFingers = false;
  KillTweens(canvasGroup);
  if (duration >= 0) {
    FadeTo(canvasGroup, 0, duration).Then(hide);
  } else {
    canvasGroup->alpha = 0;
    hide();
  }
}

void FinalScreen::HideCards() {
  for (auto& card : cards) card.Hide(0);
}

Task<> FinalScreen::BringInCards() {
  for (std::size_t i = 0; i < cards.size(); ++i) {
    if (i > 0) co_await Seconds(kSecondsBetweenCards);
    cards[i].Show(kCardSeconds);
  }
}

void FinalScreen::UpdateChildStatus() {
  for (const auto& card : cards) {
    Log(card._menuItem ? "MENU ITEM IS NOT NULL" : "MENU ITEM IS NULL");
    if (card._menuItem) card._menuItem->DefineMenuItemState(true);
  }
}

void FinalScreen::CentreCards(std::size_t count) {
  if (count == 0 || count >= cards.size()) return;
  const auto place = [](const RecommendationCard& card) { return card._menuItem->Object().Position().XY(); };
  const float free = static_cast<float>(cards.size() - count) / static_cast<float>(cards.size() - 1);
  const Vec2 way = (place(cards.back()) - place(cards.front())) * (free / 2);
  for (const auto& card : cards) card._menuItem->Object().SetPosition(place(card) + way);
}

// Takes three of them at random, of those that the child has not finished if there are enough.
template <class Item>
static std::vector<Item> Choose(const std::vector<Item>& candidates, bool (*isCompleted)(const Item&)) {
  std::vector<Item> pool;
  std::ranges::copy_if(candidates, std::back_inserter(pool), [&](const Item& item) { return !isCompleted(item); });
  if (pool.size() < kCards) pool = candidates;
  Shuffle(pool);
  pool.resize(std::min(pool.size(), kCards));
  return pool;
}

// ---- after a game

void FinalGameScreen::OnCreated() {
  *Instance = this;
  FinalScreen::OnCreated();
  Log("GAME POPUP");
}

void FinalGameScreen::OnDestroyed() {
  FinalScreen::OnDestroyed();
  OnGameLaunch->Remove(this, &FinalGameScreen::FinalRigAnimation);
}

bool FinalGameScreen::UsesAlternativePlaces() const { return !EngineUtils::ScreenUtils::IsLongPhone(); }

void FinalGameScreen::ShowCards() {
  SetupCards();
  ShowPanel();
}

Task<> FinalGameScreen::SetupCards() {
  using catalogue::GamesData::GameMeta;
  std::vector<GameMeta> others = *GamesData::AllGames;
  const auto ended = std::ranges::find_if(others, [](const GameMeta& game) {
    return game.episode == *GameSceneModel::s_currentEpisode && game.gameIndex == *GameSceneModel::s_currentGameIndex;
  });
  if (ended != others.end()) others.erase(ended);
  const auto isCompleted = [](const GameMeta& game) { return GamesData::IsCompleted(game.episode, game.gameIndex); };
  const std::vector<GameMeta> chosen = Choose<GameMeta>(others, isCompleted);
  CentreCards(chosen.size());
  for (std::size_t i = 0; i < chosen.size(); ++i)
    cards[i].SetupCard(chosen[i].episode, ItemType::Game, chosen[i].gameIndex);
  for (const GameMeta& game : chosen) {
    AnalyticsSetup::SendEventRecommendedGameShown(game.episode, game.gameIndex);
    co_await Seconds(kSecondsBetweenEvents);
  }
}

Task<> FinalGameScreen::ShowPanel() {
  _isReccomendedPanelShown = true;
  *delivery::BundleDownloadService::s_recommendationsShownBy = this;
  HideCards();
  ShowParticles();
  co_await Seconds(1);
  RatingPopupManager::IncrementGamesPlayed();
  ShowCharacter();
  co_await Seconds(1);
  co_await BringInCards();
}

// Above the fader, below the character and the cards.
static SceneObject& CopyBelow(const std::string& path, SceneObject& screen, int place) {
  SceneObject& object = Copy(*LoadAsset<Template>(path), screen);
  object.SetSiblingIndex(place);
  return object;
}

void FinalGameScreen::ShowParticles() {
  const auto season = SeasonInUse();
  const std::string path = season ? season->FinalGameParticles : "templates/CanvasEndGameParticles";
  if (!HasContent(path + ".json")) return;
  _finalGameParticles = CopyBelow(path, Object(), 1).Get<FinalGameParticles>();
  _finalGameParticles->PlayRandomParticles();
}

void FinalGameScreen::ShowCharacter() {
  _finalCharacterAnimation = CopyBelow("templates/FinalGameCharacter", Object(), 2).Get<FinalCharacterAnimation>();
  OnGameLaunch->Add(this, &FinalGameScreen::FinalRigAnimation);
}

Task<> FinalGameScreen::FadeBackCompletely() {
  if (_finalGameParticles) co_await _finalGameParticles->FadeCompletely();
}

// ---- after a story or a video

bool FinalEpisodeScreen::UsesAlternativePlaces() const { return MainMenuController::IsTablet(); }

void FinalEpisodeScreen::ShowCards() {
  *delivery::BundleDownloadService::s_recommendationsShownBy = this;
  CountForRating();
  SetupCards();
  ShowPanel();
}

// An episode may have films without being a story.
std::vector<std::string> FinalEpisodeScreen::ChooseEpisodes() const {
  std::vector<std::string> others = AppDataHandler::GetAllEpisodes();
  std::erase_if(others, [this](const std::string& episode) {
    return episode == EndedEpisode() ||
           (itemType_ == ItemType::Story &&
            std::ranges::none_of(StoriesData::GetStoryHeaders(episode), EpisodeUtils::IsVideoSceneHeader));
  });
  const bool isStory = itemType_ == ItemType::Story;
  return Choose<std::string>(others, isStory ? &StoriesData::IsCompleted : &VideosData::IsCompleted);
}

Task<> FinalEpisodeScreen::SetupCards() {
  const std::vector<std::string> chosen = ChooseEpisodes();
  CentreCards(chosen.size());
  for (std::size_t i = 0; i < chosen.size(); ++i) cards[i].SetupCard(chosen[i], itemType_, 0);
  for (const std::string& episode : chosen) {
    AnalyticsSetup::SendEventRecommendedEpisodeShown(episode, itemType_);
    co_await Seconds(kSecondsBetweenEvents);
  }
}

Task<> FinalEpisodeScreen::ShowPanel() {
  HideCards();
  co_await NextFrame();
  co_await BringInCards();
}

const std::string& FinalStoryScreen::EndedEpisode() const { return *StoryPageDataProcessor::s_currentEpisode; }
const std::string& FinalVideoScreen::EndedEpisode() const { return *VideoPageDataProcessor::s_currentEpisode; }
void FinalStoryScreen::CountForRating() const { RatingPopupManager::IncrementStoriesPassed(); }
void FinalVideoScreen::CountForRating() const { RatingPopupManager::IncrementVideosWatched(); }

// ---- making them

template <class Screen>
static Ref<Screen> Instantiate(PerRun<Ref<Screen>>& registered, const std::string& name) {
  const auto screen = Copy(*LoadAsset<Template>("templates/" + name)).template Get<Screen>();
  *registered = screen;
  screen->Hide(-1);
  return screen;
}

Ref<FinalGameScreen> FinalScreenManager::InstantiateFinalGameScreen() {
  return Instantiate(s_finalGameScreen, "FinalGameScreenCanvas");
}
Ref<FinalStoryScreen> FinalScreenManager::InstantiateFinalStoryScreen() {
  return Instantiate(s_finalStoryScreen, "FinalStoryScreenCanvas");
}
Ref<FinalVideoScreen> FinalScreenManager::InstantiateFinalVideoScreen() {
  return Instantiate(s_finalVideoScreen, "FinalVideoScreenCanvas");
}

}  // namespace menu
