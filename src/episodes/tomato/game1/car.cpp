#include "engine/physics/colliders.h"
#include "episodes/tomato/game1/game.h"
#include "minigame/actions_utils.h"

namespace tomato::game1 {
namespace {

const Registered<TomatoGame1Car> kCar("tomato.game1/TomatoGame1Car");

constexpr const char* kHandled = "1";  // in this drive

}  // namespace

void TomatoGame1Car::Fields(FieldList& f) {
  f("mainGame", mainGame)("bags", bags)("water", water)("boxes", boxes)("cargo", cargo_)("init-pos", startPos);
  f("end-pos", endPos);
}

bool TomatoGame1Car::IsCollecting() const { return mainGame->stageId == 3; }

void TomatoGame1Car::StartGame() {
  for (const auto& items : {bags, water, boxes})
    for (const auto& item : items) item->SetScale(0);
  Object().SetPosition(startPos->Position().XY());
}

Task<> TomatoGame1Car::MoveCar() {
  constexpr float kDriveSeconds = 7;
  const auto stage = static_cast<std::size_t>(mainGame->stageId);
  currentItems = std::vector{bags, water, boxes, boxes}.at(stage);
  for (const auto& item : currentItems) item->tag = "Untagged";
  if (!IsCollecting())
    for (std::size_t i = 0; i < cargo_.size(); ++i) cargo_[i]->SetActive(i == stage);

  const int engine = PlaySoundEffect(mainGame->truckSound, true);
  co_await Seconds(static_cast<float>(mainGame->truckSound->Seconds()));
  canMove = true;
  Object().SetPosition(startPos->Position().XY());
  co_await MoveTo(Object(), endPos->Position().XY(), kDriveSeconds).Ease(Ease::Linear);
  canMove = false;
  StopSoundEffect(engine);
}

void TomatoGame1Car::OnUpdate() {
  if (!canMove) return;
  const float reach = 0.5f * ActionsUtils::GetScreenSizeInWorld().y;
  for (const auto& item : std::vector(currentItems))
    if (item->tag != kHandled && Distance(item->Position().XY(), Object().Position().XY()) < reach)
      PutItemOnScene(item);
}

Task<> TomatoGame1Car::PutItemOnScene(Ref<SceneObject> currentItem) {
  const Vec2 screen = ActionsUtils::GetScreenSizeInWorld(), place = currentItem->Position().XY();
  currentItem->tag = kHandled;
  if (IsCollecting()) {
    currentItem->Child("box-shadow")->SetActive(false);
  } else {
    co_await Seconds(1.5f);
    currentItem->SetPosition(Object().Position().XY());
  }
  PlaySoundEffect(mainGame->_commonGameSounds->FliesSoundEffect);
  const Vec2 back = Object().Position().XY() - screen * 0.1f;
  ScaleTo(currentItem, IsCollecting() ? 0 : 1, 0.5f);
  co_await JumpTo(currentItem, Vec3(IsCollecting() ? back : place, 0), IsCollecting() ? 2 : 1, 1, 0.5f);
  if (IsCollecting()) Object().Child("cargo-box/fruit")->SetActive(true);
}

}  // namespace tomato::game1
