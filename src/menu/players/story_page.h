// The player of stories, scene "StoryPlayer": films with games between them, on one slider. When a film ends the next
// game opens, and after that the story goes on with the film behind it.
//
//   StoryPageUIController::SetupScene("ants", StoriesData::GetStoryHeaders("ants"));   // then load the scene
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/scene_file.h"
#include "menu/players/player_page.h"
#include "menu/players/story_section.h"

namespace menu {

class StoryPageDataProcessor : public PageDataProcessor {
 public:
  static inline engine::PerRun<engine::Ref<StoryPageDataProcessor>> Instance;

  // Where the story stands. It outlives the scene, for its games have scenes of their own.
  static inline engine::PerRun<std::string> s_currentEpisode;
  static inline engine::PerRun<int> s_currentStoryVideoIndex{0};
  static inline engine::PerRun<int> s_currentFrame{0};
  static inline engine::PerRun<bool> s_isFinished{false};
  static inline engine::PerRun<bool> s_prepareInProgress{false};  // taps on the screen wait until a film has begun
  static void ResetProgress();

  void OnCreated() override;
  void OnLastClipEnded() override;

  // A story is a row of sections: film, game, film... The slider is shared out among them.
  struct Section {
    float width;  // the part of the whole
    bool isFilm;
  };
  void SetupSections(const std::vector<Section>& sections);
  int SectionOf(int film) const { return filmSections_[static_cast<std::size_t>(film)]; }
  std::pair<int, float> GetSectionIndexAndProgress(float sliderValue) const;
  float GetSliderValue() const;  // of the place that is seen now
  void ProcessStoryFromSliderValue(float sliderValue);

  engine::Callback<> OnStoryEnded;
  engine::Callback<> OnPartEnded;            // and there are more
  std::vector<float> sectionsSliderOffsets;  // where each one begins

 protected:
  int& CurrentIndex() override { return *s_currentStoryVideoIndex; }
  int& CurrentFrame() override { return *s_currentFrame; }
  void OnOtherClipEnded() override { OnPartEnded(); }
  engine::Task<> PrepareClip(Then then, engine::CancelToken token) override;

 private:
  float SectionEnd(int section) const;
  std::vector<int> filmSections_;
};

class StoryPageUIController : public PageUIController {
 public:
  static inline engine::PerRun<engine::Ref<StoryPageUIController>> Instance;
  static inline engine::PerRun<std::vector<std::string>> sceneHeaders;
  // A story other than the last one begins at its start.
  static void SetupScene(const std::string& episode, std::vector<std::string> headers);

  StoryPageUIController() : PageUIController(catalogue::ItemType::Story) {}
  void Fields(engine::FieldList& f) override;
  void OnCreated() override { *Instance = this; }
  void OnStart() override;
  void OnUpdate() override;

  void LaunchGame(std::string sceneHeader, int gameIndex);  // by its header, or without one by its number

 protected:
  PageDataProcessor& Data() override { return *_storyPageDataProcessor; }
  bool IsFinished() const override { return *StoryPageDataProcessor::s_isFinished; }
  std::vector<std::string> FilmHeaders() const override;
  engine::Ref<FinalEpisodeScreen> MakeFinalScreen() override;
  void SetupControls() override;
  void ShowProgress(float value) override;
  void OnSliderReleased(bool isTakenAway) override;
  void PlayAndHide() override;
  void OnPaused() override;
  void OnHidingUI() override;
  bool IsScreenTapIgnored() const override;

 private:
  void BuildSections();
  void GoOnAfterPart();
  void FillNeighbourSections();
  void LeaveForGame(const std::string& sceneHeader);
  void GoOnWithoutGame();

  engine::Ref<StoryPageDataProcessor> _storyPageDataProcessor;
  engine::Ref<engine::Rectangle> CanvasRect;
  std::shared_ptr<const engine::Template> videoSectionTemplate, gameSectionTemplate;
  engine::Ref<engine::SceneObject> sectionParent;
  std::vector<engine::Ref<StorySection>> _storySections, _gamesSections;  // all of them, and the games among them
  int currentSliderSectionIndex = 0;
  bool isGameLaunching = false;
};

}  // namespace menu
