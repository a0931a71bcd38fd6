#include "episodes/cacao/game2/game.h"

#include "engine/screen/animator.h"
#include "minigame/kit/fade_all.h"
#include "minigame/kit/first_of.h"
#include "minigame/kit/steps.h"
#include "minigame/multi_touch_manager.h"

namespace cacao::game2 {
namespace {

const Registered<CacaoGame2> kGame("cacao.game2/CacaoGame2");

// From the tap until it reaches the cup, in seconds.
float SoundDelay(const std::string& item) {
  if (item == "milk") return 0.5f;
  if (item == "cacao") return 0.8f;
  if (item == "marshmallow") return 1;
  return 0.1f;
}

constexpr Colour kCocoa{0.69f, 0.45f, 0.27f, 1};

}  // namespace

void CacaoGame2::Fields(FieldList& f) {
  f("items", things)("brosker", brosker)("bubble", bubble)("listOnBubble", listOnBubble);
  f("animatedItems", animatedItems);
  f("hotChocolate", hotChocolate)("Smoke", Smoke)("ingredientsSound", ingredientsSound)("intro", intro)("outro", outro);
  f("round_intros", round_intros)("round_tasks", round_tasks);
  f("_timerDuration", hint.period);
}

void CacaoGame2::StartGame() {
  bubble->SetScale(0);
  for (const auto& picture : listOnBubble) picture->SetScale(0);
}

Task<> CacaoGame2::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await PlayVoiceOver(intro);
  for (std::size_t i = 0; i < listOnBubble.size(); ++i) {
    const auto picture = listOnBubble[i], item = Named(things, picture->name);
    if (i > 0) {
      co_await PlayVoiceOver(round_intros.at(i));
      PlayVoiceOver(round_tasks.at(i));
    }
    ShowBubble(picture);
    if (i == 0) {
      co_await Seconds(0.5f);
      SayInTurn({round_intros[0], round_tasks[0]}, [this] { return isOpen; });
    }
    co_await Tapped(item);
    co_await PutIn(item, ingredientsSound.at(i));
    picture->SetScale(0);
  }
  Smoke->SetActive(true);
  Celebrate();
  co_await PlayVoiceOver(outro);
  EndGame();
}

void CacaoGame2::ShowBubble(Ref<SceneObject> picture) {
  PlaySoundEffect(_commonGameSounds->AppearSoundEffect);
  picture->SetScale(1);
  ScaleTo(bubble, 1, 0.5f).Ease(Ease::OutBack);
  brosker->Play(0, "think", kLoop);
}

void CacaoGame2::HideBubble() {
  ScaleTo(bubble, 0, 0.5f).Ease(Ease::InBack);
  brosker->Play(0, "fun");
  brosker->Queue(0, "idle", kLoop);
}

Task<> CacaoGame2::PutIn(Ref<SceneObject> item, ClipPtr sound) {
  PlaySoundEffect(_commonGameSounds->GetSoundEffect);
  FadeAll(item, 0, 0.4f);
  co_await Seconds(0.2f);
  PlaySoundWithDelay(sound, SoundDelay(item->name));
  Named(animatedItems, item->name)->Get<Animator>()->Play("animation");
  if (item->name == "milk") {
    co_await Seconds(0.7f);
    MoveBy(hotChocolate->Object(), {0, hotChocolate->Size().y / 2}, 0.5f);
  }
  if (item->name == "cacao") TintTo(hotChocolate, kCocoa, 1.5f).Delay(0.6f);
  HideBubble();
  co_await Seconds(1);
}

Task<> CacaoGame2::PlaySoundWithDelay(ClipPtr audioClip, float delay) {
  co_await Seconds(delay);
  PlaySoundEffect(audioClip);
}

}  // namespace cacao::game2
