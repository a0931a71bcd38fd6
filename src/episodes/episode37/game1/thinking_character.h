// Somebody who thinks of a thing, and puts it on when it is found.
#pragma once

#include "engine/pictures/sprite.h"
#include "engine/scene/tasks.h"
#include "engine/screen/figure_actor.h"
#include "episodes/episode37/game1/settings.h"

namespace episode37::game1 {

struct CustomAttachment {
  void Fields(FieldList& f) { f("SlotName", SlotName)("AttachmentName", AttachmentName); }
  std::string SlotName, AttachmentName;  // where on the figure, and what is seen there
};

struct SlotSettings {
  void Fields(FieldList& f) { f("ItemType", ItemType)("Attachments", Attachments); }
  enum ItemType ItemType = ItemType::Hat;
  std::vector<CustomAttachment> Attachments;
};

class ThinkingCharacter : public Component {
 public:
  void Fields(FieldList& f) override;
  void OnCreated() override;
  void OnPointerDown(Pointer&) override;
  void BlockTouch(bool blocked) { _isTouchBlocked = blocked; }

  Task<> PlayBubbleAnimation(Iteration iteration);  // thinks of what is wanted
  void HideBubble();
  void PlayCorrectReaction(ItemType type);
  void WearItem(ItemType type);
  void PlayWrongReaction();

 private:
  void PlayTapAnimation();
  Task<> React(ClipPtr clip, std::string move);  // unless it does so already
  void Move(const std::string& name);

  Ref<Actor> _skeletonAnimation;
  Ref<SceneObject> _bubble;
  Ref<Sprite> _bubbleSpriteRenderer;
  float _scaleDuration = 0.4f, _fadeDuration = 0.3f;
  std::vector<SlotSettings> _slotSettings;
  std::shared_ptr<GameSettings> _settings;
  std::shared_ptr<GameAudio> _audio;
  bool _isBusy = false, _isTouchBlocked = false;
};

}  // namespace episode37::game1
