#include "episodes/cacao/game1/jar.h"

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/fade_all.h"
#include "minigame/kit/home.h"
#include "minigame/multi_touch_manager.h"

namespace cacao::game1 {
namespace {

const Registered<CacaoGame1Mini2> kJar("cacao.game1/CacaoGame1Mini2");

constexpr Colour kChocolate{0.6784314f, 0.44313726f, 0.21568628f, 1};
constexpr int kCracks = 3, kInJar = 159;

}  // namespace

void CacaoGame1Mini2::Fields(FieldList& f) {
  f("bigBean", bigBean)("halfBean", halfBean)("slot", slot)("bgLayer", bgLayer)("brosker", brosker);
  f("round_2_task1", round_2_task1);
  f("round_2_outro3", round_2_outro3)("round_3_task", round_3_task)("round_3_outro", round_3_outro);
  f("beatSound", beatSound)("coverCloseSound", coverCloseSound);
  f("_timerDuration", hint.period);
}

void CacaoGame1Mini2::StartGame() {
  smallBeans = halfBean->Child("beans")->Children();
  halfBean->SetActive(false);
  MultiTouchManager::EnableMultiTouches(true);
}

// ---- the big pod

Task<> CacaoGame1Mini2::ShowBigBean() {
  PlaySoundEffect(_commonGameSounds->AppearanceSoundEffect);
  JumpTo(bigBean, Vec3{}, Camera::Main()->HalfView().y / 2, 1, 1.5f).Ease(Ease::OutSine);
  co_await Seconds(1);
  ScaleTo(bigBean, 1, 1.5f).Ease(Ease::OutBack);
  TintTo(bgLayer, kChocolate, 1.5f);
  co_await Seconds(1.5f);
  things = {bigBean};
  isOpen = true;
  co_await PlayVoiceOver(round_2_task1);
  hint.Start([this] {
    if (!things.empty()) HintController::ShowHintInOnePoinWitoutMoving(things.front()->Position());
  });
}

void CacaoGame1Mini2::Right(Ref<SceneObject> thing) {
  if (thing == bigBean) {
    OnBigBeanTapAction();
  } else {
    std::erase(things, thing);
    ActionOnSmallBeanTarget(thing);
  }
}

Task<> CacaoGame1Mini2::OnBigBeanTapAction() {
  things.clear();  // one crack at a time
  PlaySoundEffect(beatSound);
  FadeTo(bigBean->Child(brokenCount)->Get<Sprite>(), 1, 0.2f);
  ShakePlace(bigBean, {0.12f, 0.08f}, 0.2f);
  co_await Seconds(0.2f);
  StopAllSounds();
  if (++brokenCount == kCracks) {
    ShowHalvedBean();
  } else {
    things = {bigBean};
  }
}

Task<> CacaoGame1Mini2::ShowHalvedBean() {
  halfBean->SetActive(true);
  FadeAll(bigBean, 0, 0.5f);
  FadeAll(halfBean, 1, 0.5f);
  co_await PlayVoiceOver(round_2_outro3);
  hint.Restart();
  bigBean->SetActive(false);
  FadeTo(slot->Child("back")->Get<Sprite>(), 1, 0.5f);
  FadeTo(slot->Child("front")->Get<Sprite>(), 1, 0.5f);
  FadeTo(slot->Child("shadow")->Get<Sprite>(), 1, 0.5f);
  const float quarter = Camera::Main()->HalfView().x / 2;
  MoveXTo(slot, quarter, 0.5f).Ease(Ease::OutBack);
  MoveXTo(halfBean, -quarter, 0.5f).Ease(Ease::OutBack);
  co_await Seconds(1);
  things = smallBeans;
  co_await PlayVoiceOver(round_3_task);
  hint.Restart();
}

// ---- the jar

Task<> CacaoGame1Mini2::ActionOnSmallBeanTarget(Ref<SceneObject> bean) {
  PlaySoundEffect(_commonGameSounds->FliesSoundEffect);
  if (things.empty()) MoveXTo(brosker->Object(), -5.2f, 1.75f).Ease(Ease::Linear);  // he comes with the lid
  bean->Get<Collider>()->SetOn(false);
  const float half = Camera::Main()->HalfView().y;
  const Vec2 over = slot->Position().XY() + Vec2{RandomFloat(-0.1f, 0.1f) * half, 0.5f * half};
  SetOrderOfAll(bean, 200);
  JumpTo(bean, Vec3(over, 0), 0.3f * half, 1, 0.75f).Ease(Ease::Linear);
  ScaleTo(bean, bean->Scale() * 0.9f, 0.75f);
  co_await Seconds(0.75f);
  SetOrderOfAll(bean, kInJar - numOfBeansInBottle++);
  bean->Add<CircleCollider>().radius = 0.42f;
  auto& body = bean->Add<Body>();
  body.kind = BodyKind::Falling;
  body.mass = 50;
  hint.Restart();
  if (numOfBeansInBottle == static_cast<int>(smallBeans.size())) CloseJar();
}

Task<> CacaoGame1Mini2::CloseJar() {
  hint.Stop();
  FadeTo(halfBean->Get<Sprite>(), 0, 0.5f);
  const float x = slot->Position().x;
  for (const auto& bean : smallBeans) MoveXTo(bean, bean->Position().x - x, 0.5f).Ease(Ease::OutSine);
  MoveXTo(slot, 0, 0.5f).Ease(Ease::OutSine);
  co_await Seconds(1);
  PlaySoundEffect(coverCloseSound);
  const auto cover = slot->Child("cover");
  MoveYTo(cover, 0, 0.4f).Ease(Ease::InSine);
  FadeTo(cover->Get<Sprite>(), 1, 0.2f);
  PlaySoundEffect(_commonGameSounds->FinalSoundEffect);
  Celebrate();
  co_await PlayVoiceOver(round_3_outro);
  EndGame();
}

}  // namespace cacao::game1
