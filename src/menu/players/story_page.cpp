#include "menu/players/story_page.h"

#include <algorithm>
#include <cmath>

#include "catalogue/episode_utils.h"
#include "catalogue/games_data.h"
#include "catalogue/stories_data.h"
#include "delivery/episode_bundle_download_service.h"
#include "engagement/analytics_setup.h"
#include "engine/base/log.h"
#include "menu/menu_item.h"

namespace menu {

using namespace engine;
using namespace catalogue;
using delivery::EpisodeBundleDownloadService;

static const Registered<StoryPageDataProcessor> kStoryPageDataProcessor("menu/StoryPageDataProcessor");
static const Registered<StoryPageUIController> kStoryPageUIController("menu/StoryPageUIController");

constexpr float kNearTheEnd = 0.9f;      // from here on of the slider a finger...
constexpr int kSecondsBeforeTheEnd = 3;  // ...comes no nearer to the end of the film
constexpr float kOnTheBorder = 0.0001f;
constexpr float kMillisecondsOfCalm = 200;

// ---- the films

void StoryPageDataProcessor::ResetProgress() {
  Log("PROGRESS RESET");
  *s_currentStoryVideoIndex = 0;
  *s_currentFrame = 0;
}

void StoryPageDataProcessor::OnCreated() {
  *Instance = this;
  *s_prepareInProgress = false;
  *s_isFinished = false;
  *s_currentFrame = 0;
}

Task<> StoryPageDataProcessor::PrepareClip(Then then, CancelToken token) {
  *s_prepareInProgress = true;
  co_await PageDataProcessor::PrepareClip(then, token);
  co_await Milliseconds(kMillisecondsOfCalm, token);
  *s_prepareInProgress = false;
}

void StoryPageDataProcessor::OnLastClipEnded() {
  const std::string& episode = *s_currentEpisode;
  *s_isFinished = true;
  Log("STORY FINISHED: " + episode);
  engagement::AnalyticsSetup::SendEventEpisodeCompleted(episode, ItemType::Story);
  StoriesData::SaveAsJustCompleted(episode);
  OnStoryEnded();
}

// ---- the slider

void StoryPageDataProcessor::SetupSections(const std::vector<Section>& sections) {
  float offset = 0;
  for (const Section& section : sections) {
    if (section.isFilm) filmSections_.push_back(static_cast<int>(sectionsSliderOffsets.size()));
    sectionsSliderOffsets.push_back(offset);
    offset += section.width;
  }
}

float StoryPageDataProcessor::SectionEnd(int section) const {
  const auto next = static_cast<std::size_t>(section) + 1;
  return next < sectionsSliderOffsets.size() ? sectionsSliderOffsets[next] : 1;
}

std::pair<int, float> StoryPageDataProcessor::GetSectionIndexAndProgress(float sliderValue) const {
  const auto next = std::ranges::upper_bound(sectionsSliderOffsets, sliderValue - kOnTheBorder);
  const int section = std::max(static_cast<int>(next - sectionsSliderOffsets.begin()) - 1, 0);
  const float start = sectionsSliderOffsets[static_cast<std::size_t>(section)];
  return {section, std::clamp((sliderValue - start) / (SectionEnd(section) - start), 0.0f, 1.0f)};
}

float StoryPageDataProcessor::GetSliderValue() const {
  const int section = SectionOf(*s_currentStoryVideoIndex);
  const auto& clip = videoClips[static_cast<std::size_t>(*s_currentStoryVideoIndex)];
  const float played = static_cast<float>(PlayedFrame()) / static_cast<float>(std::max(clip->Frames(), 1));
  const float start = sectionsSliderOffsets[static_cast<std::size_t>(section)];
  return std::clamp(std::lerp(start, SectionEnd(section), played), 0.0f, 1.0f);
}

void StoryPageDataProcessor::ProcessStoryFromSliderValue(float sliderValue) {
  const auto [section, progress] = GetSectionIndexAndProgress(sliderValue);
  const auto index = static_cast<int>(std::ranges::find(filmSections_, section) - filmSections_.begin());
  const FilmClipPtr& clip = videoClips[static_cast<std::size_t>(index)];
  int frame = static_cast<int>(progress * static_cast<float>(clip->Frames()));
  if (sliderValue > kNearTheEnd)
    frame = std::min(frame, clip->Frames() - kSecondsBeforeTheEnd * static_cast<int>(clip->FramesPerSecond()));
  SeekTo(index, std::max(frame, 0));
}

// ---- the scene

void StoryPageUIController::SetupScene(const std::string& episode, std::vector<std::string> headers) {
  if (episode != *StoryPageDataProcessor::s_currentEpisode) StoryPageDataProcessor::ResetProgress();
  *StoryPageDataProcessor::s_currentEpisode = episode;
  *sceneHeaders = std::move(headers);
}

void StoryPageUIController::Fields(FieldList& f) {
  PageUIController::Fields(f);
  f("storyPageDataProcessor", _storyPageDataProcessor)("CanvasRect", CanvasRect)("sectionParent", sectionParent);
  f("videoSectionTemplate", videoSectionTemplate)("gameSectionTemplate", gameSectionTemplate);
}

void StoryPageUIController::OnStart() {
  episode_ = *StoryPageDataProcessor::s_currentEpisode;
  PageUIController::OnStart();
}

std::vector<std::string> StoryPageUIController::FilmHeaders() const {
  std::vector<std::string> films;
  std::ranges::copy_if(*sceneHeaders, std::back_inserter(films), EpisodeUtils::IsVideoSceneHeader);
  return films;
}

Ref<FinalEpisodeScreen> StoryPageUIController::MakeFinalScreen() {
  const auto made = *FinalScreenManager::s_finalStoryScreen;
  return made ? made : FinalScreenManager::InstantiateFinalStoryScreen();
}

void StoryPageUIController::SetupControls() {
  _progressSlider.Init({this, [this](float value) {
                          const auto [section, progress] = _storyPageDataProcessor->GetSectionIndexAndProgress(value);
                          if (!_storySections[static_cast<std::size_t>(section)]->IsGameSection())
                            _storyPageDataProcessor->ProcessStoryFromSliderValue(value);
                          ShowProgress(value);
                        }});
  BuildSections();
  _storyPageDataProcessor->OnStoryEnded = {this, [this] { EndOfPlayback(); }};
  _storyPageDataProcessor->OnPartEnded = {this, &StoryPageUIController::GoOnAfterPart};
  const int film = *StoryPageDataProcessor::s_currentStoryVideoIndex;
  if (film < static_cast<int>(Data().videoClips.size())) Data().StartVideoAt(film, 0);
  else _storyPageDataProcessor->OnLastClipEnded();  // the last thing was a game
}

// To four decimal places; halves go to the even one.
static float PartOf(float width, float whole) { return std::nearbyint(width / whole * 10'000) / 10'000; }

void StoryPageUIController::BuildSections() {
  const auto films = static_cast<float>(Data().videoClips.size()),
             games = static_cast<float>(sceneHeaders->size()) - films;
  const float whole = _progressSlider.SetupWidth(*CanvasRect), game = StorySection::GetCorrectedGameSectionWidth(),
              film = (whole - game * games) / films;
  std::vector<StoryPageDataProcessor::Section> parts;
  for (const std::string& header : *sceneHeaders) {
    const bool isGame = !EpisodeUtils::IsVideoSceneHeader(header);
    const auto section = Copy(isGame ? *gameSectionTemplate : *videoSectionTemplate, sectionParent).Get<StorySection>();
    section->SetWidth(isGame ? game : film);
    _storySections.push_back(section);
    if (isGame) _gamesSections.push_back(section);
    section->Init(header, isGame ? Callback<>(this, [this, header] { LeaveForGame(header); }) : Callback<>());
    parts.push_back({PartOf(isGame ? game : film, whole), !isGame});
  }
  _storyPageDataProcessor->SetupSections(parts);
}

void StoryPageUIController::OnUpdate() {
  if (isGameLaunching || *StoryPageDataProcessor::s_prepareInProgress || !IsShowingProgress()) return;
  SetPosition(_storyPageDataProcessor->GetSliderValue());
}

// ---- the controls

void StoryPageUIController::ShowProgress(float value) {
  const auto [index, progress] = _storyPageDataProcessor->GetSectionIndexAndProgress(value);
  currentSliderSectionIndex = index;
  const auto section = _storySections[static_cast<std::size_t>(index)];
  for (const auto& game : _gamesSections)
    if (game != section) game->Hide();
  section->SetFill(section->IsGameSection() ? 1 : progress);
  if (section->IsGameSection()) {
    Log("SHOW ICON " + std::to_string(progress));
    section->Show();
  }
  FillNeighbourSections();
}

void StoryPageUIController::FillNeighbourSections() {
  for (std::size_t i = 0; i < _storySections.size(); ++i) {
    const int place = static_cast<int>(i) - currentSliderSectionIndex;
    if (place != 0) _storySections[i]->SetFill(place < 0 ? 1 : 0);
  }
}

void StoryPageUIController::OnPaused() {
  for (const auto& game : _gamesSections) game->Show();
}
void StoryPageUIController::OnHidingUI() {
  for (const auto& game : _gamesSections) game->Hide();
}

bool StoryPageUIController::IsScreenTapIgnored() const {
  return PageUIController::IsScreenTapIgnored() || *StoryPageDataProcessor::s_prepareInProgress;
}

void StoryPageUIController::PlayAndHide() {
  Log("Playing video");
  PageUIController::PlayAndHide();
}

void StoryPageUIController::OnSliderReleased(bool isTakenAway) {
  Log("POINTER UP ENDED");
  const auto section = _storySections[static_cast<std::size_t>(currentSliderSectionIndex)];
  if (!section->IsGameSection()) return PlayAndHide();
  if (isTakenAway) {  // nobody has chosen the game: the film waits for "play"
    SetPosition(_storyPageDataProcessor->GetSliderValue());
    return centerButton.Activate(false);
  }
  Log("LAUNCHING GAME REQUEST WHEN TOUCH RELEASED ON ICON");
  LeaveForGame(section->SceneHeader);
}

// ---- games

void StoryPageUIController::GoOnAfterPart() {
  const int film = *StoryPageDataProcessor::s_currentStoryVideoIndex;
  const std::string& next = (*sceneHeaders)[static_cast<std::size_t>(_storyPageDataProcessor->SectionOf(film)) + 1];
  if (EpisodeUtils::IsVideoSceneHeader(next)) return Data().StartVideoAt(film + 1, 0);
  Log("LAUNCHING GAME REQUEST WHEN VIDEO PART ENDED");
  LaunchGame(next, 0);
}

void StoryPageUIController::LeaveForGame(const std::string& sceneHeader) {
  if (isGameLaunching || isLeaving_) return;
  TellLeft();
  LaunchGame(sceneHeader, 0);
}

void StoryPageUIController::LaunchGame(std::string sceneHeader, int gameIndex) {
  if (isLeaving_ || std::exchange(isGameLaunching, true)) return;
  Log("LAUNCHING GAME");
  BlockTouches(true);
  Data().PauseVideo();
  if (uIButtons) uIButtons->PlayClickSound();
  if (sceneHeader.empty()) sceneHeader = GamesData::GetGameSceneHeader(gameIndex);
  gameIndex = GamesData::GetGameIndexFromSceneHeader(sceneHeader);
  // Afterwards the story goes on with the film behind the game.
  const auto place = std::ranges::find(*sceneHeaders, sceneHeader);
  *StoryPageDataProcessor::s_currentStoryVideoIndex =
      static_cast<int>(std::count_if(sceneHeaders->begin(), place, EpisodeUtils::IsVideoSceneHeader));
  *StoryPageDataProcessor::s_currentFrame = 0;
  const MenuItemData game{ItemType::Game, episode_, gameIndex};
  BeginLaunch(game).OnCancel({this, &StoryPageUIController::GoOnWithoutGame});
  (*EpisodeBundleDownloadService::Instance)
      ->LoadGamePack(episode_, gameIndex, {},
                     {nullptr, [game] { MenuItemUtils::ActionWhenPackLoaded(game, {}, true); }}, {});
}

// It could not be fetched: the film behind it waits for "play".
void StoryPageUIController::GoOnWithoutGame() {
  if (isLeaving_) return;
  isGameLaunching = false;
  BlockTouches(false);
  const int next = *StoryPageDataProcessor::s_currentStoryVideoIndex;
  if (next >= static_cast<int>(Data().videoClips.size())) return _storyPageDataProcessor->OnLastClipEnded();
  Data().PauseVideoAt(next, 0);
  SetPosition(_storyPageDataProcessor->GetSliderValue());
  ShowUI(true);
}

}  // namespace menu
