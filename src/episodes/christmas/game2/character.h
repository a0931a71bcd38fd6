// Somebody who wants to be dressed. A thought bubble shows what is wanted; with the right piece the character puts it on
// and is happy, with a wrong one a little sad, and whoever is tapped says hello.
//
//   character->ShowBubble(round, {});
//   co_await character->OnRightClothDragged(ClothType::Hat);   // wears it, and has been happy about it
#pragma once

#include <optional>

#include "engine/screen/figure_actor.h"
#include "episodes/christmas/game2/settings.h"
#include "minigame/draggable_element.h"
#include "minigame/kit/thought_bubble.h"

namespace christmas::game2 {
using namespace minigame;
using minigame::CommonDragAndDropSystem::CommonDraggableElement;

class GameController;

// Dresses a figure, in the order hat, shirt, pants, shoes. A shirt and pants take off what was worn in their place.
class SkinChanger {
 public:
  SkinChanger(Ref<Actor> rig, std::shared_ptr<CharacterSettings> settings);
  void WearCloth(ClothType type);

 private:
  FigureSkin Together(const char* name, std::initializer_list<ClothType> types) const;
  void AddSkinPart(FigureSkin& skin, ClothType type) const;
  void ApplySkin(const FigureSkin& skin);

  Ref<Actor> rig_;
  std::shared_ptr<CharacterSettings> settings_;
  FigureSkin skinBasic_, skinAddShirt_, skinAddPants_;
  FigureSkin combinedSkin_;  // worn now
};

// Moves a figure, and lets it stand quietly again after each move.
class RigAnimator : public Component {
 public:
  void Setup(Ref<Actor> rig);
  bool IsAnimationPlaying() const { return isAnimatorBusy_; }           // other than standing quietly
  AnimationType CurrentAnimation() const { return currentAnimation_; }  // the last one asked for

  Task<> PlayAnimation(AnimationType type, bool loop = false);  // ends with the move, or when another one replaces it
  static AnimationType GetRightClothAnimation(ClothType type) {
    return type == ClothType::Hat ? AnimationType::RightHat : AnimationType::RightClothes;
  }

 private:
  Ref<Actor> rig_;
  AnimationType currentAnimation_ = AnimationType::None;
  bool isAnimatorBusy_ = false;
  CancelSource replaced_;
};

// On the area where a character can be tapped.
class CharacterInput : public Component {
 public:
  void OnPointerDown(Pointer&) override;
  void BlockTouch(bool status) { _touchBlocked = status; }
  Event<> ActionOnPointerDown;
  bool _touchBlocked = false;
};

class CharacterController : public Component {
 public:
  void Fields(FieldList& f) override;
  void Setup(Ref<GameController> gameController, std::shared_ptr<GameSettings> gameSettings);

  Ref<CommonDraggableElement> GetRightItem(int index) const { return _rightItems.at(static_cast<std::size_t>(index)); }
  void BlockTouch(bool status) { _inputHandler->BlockTouch(status); }

  void ShowBubble(int iterationIndex, Callback<> onItemAppear);
  Task<> HideBubble() { return _bubble->Hide(); }

  Task<> OnRightClothDragged(ClothType clothType);
  void OnWrongClothDragged();
  void OnFinalAnimation() { rigAnimator_->PlayAnimation(AnimationType::Fun); }
  void OnTap();

  Ref<Actor> _rig;
  std::shared_ptr<CharacterSettings> _settings;
  std::shared_ptr<CharacterReaction> _characterSFX;
  Ref<ThoughtBubble> _bubble;
  Ref<CharacterInput> _inputHandler;
  std::vector<Ref<CommonDraggableElement>> _rightItems;  // what it wants, one piece for each iteration

 private:
  std::optional<SkinChanger> skinChanger_;
  Ref<RigAnimator> rigAnimator_;
  bool isItemRegistered_ = false;  // it has its piece of this iteration
  Ref<GameController> gameController_;
  std::shared_ptr<GameSettings> gameSettings_;
};

}  // namespace christmas::game2
