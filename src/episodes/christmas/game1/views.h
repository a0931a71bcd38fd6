// What is seen of a round: somebody who thinks of a thing, the things themselves and the tree.
#pragma once

#include "engine/physics/colliders.h"
#include "engine/pictures/sprite.h"
#include "engine/screen/figure_actor.h"
#include "episodes/christmas/game1/settings.h"
#include "minigame/game_audio_manager.h"

namespace christmas::game1 {
using namespace minigame;

// ---- the thought bubble. Its parts float in one after the other, and out in the opposite order.

struct BubbleElement {
  void Fields(FieldList& f);
  static Task<> ShowAsync(BubbleElement element);
  static Task<> HideAsync(BubbleElement element, bool isInstant);
  static Task<> FadeAsync(BubbleElement element, float endValue, Vec3 position);

  Ref<engine::Sprite> Sprite;
  Ref<SceneObject> StartPosition, EndPosition;  // hidden, shown
  float Delay = 0, Duration = 0;                // seconds
};

class BubbleView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override { HideAsync(true); }

  Task<> ShowAsync(PictureRef itemSprite);
  Task<> HideAsync(bool isInstant);

  Ref<Sprite> _itemSpriteRenderer;
  std::vector<BubbleElement> _elements;
};

// ---- who thinks

class CharacterView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnPointerDown(Pointer&) override;  // says hello

  Task<> InitAsync();  // thinks of something
  Task<> PlayRightAsync();

  CharacterType _characterType = CharacterType::Pexo;
  Ref<Actor> _rigAnimation;
  std::string _idleAnimation = "idle", _tapAnimation = "tap", _thinkAnimation = "think", _rightAnimation = "right";

 private:
  Task<> PlayAnimationSequenceAsync(std::string primary, std::string secondary);
};

// ---- what happens to a thing when it is found

class AppearanceBase : public Component {
 public:
  virtual void Show() = 0;
  virtual void Hide() = 0;
};

class AppearanceFade : public AppearanceBase {  // it pulses, and something begins to shine
 public:
  void Fields(FieldList& f) override { f("_duration", _duration)("_scaleCoef", _scaleCoef)("_sprites", _sprites); }
  void Show() override;
  void Hide() override;

  float _duration = 0.3f, _scaleCoef = 1.15f;
  std::vector<Ref<Sprite>> _sprites;
};

class AppearanceJump : public AppearanceBase {
 public:
  void Fields(FieldList& f) override { f("_duration", _duration)("_target", _target); }
  void Show() override;
  void Hide() override {}

  float _duration = 0.7f;
  Ref<SceneObject> _target;
};

// Something with a way of its own: places within its parent, one after the other.
struct MoveElement {
  Ref<SceneObject> Element;
  std::vector<Vec3> Path;
  void Fields(FieldList& f) { f("Element", Element)("Path", Path); }
};

class AppearanceMove : public AppearanceBase {  // its pieces go where they belong
 public:
  void Fields(FieldList& f) override { f("_duration", _duration)("_moveElements", _moveElements); }
  void Show() override;
  void Hide() override;

  float _duration = 0.25f;  // seconds for each piece of the way
  std::vector<MoveElement> _moveElements;

 private:
  Task<> Walk(MoveElement element);
};

// ---- a thing that can be tapped

class ItemView : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override { _appearance->Hide(); }
  void OnPointerDown(Pointer&) override { (*OnClick)(this); }

  void ChangeState(bool active) { active ? _appearance->Show() : _appearance->Hide(); }
  void SetClickable(bool clickable) { _boxCollider2D->SetOn(clickable); }

  static inline PerRun<Event<Ref<ItemView>>> OnClick;  // of all things of the scene
  std::string ItemName;
  Ref<BoxCollider> _boxCollider2D;
  Ref<AppearanceBase> _appearance;
};

// ---- the tree. Its lamps go on when all has been found.

class TreeView : public Component {
 public:
  void Fields(FieldList& f) override { f("_lamps", _lamps)("_duration", _duration); }
  void OnCreated() override { _lamps->SetAlpha(0); }
  Task<> Activate();

  Ref<Sprite> _lamps;
  float _duration = 0.8f;
};

}  // namespace christmas::game1
