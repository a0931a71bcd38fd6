// The moves that all figures share: poses between keys, read from content/figures/moves.json.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// What a move turns, lifts or squashes. Angles in degrees, clockwise; lengths in the figure's own units.
enum class FigureJoint {
  None = -1,
  Body,
  Head,
  NearArm,
  NearForearm,
  FarArm,
  FarForearm,
  NearLeg,
  NearSquash,
  FarLeg,
  FarSquash,
  Up,
  Tail,
  Ears,
  Stride,
  Tilt,
  Stretch,
  Hop,  // of a picture without limbs
  Count
};
FigureJoint FigureJointNamed(const std::string& name);  // "nearArm"; throws when there is none

struct FigurePose {
  std::array<float, static_cast<std::size_t>(FigureJoint::Count)> values{};
  float& operator[](FigureJoint joint) { return values[static_cast<std::size_t>(joint)]; }
  float operator[](FigureJoint joint) const {
    return joint == FigureJoint::None ? 0 : values[static_cast<std::size_t>(joint)];
  }
};
FigurePose Lerp(const FigurePose& a, const FigurePose& b, float t);

struct FigureFace {
  std::string eyes = "open", mouth = "smile";
};

// Something that happens at a moment of a move: "step1" when a foot comes down.
struct FigureEvent {
  std::string name, text;
};

struct FigureMove {
  struct Key {
    float seconds = 0;
    FigurePose pose;
  };
  struct Moment {
    float seconds = 0;
    FigureEvent event;
  };
  enum class Way { Round, Ends, Stays };

  float seconds = 1;
  Way way = Way::Round;
  bool even = false;                      // moves evenly between the keys, or else eases in and out
  bool mirrored = false;                  // looks the other way
  std::vector<Key> keys;                  // of the limbs
  std::vector<Key> thingKeys;             // of a picture without limbs
  std::vector<std::string> eyes, mouths;  // shown in turn
  std::vector<Moment> moments;
  std::string holds;  // a picture in the hand

  // `played` counts on over all passes.
  FigurePose PoseAt(double played, bool loops) const;
  FigureFace FaceAt(double played, bool loops) const;
};

FigurePose StandingPose();

// None when nobody knows the name.
const FigureMove* FindFigureMove(const std::string& name);
// An unknown name gets a cheer when it plays once, else quiet standing.
const FigureMove& FigureMoveFor(const std::string& name, bool loops);

}  // namespace engine
