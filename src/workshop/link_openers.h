// Older ways to open links outside of the app.
//
// Instead of these the app uses parents/link_opener.h.
#pragma once

#include <memory>
#include <string>

#include "engine/scene/tasks.h"
#include "parents/common_audio_clips.h"

namespace workshop {

// Fewer links, and a click of its own.
class LinkOpenerOld : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnDisabled() override { _canOpenUrl = true; }
  void OnClick(engine::Pointer& pointer) override;
  void OnLinkPressed(std::string urlID);
  engine::Routine OpenUrl(std::string urlID);

  std::shared_ptr<EngineUtils::CommonAudioClips> _commonAudioClips;

 private:
  void PlayClick();
  bool _canOpenUrl = true;
};

// Opens the address that its button names.
class OpenUrl : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f.Does("OnUrlButtonPressed", &OpenUrl::OnUrlButtonPressed); }
  void OnUrlButtonPressed(std::string url);
};

}  // namespace workshop
