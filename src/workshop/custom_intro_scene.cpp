/*
 * Plays an intro, then downloads the product's bundle behind a progress bar, and leaves. StartGame
 * prepares a hidden bar; SetAnimation starts figure and sound; the figure's end, or its absence,
 * leads to OnEndRigTrigger, which starts the download. Success, failure and unreadable settings
 * all end in Leave, so the intro does not depend on the bundle.
 */
#include "workshop/custom_intro_scene.h"

#include "engine/base/log.h"
#include "engine/screen/canvas_items.h"
#include "toolkit/device/platform.h"
#include "toolkit/sound/sound_effect.h"
#include "workshop/asset_bundle_manager.h"

namespace workshop {

using namespace engine;

static const Registered<CustomIntroScene> kCustomIntroScene("workshop/CustomIntroScene");
static const Registered<IntroSettings> kIntroSettings("workshop/IntroSettings");

void CustomIntroScene::Fields(FieldList& f) {
  shell::InitialSettings::Fields(f);
  f("canvasObject", canvasObject)("progresBarTemplate", progresBarTemplate);
}

void CustomIntroScene::StartGame() {
  progresBar = Copy(*progresBarTemplate, canvasObject);
  progresBar->SetScale(1);
  // Invisible until ShowProgress first hears of progress. A bundle that is opened without any
  // report shows no bar.
  progresBar->GetOrAdd<CanvasGroup>().alpha = 0;
}

Routine CustomIntroScene::SetAnimation() {
  const FigurePlayRef animation = PlayIntro("intro");
  // The download waits for the end of the figure. Without a figure no such event comes, so the
  // last line of this method starts it instead.
  if (animation) animation->onEnd.Add({this, [this](const FigurePlay&) { OnEndRigTrigger(); }});
  if (const ClipPtr background = PlayFromList("bg", audioFiles))
    toolkit::SoundEffect::PlaySound(audioController, background);
  co_await NextFrame();
  if (!animation) OnEndRigTrigger();
}

// What the app ships works without it, so whatever goes wrong holds nobody up.
void CustomIntroScene::OnEndRigTrigger() try {
  const Callback<float> progress(this, &CustomIntroScene::ShowProgress);
  const Callback<> completed(this, &CustomIntroScene::OnDownloadCompleted);
  const Callback<> failed{this, [this] {
                            Log("Download failed");
                            Leave();
                          }};
  // The scenes and the cached flag are dropped: the intro only needs to know that it may go on.
  AssetBundleManager::Instance()->DownloadBundle(
      LoadData<BundlesController>("settings/BundlesController")->productName,
      {.progress = progress, .loaded = [completed](std::vector<std::string>, bool) { completed(); }, .failed = failed});
} catch (const JsonError& error) {
  // Reached when the settings that name the bundle can't be read. No download is under way then,
  // so no callback would come to leave the intro.
  LogWarning(std::string("The product's bundle is not known: ") + error.what());
  Leave();
}

void CustomIntroScene::ShowProgress(float progress) {
  progresBar->Get<CanvasGroup>()->alpha = 1;
  // Progress runs from 0 to 1 and serves directly as the filled part: 0.25 fills a quarter.
  progresBar->Child("progress")->Get<Image>()->fill.amount = progress;
}

void IntroSettings::OnCreated() {
  // On every platform but iOS the object is switched off as soon as this one is made.
  attributionObject->SetActive(toolkit::Utils::GetPlatform() == toolkit::AppPlatform::IOS);
}

}  // namespace workshop
