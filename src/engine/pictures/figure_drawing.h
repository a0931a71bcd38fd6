// What a figure is made of: bones, slots in drawing order, the parts that can hang in them, and skins.
// Heroes are drawn from content/figures/; any other picture becomes a figure that hops and tilts as a whole.
// Everything here is in picture units, y up; the origin stands on the ground between the feet.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/pictures/figure_moves.h"
#include "engine/pictures/pictures.h"
#include "engine/scene/fields.h"

namespace engine {

struct FigureBone {
  std::string name;
  int parent = -1;  // always an earlier one
  Vec2 at;
  Vec2 scale{1, 1};
  float turned = 0;  // degrees, clockwise, whatever the pose

  // What a pose does to it.
  FigureJoint turns = FigureJoint::None, lifts = FigureJoint::None, stretches = FigureJoint::None;
  float turnsBy = 1, liftsBy = 1;  // times the pose's value
  FigureJoint squashes = FigureJoint::None;
  float length = 1;   // of a limb that gets shorter
  float strideX = 0;  // where a leg stands while walking; 0: where it always does

  float reach = 0;  // how far a game can move it; 0: anywhere
};

struct FigureSlot {
  enum class Shows { Own, Eyes, Eyeball, Mouth };
  std::string name;
  int bone = 0;
  Vec2 middle;               // of what hangs there, from the bone
  Shows shows = Shows::Own;  // when nothing else is asked for
};

// One picture at its place on the bone.
struct FigurePart {
  PictureRef picture;  // none: nothing is there
  Affine place;
  Colour tint = kWhite;
};

// Which part hangs in which slot. Slots that a skin doesn't name keep what the figure has by itself.
struct FigureSkin {
  std::string name;
  std::map<std::string, std::string> parts;  // slot -> part; an empty one takes away
  void Add(const FigureSkin& other) {
    for (const auto& [slot, part] : other.parts) parts[slot] = part;
  }
};

class FigureDrawing {
 public:
  // "pexo" or "figures/pexo"; any other name is a picture, such as "things/honeybee".
  static std::shared_ptr<const FigureDrawing> Load(const std::string& name);
  virtual ~FigureDrawing() = default;

  float Scale() const { return scale_; }
  const std::vector<FigureBone>& Bones() const { return bones_; }
  const std::vector<FigureSlot>& Slots() const { return slots_; }
  int FindBone(const std::string& name) const;  // -1 when there is none
  int FindSlot(const std::string& name) const;

  // "own" is what the figure wears at home, "bare" nothing, "base-shirt" and "base-pants" its own clothes one by one,
  // and each garment is one: "boots", "blue-boots". Several at once: "own+boots". None when nobody knows one of them.
  virtual const FigureSkin* FindSkin(const std::string& name) const;

  // Makes the pixels for the figure as it stands and for its faces. `scale`: the largest at which it will be shown.
  // False when there was nothing to do. `onlyOne`: of one part, the next that lacks them.
  bool Prepare(float scale, bool onlyOne = false) const;

  // None when the slot can't show such a part. Items in a hand are found by the names of things: "key".
  const FigurePart* FindPart(int slot, const std::string& name) const;

 protected:
  virtual FigurePart MakePart(int slot, const std::string& name) const;  // without a picture: there is none

  std::string name_;
  float scale_ = 1;
  std::vector<FigureBone> bones_;
  std::vector<FigureSlot> slots_;

 private:
  mutable std::map<std::pair<int, std::string>, FigurePart> parts_;  // made when first asked for
};
using FigureDrawingRef = std::shared_ptr<const FigureDrawing>;
template <>
FigureDrawingRef LoadAsset<FigureDrawing>(const std::string& path);

// A thing as it lies in a hand, not larger than that allows; or so many times as large.
FigurePart HeldThing(PictureRef picture, float times = 1);

}  // namespace engine
