#include "episodes/littering/game1/environment.h"

#include "toolkit/device/screen_utils.h"

namespace littering::game1 {
namespace {

using EngineUtils::ScreenUtils::ScreenHeight;

const Registered<LitteringGame1Enviroment> kEnviroment("littering.game1/LitteringGame1Enviroment");

constexpr float kWalkSeconds = 5, kLastPanSeconds = 3, kWalkInSeconds = 2.5f;
constexpr float kStride = 1.4f;  // how far a figure of scale 1 gets in one round of its walk, in units

// Its feet go as fast as it does.
void Walk(Ref<Actor> friendOfOurs, float x, float seconds) {
  SceneObject& object = friendOfOurs->Object();
  const float size = std::fabs(object.Scale().x), way = x - object.Position().x;
  object.SetScale({size, object.Scale().y});
  friendOfOurs->Play(kTrack, "walk", kLoop)->timeScale = way / seconds * Figure::Seconds("walk") / (kStride * size);
  MoveXTo(object, x, seconds).Ease(Ease::Linear);
}

}  // namespace

Task<> LitteringGame1Enviroment::MoveToNextScene(int number) {
  const auto scene = gameScenes[static_cast<std::size_t>(number)], place = scene->Child("pexo");
  Walk(pexo, place->Position().x, kWalkSeconds);
  MoveTo(cameraTr, scene->Position().XY(), kWalkSeconds);
  co_await Seconds(kWalkSeconds);
  pexo->Play(kTrack, "idle", kLoop);
  pexo->Object().SetScale(pexo->Object().Scale() * place->Scale());
}

Task<> LitteringGame1Enviroment::MoveToFinalScene(int number) {
  const float way = ScreenHeight(1.2f);
  for (const auto& rig : endRigs) {
    rig->Object().SetActive(false);
    rig->Object().SetPosition(rig->Object().Position() - Vec3{way, 0, 0});
  }
  MoveTo(cameraTr, gameScenes[static_cast<std::size_t>(number)]->Position().XY(), kLastPanSeconds);
  co_await Seconds(kLastPanSeconds - 0.3f);
  for (const auto& rig : endRigs) {
    rig->Object().SetActive(true);
    Walk(rig, rig->Object().Position().x + way, kWalkInSeconds);
  }
  co_await Seconds(kWalkInSeconds);
  for (const ClipPtr& joy : {funPexo, emotion1, emotion2}) PlaySoundEffect(joy);
  for (const auto& rig : endRigs) {
    rig->Play(kTrack, "fun")->timeScale = RandomFloat(1, 1.2f);
    rig->Queue(kTrack, "idle", kLoop);
  }
}

void LitteringGame1Enviroment::OnStart() {
  prevPosCamera = cameraTr->Position().x;
  WaterWave();
}

// ---- what never stands still

void LitteringGame1Enviroment::OnUpdate() {
  const float camera = cameraTr->Position().x, way = (prevPosCamera - camera) / 15;
  prevPosCamera = camera;
  cloudBig->SetPosition(cloudBig->Position() + Vec3{way, 0, 0});
  field->SetPosition(field->Position() + Vec3{2 * way, 0, 0});
  MoveClouds();
}

void LitteringGame1Enviroment::MoveClouds() {
  const float camera = cameraTr->Position().x, farAway = ScreenHeight(1.5f);
  for (const auto& cloud : clouds->Children()) {
    const Vec3 place = cloud->Position();
    const float x = place.x - FrameSeconds() * RandomFloat(0.5f, 0.8f);
    cloud->SetPosition(Vec2{x < camera - farAway ? camera + farAway : x, place.y});
  }
}

Task<> LitteringGame1Enviroment::WaterWave() {
  const auto strips = water->Children();
  for (std::size_t i = 0; i < strips.size(); ++i) {
    WaterMove(strips[i]);
    if (i % 2 == 0) co_await Seconds(0.2f);
  }
}

Task<> LitteringGame1Enviroment::WaterMove(Ref<SceneObject> strip) {
  while (true) {
    const float way = ScreenHeight(RandomFloat(0.2f, 0.4f));
    co_await MoveBy(strip, {way, 0}, RandomFloat(2.5f, 3)).Ease(Ease::InOutSine);
    co_await MoveBy(strip, {-way, 0}, RandomFloat(2.5f, 3)).Ease(Ease::InOutSine);
  }
}

void LitteringGame1Enviroment::Fields(FieldList& f) {
  f("gameScenes", gameScenes)("endRigs", endRigs)("pexo", pexo)("cameraTr", cameraTr);
  f("funPexo", funPexo)("emotion1", emotion1)("emotion2", emotion2);
  f.Child("clouds", clouds).Child("cloud_big", cloudBig).Child("bg_ground", field).Child("water", water);
}

}  // namespace littering::game1
