#include "episodes/cheater/game1/game.h"

#include <cmath>
#include <map>

#include "engine/physics/colliders.h"
#include "engine/scene/camera.h"
#include "engine/scene/path_shape.h"
#include "minigame/actions_utils.h"
#include "minigame/hint_controller.h"
#include "minigame/kit/any_of.h"
#include "minigame/kit/fade_all.h"
#include "minigame/multi_touch_manager.h"

namespace cheater::game1 {
namespace {

const Registered<CheaterGame1> kGame("cheater.game1/CheaterGame1");

constexpr const char* kBusy = "busy-object";            // the cannon during a shot
constexpr const char* kInstalled = "object-installed";  // a colour that is done

// The cannon's angle for each colour, and the sine of half of it, by which the aim is judged.
struct Aim {
  float rotationValueBySlot, angleBySlot;
};
const std::map<std::string, Aim> kAims{
    {"red", {0.71f, 94}}, {"yellow", {0.43f, 53}}, {"purple", {0.06f, 8}}, {"blue", {-0.6f, 290}}};
constexpr float kTolerance = 1.0f / 9;
constexpr float kDropSeconds = 0.3f;  // into a hole that has caught it

constexpr float kDegrees = 57.29578f;
float AngleTo(Vec2 from, Vec2 to) {  // at which its upper side points there: from -90 to 270
  const Vec2 way = from - to;
  return std::atan2(way.y, way.x) * kDegrees + 90;
}

}  // namespace

void CheaterGame1::Fields(FieldList& f) {
  f("gun", gun)("fennaly", fennaly)("pointsParent", pointsParent)("staticBallsParent", staticBallsParent);
  f("trajectorySprites", trajectorySprites)("intro", intro)("outro", outro)("compliments", compliments);
  f("try_agains", try_agains)("gunLoadSound", gunLoadSound)("gunShootSound", gunShootSound);
  f("_recentTouchOnlyInput", _recentTouchOnlyInput)("_timerDuration", hint.period);
}

Task<> CheaterGame1::Introduction() {
  MultiTouchManager::EnableMultiTouches(true);
  co_await Seconds(0.5f);
  co_await PlayVoiceOver(intro);
  co_await PrepareBallInGun();
  gameStarted = true;
  hint.Start([this] { ShowHint(); });
}

// Any colour that is still to do comes out of the rack and into the cannon.
Task<> CheaterGame1::PrepareBallInGun() {
  if (gameStarted) co_await Seconds(0.5f);
  const auto holder = gun->Child("gun");
  std::vector<Ball> balls;
  for (const auto& ball : holder->Children())
    if (pointsParent->Child(ball->name)->tag != kInstalled) balls.push_back(ball);
  if (balls.empty()) {
    FinalAction();
    co_return;
  }

  const Ball original = AnyOf(balls);
  for (const auto& ball : balls) FadeAll(staticBallsParent->Child(ball->name), ball == original ? 0 : 1, 0.3f);
  const Ball ball = Copy(original, Ref<SceneObject>(Object()));
  ball->SetPosition(original->Position());
  ball->SetAngle(gun->Angle());
  ball->SetParent(gun);
  ScaleTo(ball, 0.4f, 0.3f);
  MoveLocalTo(ball, holder->LocalPosition(), 0.3f);
  PlaySoundEffect(gunLoadSound);
  co_await Seconds(0.3f);
  activeBall = ball;
}

// ---- aiming

void CheaterGame1::OnUpdate() {
  Fly();
  if (!gameStarted || !activeBall || gun->tag == kBusy) return;
  const auto& input = _recentTouchOnlyInput;
  if (!input->MostRecentTouchActive()) return;
  hint.Restart();
  const Touch touch = input->MostRecentTouch();
  const Vec2 finger = Camera::Main()->ToWorld(touch.place);
  gun->SetAngle(AngleTo(gun->Position().XY(), finger));
  if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
    FadeOut();
    Shoot(finger);
  } else if (!isAiming_) {
    FadeIn();
  }
}

void CheaterGame1::FadeIn() {
  isAiming_ = true;
  const Colour colour = activeBall->Child("face")->Get<Sprite>()->colour;
  for (const auto& dot : trajectorySprites) {
    dot->colour = colour.WithAlpha(dot->Alpha());
    FadeTo(dot, 1, 0.25f);
  }
}

void CheaterGame1::FadeOut() {
  isAiming_ = false;
  for (const auto& dot : trajectorySprites) FadeTo(dot, 0, 0.25f).Delay(0.1f);
}

bool CheaterGame1::IsAimedAtItsHole(Vec2 finger) const {
  const auto hole = pointsParent->Child(activeBall->name)->Child("hole");
  if (hole->Get<Collider>()->Contains(finger)) return true;
  const float aim = std::sin(AngleTo(gun->Position().XY(), finger) / 2 / kDegrees);
  return std::fabs(kAims.at(activeBall->name).rotationValueBySlot - aim) < kTolerance;
}

// ---- shots

void CheaterGame1::Shoot(Vec2 finger) {
  const Ball ball = activeBall;
  const bool isGuided = IsAimedAtItsHole(finger);
  activeBall = nullptr;
  gun->tag = kBusy;
  isGuided ? MoveToTarget(ball) : ShootBall(ball);
}

void CheaterGame1::Leave(Ball ball, float turnSeconds) {
  PlaySoundEffect(gunShootSound);
  ball->SetParent(Object());
  ScaleTo(ball, 0.3f, 0.4f).Delay(0.1f);
  TurnBy(ball->Child("face"), -360, turnSeconds).Ease(Ease::Linear).Loops(-1, Loop::Add);
}

Task<> CheaterGame1::MoveToTarget(Ball ball) {
  const auto point = pointsParent->Child(ball->name);
  point->tag = kInstalled;
  const float angle = kAims.at(ball->name).angleBySlot, seconds = angle / 90 * 0.5f;
  TurnTo(gun, angle, seconds);
  co_await Seconds(seconds);
  PrepareBallInGun();
  Leave(ball, 0.5f);
  co_await Seconds(0.1f);
  FadeTo(point->Child("light")->Get<Sprite>(), 1, 0.2f);

  const Path& road = point->Child("road")->Get<PathShape>()->InWorld();
  const float speed = 2 * ActionsUtils::GetScreenSizeInWorld().y;
  const float rolls = (Distance(ball->Position().XY(), road.Vertex(0)) + road.Length()) / speed;
  const float shrinks = 3 * road.Length() / static_cast<float>(road.Count() - 1) / speed;  // over the last three steps
  ScaleBy(ball, {-0.3f, -0.3f}, shrinks).Delay(rolls - shrinks);
  co_await MoveAlong(ball, {road.Vertices().begin(), road.Vertices().end()}, rolls).Ease(Ease::Linear);
  Destroy(ball);
  gun->tag = "Untagged";
  hint.Restart();
  Arrived(point->Child("hole"));
}

Task<> CheaterGame1::ShootBall(Ball ball) {
  Leave(ball, 0.7f);
  co_await Seconds(0.1f);
  const float angle = gun->Angle() / kDegrees;
  speed_ = Vec2{-std::sin(angle), std::cos(angle)} * 1.4f * ActionsUtils::GetScreenSizeInWorld().x;
  flying_ = ball;
  co_await Seconds(1);
  PrepareBallInGun();
  co_await Seconds(1);
  flying_ = nullptr;
  Destroy(ball);
  gun->tag = "Untagged";
  hint.Restart();
}

// An open hole catches what flies past. Only its own colour stays there.
void CheaterGame1::Fly() {
  if (!flying_) return;
  const Ball ball = flying_;
  ball->SetPosition(ball->Position().XY() + speed_ * FrameSeconds());
  for (const auto& point : pointsParent->Children()) {
    const auto hole = point->Child("hole");
    const float reach = 0.2f * ActionsUtils::GetScreenSizeInWorld().y;
    if (point->tag == kInstalled || Distance(hole->Position().XY(), ball->Position().XY()) >= reach) continue;
    Drop(ball, hole);
    if (point->name == ball->name) {
      point->tag = kInstalled;
      FadeTo(point->Child("light")->Get<Sprite>(), 1, 0.1f);
      Arrived(hole, kDropSeconds);
    } else {
      PlaySoundEffect(_commonSounds->WrongSoundEffect);
      PlayVoiceOver(AnyOf(try_agains));
    }
    return;
  }
}

void CheaterGame1::Drop(Ball ball, Ref<SceneObject> hole) {
  flying_ = nullptr;
  KillTweens(ball);
  ScaleTo(ball, 0, kDropSeconds);
  MoveTo(ball, hole->Position().XY(), kDropSeconds);
}

// ---- in the hole

void CheaterGame1::Arrived(Ref<SceneObject> hole, float seconds) {
  FadeTo(hole->Child("hole-cover")->Get<Sprite>(), 1, 0.2f).Delay(seconds);
  fennaly->React("fun");
  PlayVoiceOver(AnyOf(compliments));
}

Task<> CheaterGame1::FinalAction() {
  hint.Stop();
  co_await Seconds(1);
  Celebrate();
  co_await PlayVoiceOver(outro);
  EndGame();
}

void CheaterGame1::ShowHint() {
  if (activeBall) HintController::ShowHint(gun, pointsParent->Child(activeBall->name)->Child("hole"), 0.5f, 1);
}

}  // namespace cheater::game1
