// The sounds of the guessing game, and what can be thought of in it.
#pragma once

#include <string>
#include <vector>

#include "engine/pictures/pictures.h"
#include "engine/scene/audio.h"
#include "engine/scene/fields.h"

namespace christmas::game1 {
using namespace engine;

// kNames below lists the names in this order, so a new value needs its name at the same index:
// Tulma is 2 in both.
enum class CharacterType { Pexo, Brosker, Tulma };

struct CharacterSounds {
  void Fields(FieldList& f);
  // The type is written with its namespace because the member has the same name and hides it
  // within the struct.
  game1::CharacterType CharacterType = game1::CharacterType::Pexo;
  ClipPtr ThinkSound, RightSound, TapSound;
};

struct GameSounds {
  void Fields(FieldList& f);
  ClipPtr IntroVoice, OutroVoice, TaskVoice;
  ClipPtr ItemRight, ItemWrong, BubbleAppear;
  std::vector<CharacterSounds> CharacterSoundsArray;
};

struct ItemSettings {
  void Fields(FieldList& f) { f("ItemName", ItemName)("SilhouetteSprite", SilhouetteSprite); }
  std::string ItemName;
  PictureRef SilhouetteSprite;
};

struct ItemSettingsConfig {
  void Fields(FieldList& f) { f("ItemSettingsArray", ItemSettingsArray); }
  std::vector<ItemSettings> ItemSettingsArray;
};

}  // namespace christmas::game1

template <>
struct engine::EnumNames<christmas::game1::CharacterType> {
  static constexpr const char* kNames[] = {"Pexo", "Brosker", "Tulma"};
};
