/*
 * Reads the shared moves into lists of timed key poses and works out the pose and face that a move
 * shows at a given time. The table is built on the first call that needs it and isn't changed
 * afterwards, so the pointers handed out stay valid. While it is read, a move can copy an earlier
 * one and change parts of it, which makes the order of reading matter. Limbs and limbless pictures
 * have separate key lists, and PoseAt joins them into one pose.
 */
#include "engine/pictures/figure_moves.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/pictures/figure_shapes.h"

namespace engine {
namespace {

constexpr float kSyllableSeconds = 0.12f;  // a speaking mouth changes that often

// In the order of FigureJoint, because FigureJointNamed turns a name's index straight into the
// joint.
constexpr std::array<const char*, static_cast<std::size_t>(FigureJoint::Count)> kJointNames = {
    "body",      "head", "nearArm", "nearForearm", "farArm", "farForearm", "nearLeg", "nearSquash", "farLeg",
    "farSquash", "up",   "tail",    "ears",        "stride", "tilt",       "stretch", "hop"};

void ExchangeNearAndFar(FigurePose& pose) {
  using enum FigureJoint;
  std::swap(pose[NearArm], pose[FarArm]);
  std::swap(pose[NearForearm], pose[FarForearm]);
  std::swap(pose[NearLeg], pose[FarLeg]);
  std::swap(pose[NearSquash], pose[FarSquash]);
}

// A row is [seconds, value, value...], and its values go to the joints from `first` on. With Tilt
// as the first, [0.5, 10, 2] gives Tilt 10 and Stretch 2 at half a second, and Hop stays 0. More
// values than there are joints left make at() throw.
std::vector<FigureMove::Key> ReadKeys(const Json& json, FigureJoint first) {
  std::vector<FigureMove::Key> keys;
  for (const Json& row : json.Items()) {
    FigureMove::Key key;
    auto joint = static_cast<std::size_t>(first);
    for (std::size_t i = 0; i < row.Items().size(); ++i) {
      const auto number = static_cast<float>(row.Items()[i].Number());
      if (i == 0) key.seconds = number;
      else key.pose.values.at(joint++) = number;
    }
    keys.push_back(key);
  }
  return keys;
}

// A single number goes to all keys, a list is dealt out in turn: [5, -5] on three keys gives 5,
// -5, 5.
void Set(std::vector<FigureMove::Key>& keys, const std::string& joint, const Json& to) {
  for (std::size_t i = 0; i < keys.size(); ++i)
    keys[i].pose[FigureJointNamed(joint)] =
        static_cast<float>(to.IsList() ? to.Items()[i % to.Items().size()].Number() : to.Number());
}

// Keys and moments keep their share of the move: going from 2 seconds to 1, a key at 1.5 lands on
// 0.75. The old length must not be 0.
void ChangeLength(FigureMove& move, float seconds) {
  const float factor = seconds / move.seconds;
  for (auto* keys : {&move.keys, &move.thingKeys})
    for (auto& key : *keys) key.seconds *= factor;
  for (auto& moment : move.moments) moment.seconds *= factor;
  move.seconds = seconds;
}

// Needs at least one key, sorted by time. Outside the keys the nearest pose holds. The next key is
// strictly later than `seconds` and the one before is not, so the division below can't be by zero.
FigurePose Between(const std::vector<FigureMove::Key>& keys, float seconds, bool even) {
  const auto next = std::find_if(keys.begin(), keys.end(), [&](const auto& key) { return key.seconds > seconds; });
  if (next == keys.begin()) return keys.front().pose;
  if (next == keys.end()) return keys.back().pose;
  const auto& before = *std::prev(next);
  const float t = (seconds - before.seconds) / (next->seconds - before.seconds);
  // Easing slows down near both keys: a quarter of the way in time is about 0.16 of the way in
  // pose.
  return Lerp(before.pose, next->pose, even ? t : t * t * (3 - 2 * t));
}

struct Moves {
  std::map<std::string, FigureMove> byName;
  std::map<std::string, std::string> otherNames;
  FigurePose standing;

  Moves() {
    // A stretch of 1 is the natural height; the 0 of an empty pose would flatten a picture.
    standing[FigureJoint::Stretch] = 1;
    try {
      Read(FigureData("moves"));
    } catch (const std::exception& e) {
      LogError(std::string("Figures can't move: ") + e.what());
    }
    // FigureMoveFor falls back on "idle" without a check, so there has to be one with a key in
    // both lists even when the file couldn't be read.
    if (!byName.contains("idle")) byName["idle"].keys = byName["idle"].thingKeys = {{0, standing}};
  }

  void Read(const Json& json) {
    // The right side is evaluated before byName[name] makes its entry, so the table is still empty
    // while the first move is read; ReadMove recognises that move by this.
    for (const auto& [name, move] : json["moves"].Members()) byName[name] = ReadMove(move, json["faces"]);
    for (const auto& [name, others] : json["names"].Members())
      for (const Json& other : others.Items()) otherNames[other.Text()] = name;
  }

  FigureMove ReadMove(const Json& json, const Json& faces) {
    FigureMove move;
    if (const Json* like = json.Find("like")) {
      // The move copied from must have been read already, or at() throws and reading stops there.
      move = byName.at(like->Text());
    } else {
      move.seconds = static_cast<float>(json["seconds"].Number());
      const std::string way = json["way"].Text();
      move.way = way == "ends"    ? FigureMove::Way::Ends
                 : way == "stays" ? FigureMove::Way::Stays
                                  : FigureMove::Way::Round;
      move.even = json.FlagOr("even", false);
      move.keys = ReadKeys(json["keys"], FigureJoint::Body);
      move.thingKeys = ReadKeys(json["thing"], FigureJoint::Tilt);
      // The order counts: the second half must be there before the ends are added, and AddEnds
      // needs the standing pose that the first move provides.
      if (json.FlagOr("halves", false)) AddOtherHalf(move);
      if (byName.empty()) SetStanding(move);
      AddEnds(move);
    }
    // Comes before the events, whose times are already those of the new length; copied moments are
    // scaled along with the keys.
    if (const Json* seconds = json.Find("seconds")) ChangeLength(move, static_cast<float>(seconds->Number()));
    for (const auto& [joint, to] : json["set"].IsNull() ? Json::Object{} : json["set"].Members())
      SetMiddle(move, joint, to);
    if (const Json* face = json.Find("face")) ReadFace(move, faces[face->Text()]);
    if (const Json* events = json.Find("events")) {
      move.moments.clear();
      for (const Json& event : events->Items()) {  // [seconds, name] or [seconds, name, text]
        const auto& parts = event.Items();
        move.moments.push_back(
            {static_cast<float>(parts.at(0).Number()), {parts.at(1).Text(), parts.size() > 2 ? parts[2].Text() : ""}});
      }
    }
    move.mirrored = json.FlagOr("mirrored", move.mirrored);
    move.holds = json.TextOr("holds", move.holds);
    return move;
  }

  // The second step of a walk is the first with near and far limbs exchanged: keys at 0 and 0.25
  // of a one-second move give two more at 0.5 and 0.75. The count is taken beforehand because the
  // list grows in the loop.
  static void AddOtherHalf(FigureMove& move) {
    for (std::size_t i = 0, count = move.keys.size(); i < count; ++i) {
      auto key = move.keys[i];
      key.seconds += move.seconds / 2;
      ExchangeNearAndFar(key.pose);
      move.keys.push_back(key);
    }
  }

  // The first move is the quiet one: others begin and end where it begins.
  void SetStanding(const FigureMove& move) {
    standing = move.keys.front().pose;
    for (const auto joint : {FigureJoint::Tilt, FigureJoint::Stretch, FigureJoint::Hop})
      standing[joint] = move.thingKeys.front().pose[joint];
  }

  void AddEnds(FigureMove& move) const {
    for (auto* keys : {&move.keys, &move.thingKeys}) {
      // A round closes with its own first pose, so that the next pass starts without a jump.
      if (move.way == FigureMove::Way::Round) {
        keys->push_back({move.seconds, keys->front().pose});
      } else {
        if (keys->front().seconds > 0) keys->insert(keys->begin(), {0, standing});
        if (move.way == FigureMove::Way::Ends) keys->push_back({move.seconds, standing});
      }
    }
  }

  // The ends of a move that begins and ends standing keep their pose.
  static void SetMiddle(FigureMove& move, const std::string& joint, const Json& to) {
    auto& keys = move.keys;
    // Used as 0 or 1 keys to leave out at each end. A round leaves out none, so its closing key is
    // set too; a list closes the round when its length divides the number of the other keys.
    const bool fromStanding = move.way != FigureMove::Way::Round, toStanding = move.way == FigureMove::Way::Ends;
    std::vector<FigureMove::Key> middle(keys.begin() + fromStanding, keys.end() - toStanding);
    Set(middle, joint, to);
    std::copy(middle.begin(), middle.end(), keys.begin() + fromStanding);
  }

  // The first name is for the eyes, the rest are mouths. FaceAt takes a remainder by the number of
  // mouths, so a face needs at least one.
  static void ReadFace(FigureMove& move, const Json& face) {
    move.eyes = {face.Items().at(0).Text()};
    move.mouths.clear();
    for (std::size_t i = 1; i < face.Items().size(); ++i) move.mouths.push_back(face.Items()[i].Text());
  }
};

const Moves& AllMoves() {
  static const Moves moves;
  return moves;
}

}  // namespace

FigureJoint FigureJointNamed(const std::string& name) {
  const auto found = std::find(kJointNames.begin(), kJointNames.end(), name);
  if (found == kJointNames.end()) throw std::runtime_error("a figure has no joint \"" + name + "\"");
  return static_cast<FigureJoint>(found - kJointNames.begin());
}

FigurePose Lerp(const FigurePose& a, const FigurePose& b, float t) {
  FigurePose pose;
  for (std::size_t i = 0; i < pose.values.size(); ++i) pose.values[i] = Lerp(a.values[i], b.values[i], t);
  return pose;
}

FigurePose FigureMove::PoseAt(double played, bool loops) const {
  float at = static_cast<float>(loops ? std::fmod(played, seconds) : std::min(played, static_cast<double>(seconds)));
  if (loops && way == Way::Stays) at = seconds;  // who sits on and on doesn't get up in between
  FigurePose pose = Between(keys, at, even);
  const FigurePose thing = Between(thingKeys, at, even);
  // These three have keys at times of their own, so they are worked out separately and replace
  // what the limb keys say.
  for (const auto joint : {FigureJoint::Tilt, FigureJoint::Stretch, FigureJoint::Hop}) pose[joint] = thing[joint];
  return pose;
}

FigureFace FigureMove::FaceAt(double played, bool loops) const {
  // A move that ends standing gives the face back when it is over; one that stays keeps it.
  if (eyes.empty() || (way == Way::Ends && !loops && played >= seconds)) return {};
  // Counts on over all passes: after 0.3 seconds the index is 2, the third of three mouths.
  return {eyes.front(), mouths[static_cast<std::size_t>(played / kSyllableSeconds) % mouths.size()]};
}

FigurePose StandingPose() { return AllMoves().standing; }

const FigureMove* FindFigureMove(const std::string& name) {
  const Moves& moves = AllMoves();
  // Another name is followed once, and before the moves themselves are searched.
  const auto other = moves.otherNames.find(name);
  const auto found = moves.byName.find(other == moves.otherNames.end() ? name : other->second);
  if (found != moves.byName.end()) return &found->second;
  // Names that merely contain "sleep" share that move; the comparison keeps a missing "sleep" from
  // calling itself forever.
  return name.find("sleep") != std::string::npos && name != "sleep" ? FindFigureMove("sleep") : nullptr;
}

const FigureMove& FigureMoveFor(const std::string& name, bool loops) {
  if (const FigureMove* known = FindFigureMove(name)) return *known;
  const FigureMove* cheer = loops ? nullptr : FindFigureMove("fun");
  return cheer ? *cheer : *FindFigureMove("idle");
}

}  // namespace engine
