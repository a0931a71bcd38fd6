/*
 * Plays keyframed animations, read from JSON, on a scene object and the objects below it. Reading
 * turns each named state into tracks, one per property and object, plus timed calls, and throws on
 * bad data, so that playing can rely on sorted, non-empty keys. Play picks a state and Begin looks
 * up the objects of its tracks; from then on each late step sets the values for the time played
 * and makes the calls that are due. Setters and calls may start another state in the middle of
 * this, which the loops notice by a changed begun_.
 */
#include "engine/screen/animator.h"

#include <algorithm>
#include <array>
#include <optional>

#include "engine/base/kept.h"
#include "engine/base/log.h"
#include "engine/machine/content.h"
#include "engine/pictures/sprite.h"
#include "engine/scene/camera.h"
#include "engine/scene/paths.h"
#include "engine/scene/tweens.h"
#include "engine/screen/canvas.h"
#include "engine/screen/figure_actor.h"

namespace engine {
namespace {

const Registered<Animator> kAnimator("Animator");

// ---- what can be animated

using KeyValues = std::array<float, 4>;

// The first component found in this order takes the value, the others keep theirs. A CanvasGroup
// takes part only for alpha; a whole colour passes it by and goes to the CanvasItem.
void SetColour(SceneObject& object, const KeyValues& to, bool alphaOnly) {
  const auto set = [&](Colour& colour) {
    colour = alphaOnly ? colour.WithAlpha(to[0]) : Colour{to[0], to[1], to[2], to[3]};
  };
  if (const auto sprite = object.Get<Sprite>()) set(sprite->colour);
  else if (const auto figure = object.Get<FigureSprite>()) set(figure->colour);
  else if (const auto group = object.Get<CanvasGroup>(); group && alphaOnly) group->alpha = to[0];
  else if (const auto item = object.Get<CanvasItem>()) set(item->colour);
}

void SetOrder(SceneObject& object, const KeyValues& to) {
  const int order = static_cast<int>(std::lround(to[0]));
  if (const auto group = object.Get<SortingGroup>()) group->order = order;
  else if (const auto drawn = object.Get<Drawn>()) drawn->order = order;
}

struct Animatable {
  const char* name;
  int least, most;  // how many values a key has; a single one of two counts for both
  bool jumps;       // changes at its keys, not between them
  void (*set)(SceneObject& object, const KeyValues& to);
};
// The member name in the JSON picks the row, so a new property needs nothing but a row here.
// Tracks keep references into this table. A setter gets four numbers whatever the key held; those
// not given are 0.
constexpr Animatable kAnimatables[] = {
    {"at", 2, 2, false,
     [](SceneObject& o, const KeyValues& to) {
       if (const auto area = o.Get<Rectangle>()) area->SetAnchoredPlace({to[0], to[1]});
       else o.SetLocalPosition(Vec2{to[0], to[1]});
     }},
    {"angle", 1, 1, false, [](SceneObject& o, const KeyValues& to) { o.SetLocalAngle(to[0]); }},
    {"scale", 1, 2, false, [](SceneObject& o, const KeyValues& to) { o.SetScale(Vec2{to[0], to[1]}); }},
    {"card", 1, 1, false, [](SceneObject& o, const KeyValues& to) { o.SetCardTurn(to[0]); }},
    {"colour", 1, 4, false, [](SceneObject& o, const KeyValues& to) { SetColour(o, to, false); }},
    {"alpha", 1, 1, false, [](SceneObject& o, const KeyValues& to) { SetColour(o, to, true); }},
    {"order", 1, 1, true, SetOrder},
    {"camera", 1, 1, false,
     [](SceneObject& o, const KeyValues& to) {
       if (const auto camera = o.Get<Camera>()) camera->size = to[0];
     }},
    {"active", 1, 1, true, [](SceneObject& o, const KeyValues& to) { o.SetActive(to[0] != 0); }},
};

// ---- one value over time

struct AnimationKey {
  float seconds = 0;
  KeyValues values{};
  // Empty: the value follows the curve through all keys instead.
  std::optional<Ease> ease;  // how the value comes here
};

// One property of one object over time. The constructor throws unless there is a key and the times
// ascend; End and At count on both.
class AnimationTrack {
 public:
  AnimationTrack(std::string path, const Animatable& what, const Json& json) : path(std::move(path)), what(what) {
    for (const Json& key : json.Items()) keys_.push_back(ReadKey(key));
    if (keys_.empty()) throw JsonError("needs a key");
    if (!std::ranges::is_sorted(keys_, {}, &AnimationKey::seconds)) throw JsonError("its keys must be sorted by time");
    for (std::size_t i = 0; i < curves_.size(); ++i) {
      std::vector<CurveKey> curve;
      for (const AnimationKey& key : keys_) curve.push_back({key.seconds, key.values[i]});
      curves_[i] = ValueCurve(std::move(curve));
    }
  }

  float End() const { return keys_.back().seconds; }
  KeyValues At(float seconds) const {
    // Finds the first key strictly later than the time. Of several keys at the same time the last
    // one therefore counts, and the division below is never by zero. Before the first key its
    // values hold, after the last key the last ones.
    const auto next = std::ranges::upper_bound(keys_, seconds, {}, &AnimationKey::seconds);
    if (next == keys_.begin()) return next->values;
    const AnimationKey& before = *std::prev(next);
    if (next == keys_.end() || what.jumps) return before.values;
    KeyValues values;
    // With keys at 1 and 3, second 1.5 gives 0.25. The ease belongs to the later key.
    const float part = (seconds - before.seconds) / (next->seconds - before.seconds);
    for (std::size_t i = 0; i < values.size(); ++i)
      values[i] =
          next->ease ? Lerp(before.values[i], next->values[i], Eased(*next->ease, part)) : curves_[i].At(seconds);
    return values;
  }

  std::string path;  // of the object, from the animator's own
  const Animatable& what;

 private:
  AnimationKey ReadKey(const Json& json) const {
    Json::List row = json.Items();
    AnimationKey key;
    // Only a text after at least one value is an ease; in a row of two, the text is the value
    // itself, a colour.
    if (row.size() > 2 && row.back().IsText()) {
      FieldOf<Ease>::Read(key.ease.emplace(), row.back(), {});
      row.pop_back();
    }
    if (row.size() == 2 && row[1].IsText()) {
      Colour colour;
      FieldOf<Colour>::Read(colour, row[1], {});
      row = {row[0], colour.r, colour.g, colour.b, colour.a};
    }
    // An empty row gives -1 and fails here too, so row[0] exists below. A colour written as text
    // counts as four values.
    const int count = static_cast<int>(row.size()) - 1;
    if (count < what.least || count > what.most) throw JsonError("a key is [seconds, value], found " + json.Write());
    key.seconds = static_cast<float>(row[0].Number());
    // Flags become 1 and 0, which lets "active" be written with true and false.
    for (int i = 0; i < count; ++i)
      key.values[i] = row[i + 1].IsFlag() ? row[i + 1].Flag() : static_cast<float>(row[i + 1].Number());
    if (count == 1) key.values[1] = key.values[0];
    return key;
  }

  std::vector<AnimationKey> keys_;
  std::array<ValueCurve, 4> curves_;
};

struct AnimationCall {
  float seconds;
  std::string call;  // "/game:GoatArrived", from the animator's own object
};

}  // namespace

struct Animation {
  std::string state, clip;
  float seconds = 0;
  bool loops = false;
  std::vector<AnimationTrack> tracks;
  std::vector<AnimationCall> calls;
};
struct Animations {
  std::vector<Animation> all;
};

// ---- files

namespace {

void ReadTracks(Animation& state, const std::string& path, const Json& json) {
  for (const auto& [key, value] : json.Members()) {
    const auto what = std::ranges::find_if(kAnimatables, [&](const Animatable& one) { return one.name == key; });
    if (what == std::end(kAnimatables)) throw JsonError("\"" + key + "\" can't be animated");
    try {
      state.tracks.emplace_back(path, *what, value);
    } catch (const JsonError& e) {
      // Each level puts its place in front, as in "animation Idle: Head: alpha: needs a key".
      throw JsonError((path.empty() ? "" : path + ": ") + key + ": " + e.what());
    }
  }
}

// Members without a meaning of their own here are taken as tracks of the animator's own object, so
// a misspelt one ends in the error that it can't be animated.
Animation ReadState(const std::string& name, const Json& json) {
  Animation state{name, json.TextOr("clip", name), 0, json.FlagOr("loops", false), {}, {}};
  Json::Object own;
  for (const auto& member : json.Members())
    if (const std::string& key = member.first; key == "below")
      for (const auto& [path, tracks] : member.second.Members()) ReadTracks(state, path, tracks);
    else if (key == "calls")
      for (const Json& call : member.second.Items())
        state.calls.push_back({static_cast<float>(call.Items().at(0).Number()), call.Items().at(1).Text()});
    else if (key != "clip" && key != "loops" && key != "seconds") own.push_back(member);
  ReadTracks(state, "", own);
  for (const auto& track : state.tracks) state.seconds = std::max(state.seconds, track.End());
  for (const auto& call : state.calls) state.seconds = std::max(state.seconds, call.seconds);
  if (!std::ranges::is_sorted(state.calls, {}, &AnimationCall::seconds))
    throw JsonError("its calls must be sorted by time");
  // A given length wins over the computed one. With the last key at 0.8 and "seconds" at 1, a loop
  // rests for 0.2 before it starts again.
  state.seconds = static_cast<float>(json.NumberOr("seconds", state.seconds));
  return state;
}

AnimationsRef ReadAnimations(const Json& json) {
  auto animations = std::make_shared<Animations>();
  for (const auto& [name, state] : json.Members()) try {
      animations->all.push_back(ReadState(name, state));
    } catch (const std::exception& e) {
      throw JsonError("animation " + name + ": " + e.what());
    }
  return animations;
}

}  // namespace

template <>
AnimationsRef LoadAsset<Animations>(const std::string& path) {
  static Kept<std::string, const Animations> loaded;
  return loaded.Get(path, [&] { return ReadAnimations(ReadContentAsJson(path + ".json")); });
}

// Text is a path, resolved from the place of the field; anything else but null is the animations
// themselves, written in place.
void FieldOf<AnimationsRef>::Read(AnimationsRef& v, const Json& j, const ReadPlace& place) {
  v = j.IsNull() ? nullptr : j.IsText() ? LoadAsset<Animations>(place.Resolve(j.Text())) : ReadAnimations(j);
}

// ---- playing

void Animator::Fields(FieldList& f) { f("animations", animations)("plays", plays).Does("Play", &Animator::Play); }

// Of several states with the same name the last one wins. An unknown name is only logged, and what
// was playing goes on. Playing the current state again starts it from 0.
void Animator::Play(const std::string& state) {
  const Animation* found = nullptr;
  if (animations)
    for (const Animation& one : animations->all)
      if (one.state == state) found = &one;
  if (!found) return LogError(Describe() + " has no animation \"" + state + "\"");
  // Points at one state but shares ownership of the whole set, so the state outlives a change of
  // animations.
  playing_ = {animations, found};
  // While the animator isn't working, the state is only remembered; OnEnabled begins it.
  waits_ = !IsWorking();
  if (!waits_) Begin();
}

// A state chosen while switched off comes before plays, because playing_ is already set.
void Animator::OnEnabled() {
  if (!playing_ && !plays.empty()) return Play(plays);
  if (std::exchange(waits_, false)) return Begin();
  // Moves the start by the length of the pause: begun at 10, stopped at 12 and on again at 15
  // gives 13, again 2 seconds ago.
  since_ += World::Now().Time() - stoppedAt_;  // goes on where it was
}

void Animator::OnDisabled() {
  stoppedAt_ = World::Now().Time();
  if (!IsOn()) {  // whoever waited for the end of the clip finds it at its end
    const double now = Played();
    Show(now);
    if (playing_) MakeCalls(now);
    return;
  }
  // With plays empty, playing_ stays and OnEnabled continues it.
  if (!plays.empty()) playing_ = nullptr;  // its object was switched off: the next time it begins anew
}

// Counting begun_ up stops any Show or MakeCalls loop still running further up the stack. The
// objects are looked up only here, so a child that is added later stays unanimated until the next
// Begin.
void Animator::Begin() {
  ++begun_;
  since_ = World::Now().Time();
  calls_ = 0;
  animated_.clear();
  for (const AnimationTrack& track : playing_->tracks) {
    // A missing child still gets its empty entry, as animated_ and tracks share their indexes;
    // Show skips it.
    animated_.push_back(track.path.empty() ? Ref(Object()) : Object().Child(track.path));
    if (!animated_.back()) LogError(Describe() + ", " + playing_->state + ": there is no " + track.path);
  }
  // The first values show at once, without waiting for the next late step.
  Show(0);
}

// Late steps come after component steps, tweens, tasks and routines, so animated values replace
// what those set in the same frame. Showing first lets the calls find the object in its new state.
void Animator::OnLateUpdate() {
  if (!playing_) return;
  const double now = Played();
  Show(now);
  MakeCalls(now);
}

void Animator::Show(double seconds) {
  // The copy keeps the tracks alive if a setter replaces playing_.
  const auto shown = playing_;
  if (!shown) return;
  const double length = shown->seconds;
  const bool repeats = shown->loops && length > 0;
  // With a length of 2, second 5 shows 1 in a loop and 2, the end, otherwise.
  const auto at = static_cast<float>(repeats ? std::fmod(seconds, length) : std::min(seconds, length));
  const int begun = begun_;
  for (std::size_t i = 0; i < shown->tracks.size() && begun == begun_; ++i)  // what it switches on may play another one
    if (const auto object = animated_[i]) shown->tracks[i].what.set(*object, shown->tracks[i].At(at));
}

// Makes all calls due up to the given time, in order, also several after a long frame. calls_
// counts on through the rounds of a loop: with 2 calls, a calls_ of 5 means round 2, call 1; at
// 0.5 in a clip of 1.5 seconds it is due at 3.5.
void Animator::MakeCalls(double until) {
  const auto playing = playing_;
  const std::size_t count = playing ? playing->calls.size() : 0;
  const int begun = begun_;
  while (count > 0 && begun == begun_ && IsWorking()) {  // a call may end or change all this
    const auto round = static_cast<double>(calls_ / count);
    const AnimationCall& call = playing->calls[calls_ % count];
    // Only loops with a length have further rounds; with a length of 0 every round would be due at
    // once and this would not end.
    if (round > 0 && (!playing->loops || playing->seconds <= 0)) return;
    if (round * playing->seconds + call.seconds > until) return;
    // Counted before the call, so that one that throws isn't repeated and one that begins another
    // state leaves its fresh count at 0.
    ++calls_;
    try {
      WiredCall::Read(call.call, {&Object(), {}})({});
    } catch (const std::exception& e) {
      LogError(Describe() + ", " + playing->state + ": " + e.what());
    }
  }
}

std::string Animator::State() const { return playing_ ? playing_->state : ""; }
float Animator::SecondsNow() const { return playing_ ? playing_->seconds : 0; }

// Searches by clip name, which may differ from the state's, whether or not it is playing; 0 if
// there is none.
float Animator::ClipSeconds(const std::string& clip) const {
  float seconds = 0;  // when several bear the name, the last one counts
  if (animations)
    for (const Animation& one : animations->all)
      if (one.clip == clip) seconds = one.seconds;
  return seconds;
}

}  // namespace engine
