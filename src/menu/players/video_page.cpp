#include "menu/players/video_page.h"

#include <algorithm>

#include "catalogue/videos_data.h"
#include "engagement/analytics_setup.h"
#include "engine/base/log.h"
#include "engine/machine/device.h"

namespace menu {

using namespace engine;

static const Registered<VideoPageDataProcessor> kVideoPageDataProcessor("menu/VideoPageDataProcessor");
static const Registered<VideoPageUIController> kVideoPageUIController("menu/VideoPageUIController");

constexpr int kSecondsBeforeTheEnd = 3;  // a finger at the end of the slider comes no nearer

// ---- the films

void VideoPageDataProcessor::OnCreated() {
  *s_currentVideoIndex = 0;
  *s_currentFrame = 0;
  *s_isFinished = false;
}

void VideoPageDataProcessor::SetupPlaylist() {
  for (const FilmClipPtr& clip : videoClips) {
    videoFrameOffsets.push_back(totalFrames);
    totalFrames += clip->Frames();
  }
}

void VideoPageDataProcessor::PlayVideo() {
  KeepScreenOn(true);
  PageDataProcessor::PlayVideo();
}

void VideoPageDataProcessor::PauseVideo() {
  KeepScreenOn(false);
  PageDataProcessor::PauseVideo();
}

void VideoPageDataProcessor::OnLastClipEnded() {
  const std::string& episode = *s_currentEpisode;
  KeepScreenOn(false);
  *s_isFinished = true;
  Log("VIDEO FINISHED: " + episode);
  engagement::AnalyticsSetup::SendEventEpisodeCompleted(episode, catalogue::ItemType::Video);
  catalogue::VideosData::SaveAsJustCompleted(episode);
  OnVideosEnded();
}

float VideoPageDataProcessor::GetProgress() const {
  const int frame = videoFrameOffsets[static_cast<std::size_t>(*s_currentVideoIndex)] + PlayedFrame();
  return static_cast<float>(frame) / static_cast<float>(std::max(totalFrames, 1));
}

void VideoPageDataProcessor::Seek(float sliderValue) {
  int frame = static_cast<int>(static_cast<float>(totalFrames) * sliderValue);
  if (frame >= totalFrames) {
    const double rate = videoClips[static_cast<std::size_t>(*s_currentVideoIndex)]->FramesPerSecond();
    frame = std::max(totalFrames - kSecondsBeforeTheEnd * static_cast<int>(rate), 0);
  }
  const auto next = std::ranges::upper_bound(videoFrameOffsets, frame);
  const auto index = static_cast<int>(next - videoFrameOffsets.begin()) - 1;
  SeekTo(index, frame - videoFrameOffsets[static_cast<std::size_t>(index)]);
}

// ---- the scene

void VideoPageUIController::SetupScene(const std::string& episode, std::vector<std::string> headers) {
  *VideoPageDataProcessor::s_currentEpisode = episode;
  *sceneHeaders = std::move(headers);
}

void VideoPageUIController::Fields(FieldList& f) {
  PageUIController::Fields(f);
  f("videoPageDataProcessor", _videoPageDataProcessor)("videoProgressBar", _videoProgressBar);
}

void VideoPageUIController::OnStart() {
  *Instance = this;
  episode_ = *VideoPageDataProcessor::s_currentEpisode;
  PageUIController::OnStart();
}

Ref<FinalEpisodeScreen> VideoPageUIController::MakeFinalScreen() {
  const auto made = *FinalScreenManager::s_finalVideoScreen;
  return made ? made : FinalScreenManager::InstantiateFinalVideoScreen();
}

void VideoPageUIController::SetupControls() {
  _progressSlider.Init({this, [this](float value) {
                          ShowProgress(value);
                          _videoPageDataProcessor->Seek(value);
                        }});
  _videoPageDataProcessor->SetupPlaylist();
  _videoPageDataProcessor->OnVideosEnded = {this, [this] { EndOfPlayback(); }};
  Data().StartVideoAt(0, 0);
}

void VideoPageUIController::OnUpdate() {
  if (IsShowingProgress()) SetPosition(_videoPageDataProcessor->GetProgress());
}

bool VideoPageUIController::IsScreenTapIgnored() const {
  const bool isIgnored = PageUIController::IsScreenTapIgnored();
  if (isIgnored) Log("BLOCKED");
  return isIgnored;
}

void VideoPageUIController::VideoProgressBar::SetFill(float value) {
  if (sectionWidth == 0) sectionWidth = bgImageRect->Size().x;
  FillBar(*fillImageRect, sectionWidth, value);
}

}  // namespace menu
