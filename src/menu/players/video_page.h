// The player of videos, scene "VideoPlayer": all films of an episode as if they were one.
//
//   VideoPageUIController::SetupScene("ants", VideosData::GetVideoHeaders("ants"));   // then load the scene
#pragma once

#include <string>
#include <vector>

#include "menu/players/player_page.h"

namespace menu {

class VideoPageDataProcessor : public PageDataProcessor {
 public:
  static inline engine::PerRun<std::string> s_currentEpisode;
  static inline engine::PerRun<int> s_currentVideoIndex{0};
  static inline engine::PerRun<int> s_currentFrame{0};
  static inline engine::PerRun<bool> s_isFinished{false};

  void OnCreated() override;
  void PlayVideo() override;
  void PauseVideo() override;

  void SetupPlaylist();
  float GetProgress() const;  // of all films together
  void Seek(float sliderValue);

  engine::Callback<> OnVideosEnded;
  int totalFrames = 0;
  std::vector<int> videoFrameOffsets;  // frames before each film

 protected:
  int& CurrentIndex() override { return *s_currentVideoIndex; }
  int& CurrentFrame() override { return *s_currentFrame; }
  void OnLastClipEnded() override;
  void OnOtherClipEnded() override { StartVideoAt(*s_currentVideoIndex + 1, 0); }
};

class VideoPageUIController : public PageUIController {
 public:
  static inline engine::PerRun<engine::Ref<VideoPageUIController>> Instance;
  static inline engine::PerRun<std::vector<std::string>> sceneHeaders;
  static void SetupScene(const std::string& episode, std::vector<std::string> headers);

  VideoPageUIController() : PageUIController(catalogue::ItemType::Video) {}
  void Fields(engine::FieldList& f) override;
  void OnStart() override;
  void OnUpdate() override;

 protected:
  PageDataProcessor& Data() override { return *_videoPageDataProcessor; }
  bool IsFinished() const override { return *VideoPageDataProcessor::s_isFinished; }
  std::vector<std::string> FilmHeaders() const override { return *sceneHeaders; }
  engine::Ref<FinalEpisodeScreen> MakeFinalScreen() override;
  void SetupControls() override;
  void ShowProgress(float value) override { _videoProgressBar.SetFill(value); }
  bool IsScreenTapIgnored() const override;

 private:
  struct VideoProgressBar {
    void Fields(engine::FieldList& f) { f("bgImageRect", bgImageRect)("fillImageRect", fillImageRect); }
    void SetFill(float value);
    engine::Ref<engine::Rectangle> bgImageRect, fillImageRect;
    float sectionWidth = 0;  // 0: not measured yet
  };

  engine::Ref<VideoPageDataProcessor> _videoPageDataProcessor;
  VideoProgressBar _videoProgressBar;
};

}  // namespace menu
