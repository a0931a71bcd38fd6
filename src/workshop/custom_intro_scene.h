// An intro that fetches the product's own bundle behind a progress bar before it leaves. The app ships what its menu needs,
// and begins with the IntroScene of shell/intro.h instead.
#pragma once

#include "shell/intro.h"

namespace workshop {

class CustomIntroScene : public shell::InitialSettings {
 public:
  void Fields(engine::FieldList& f) override;
  void StartGame() override;
  engine::Routine SetAnimation() override;

 private:
  void OnEndRigTrigger();
  void ShowProgress(float progress);
  void OnDownloadCompleted() { Leave(); }

  engine::Ref<engine::SceneObject> canvasObject, progresBar;
  std::shared_ptr<const engine::Template> progresBarTemplate;
};

// Keeps the object of an attribution service for the store that wants it. The app tells such things by itself: see
// engagement/analytics_sender.h.
class IntroSettings : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("attributionObject", attributionObject); }
  void OnCreated() override;

 private:
  engine::Ref<engine::SceneObject> attributionObject;
};

}  // namespace workshop
