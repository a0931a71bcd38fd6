// The animals that come into the sea, and the friend who is glad about each of them.
#pragma once

#include <string>
#include <vector>

#include "engine/screen/figure_actor.h"
#include "minigame/game_audio_manager.h"

namespace seacreatures::game2 {
using namespace minigame;

struct RigsSettings {
  std::string OutAnimation, ActionAnimation, IdleAnimation;  // one after the other
  float AppearDelay = 0, SoundDelay = 0;                     // seconds
  std::string PupilsLeft, PupilsRight;                       // bones
  void Fields(FieldList& f) {
    f("OutAnimation", OutAnimation)("ActionAnimation", ActionAnimation)("IdleAnimation", IdleAnimation);
    f("AppearDelay", AppearDelay)("SoundDelay", SoundDelay)("PupilsLeft", PupilsLeft)("PupilsRight", PupilsRight);
  }
};

struct ItemPlaceSound {
  std::string ItemName;
  ClipPtr AudioClip;
  void Fields(FieldList& f) { f("ItemName", ItemName)("AudioClip", AudioClip); }
};

class ItemsRigsController : public Component {
 public:
  void Fields(FieldList& f) override;
  Task<> ActivateItemRig(std::string rigName);
  Task<> LookAt(Vec2 position, float duration);  // all but the one that comes

 private:
  std::vector<Ref<Actor>> _itemRigs;  // found by the names of their objects, and switched off until they come
  RigsSettings _rigsSettings;
  std::vector<ItemPlaceSound> PlaceSounds;
  Ref<Actor> CurrentRig;
};

class CharacterHandsController : public Component {
 public:
  void Fields(FieldList& f) override;
  Task<> ShowHands(std::string rigName);  // for as long as they move

 private:
  std::vector<Ref<Actor>> _characterHands;  // one for each animal, of the same name
  Ref<SceneObject> character;               // is there when they are not
  Ref<ItemsRigsController> _itemsRigsController;
};

}  // namespace seacreatures::game2
