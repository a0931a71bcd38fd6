/*
 * Changes properties of scene objects over time, frame by frame. A tween function builds a node,
 * StartTween gives it its length and the world's Tweens service keeps it in a list that is stepped
 * in the Tweens phase. A step uses up the delay, calls Begin once to read the start value, then
 * turns elapsed time into an eased part that Show writes to the target. Absolute tweens on the
 * same value share a claim, so that for each number the one that began last writes it. A sequence
 * takes tweens out of the service's stepping and shows them itself from its own clock. The Tween
 * and Sequence handles only share the node, so settings such as delay, loops and easing belong
 * before the first step.
 */
#include "engine/scene/tweens.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace engine {

// Relies on the enum listing the eases in threes from InSine on: in, out, in-out. Only the in
// curves are written down; out is the in curve turned round, and in-out is two half-size copies.
// OutQuad at 0.25 gives 1 - 0.75 * 0.75 = 0.4375, and in-out quad at 0.25 gives 0.5 * 0.5 / 2 =
// 0.125.
float Eased(Ease ease, float t, float overshoot) {
  const auto in = [&](Ease kind, float x) -> float {
    switch (kind) {
      case Ease::InSine: return 1 - std::cos(x * kPi / 2);
      case Ease::InQuad: return x * x;
      case Ease::InCubic: return x * x * x;
      // The max keeps the root real when x lies slightly outside 0 to 1.
      case Ease::InCirc: return 1 - std::sqrt(std::max(0.0f, 1 - x * x));
      case Ease::InBack: return x * x * ((overshoot + 1) * x - overshoot);
      default: return x;
    }
  };
  if (ease == Ease::Default) ease = Ease::OutQuad;
  if (ease == Ease::Linear) return t;
  const int family = (static_cast<int>(ease) - static_cast<int>(Ease::InSine)) / 3;
  const int form = (static_cast<int>(ease) - static_cast<int>(Ease::InSine)) % 3;
  const auto first = static_cast<Ease>(static_cast<int>(Ease::InSine) + 3 * family);
  if (form == 0) return in(first, t);
  if (form == 1) return 1 - in(first, 1 - t);
  // The lambda holds overshoot by reference, so this change reaches the calls in the next line.
  if (first == Ease::InBack) overshoot *= 1.525f;
  return t < 0.5f ? in(first, 2 * t) / 2 : 1 - in(first, 2 - 2 * t) / 2;
}

namespace {

// Which tween decides each number of a value: the one that began last, until all on this value have ended.
struct Claims {
  // Serial numbers of the claiming tweens, one for each number. If tween 7 takes over from tween 5
  // and ends first, the 7 stays here and tween 5 does not get the number back.
  std::array<std::uint64_t, 4> last{};
  // Counts the tweens that have begun and not ended; the entry is erased at zero, so nobody may
  // hold a pointer to it without being counted.
  int tweens = 0;
};
struct ClaimKey {
  std::uint32_t target;
  // Only the address matters. Two properties with the same address, such as world and local place,
  // compete for one claim.
  const void* value;
  bool operator==(const ClaimKey&) const = default;
};
struct ClaimHash {
  std::size_t operator()(const ClaimKey& key) const { return std::hash<const void*>()(key.value) * 31 + key.target; }
};

// Turns negative, infinite and NaN times into 0, so that the clock arithmetic never meets them.
float Harmless(float seconds) { return std::isfinite(seconds) && seconds > 0 ? seconds : 0; }

}  // namespace

// Something that lasts, and can show any moment of itself.
class TweenNode : public std::enable_shared_from_this<TweenNode> {
 public:
  virtual ~TweenNode() = default;
  virtual void Begin() {}                        // reads its start value
  virtual void Show(float part) = 0;             // eased, mostly 0 to 1
  virtual void NextRound(Loop) {}                // another round begins
  virtual bool IsAlive() const { return true; }  // its target is there
  virtual void End() {}
  // Comparing first gives exactly 1 at the end and keeps a tween of no length from dividing by
  // zero.
  virtual void ShowTime(float seconds) { Show(Eased(ease, seconds >= length ? 1 : seconds / length, overshoot)); }

  // Goes on; true when it has ended.
  bool Step(float seconds) {
    if (over) return true;
    if (!IsAlive()) return Close();
    if (delay > 0) {
      delay -= seconds;
      if (delay > 1e-6f) return false;
      // Time beyond the delay counts towards the tween: with 0.1 left and a step of 0.25, it
      // starts 0.15 in.
      seconds = -delay;
      delay = 0;
    }
    // Begin waits until the delay is over, so the start value is the one the target has then, not
    // the one at creation.
    if (!begun) {
      begun = true;
      Begin();
    }
    elapsed += seconds;
    // Completes every round that fits in the elapsed time except the last one. With length 1,
    // three loops and 2.5 elapsed, it closes two rounds and leaves 0.5 for the third.
    while (!over && elapsed > length - 1e-6 && (loops < 0 || round + 1 < loops)) {
      elapsed = length > 0 ? std::max(0.0, elapsed - length) : 0;
      // Each round is shown at its very end before NextRound, because relative and adding tweens
      // build on the full distance having been covered.
      ShowTime(backwards ? 0 : length);
      ++round;
      if (loop == Loop::ThereAndBack) backwards = !backwards;
      NextRound(loop);
      if (length <= 1e-6f) break;  // an endless one of no length goes round once a frame
    }
    // Showing a value can run callbacks, and one of them may have killed this tween.
    if (over) return true;
    const bool ends = elapsed > length - 1e-6 && loops >= 0 && round + 1 >= loops;
    const float at = ends ? length : std::min(static_cast<float>(elapsed), length);
    ShowTime(backwards ? length - at : at);
    // The callback gets the time over all rounds, also on the way back: one second into the third
    // round of length 2 gives 5.
    if (!over && eachStep) eachStep(static_cast<float>(round) * length + at);
    if (over) return true;
    if (!ends) return false;
    // Closes before the completions run, so they already see the tween as over and its claim
    // released. The list is moved out first, so a callback that adds to it does not disturb the
    // loop.
    Close();
    const auto after = std::move(then);
    for (const auto& done : after) done();
    return true;
  }

  // Ends the tween without completions. Since over is set before End, End runs once however often
  // this is called.
  bool Close() {
    if (!over) {
      over = true;
      End();
    }
    return true;
  }

  // Jumps to the last round and steps through it, so the end value is shown and the completions
  // run. An endless tween ends with its current round.
  void Finish() {
    if (over || !IsAlive()) return static_cast<void>(Close());
    delay = 0;
    if (loops < 0) loops = round + 1;
    // An odd number of skipped turns flips the direction. With four loops, jumping from round 0 to
    // round 3 skips three turns, so a forward tween finishes backwards, at its start value.
    if (loop == Loop::ThereAndBack && (loops - 1 - round) % 2 != 0) backwards = !backwards;
    round = loops - 1;
    Step(length);
  }

  Ease ease = Ease::Default;
  float overshoot = 1.70158f;
  float length = 0, delay = 0;
  double elapsed = 0;  // many small steps add up to just the length
  int loops = 1, round = 0;
  Loop loop = Loop::Restart;
  bool begun = false, backwards = false, over = false;
  bool inSequence = false;
  Ref<Tracked> target;
  std::vector<Callback<>> then;
  Callback<float> eachStep;
};

// All tweens of a world, in the order in which they were started.
class Tweens {
 public:
  Tweens() {
    World::Now().At(Phase::Tweens, [this](float seconds) { Step(seconds); });
  }
  static Tweens& Now() { return World::Now().Service<Tweens>(); }

  Tween Start(std::shared_ptr<TweenNode> node) {
    running.push_back(node);
    return Tween(std::move(node));
  }

  void Step(float seconds) {
    // What a callback starts joins in the next frame.
    const std::size_t count = running.size();
    // Goes by index and copies the pointer, because a callback may start a tween and make the
    // vector move its contents.
    for (std::size_t i = 0; i < count; ++i) {
      const auto node = running[i];
      // A tween is listed as soon as it is made; once a sequence has taken it, it must not be
      // stepped here too, and the erase below drops it.
      if (node->inSequence) continue;
      try {
        node->Step(seconds);
      } catch (const std::exception& e) {
        // One failing callback ends only its own tween; the others still get their step.
        node->Close();
        LogError(std::string("a tween ended with an error: ") + e.what());
      }
    }
    std::erase_if(running, [](const auto& node) { return node->over || node->inSequence; });
  }

  // Returns a copy, so callers can close or finish the nodes while callbacks add to the running
  // list. Tweens inside a sequence are not found here.
  std::vector<std::shared_ptr<TweenNode>> Of(Ref<Tracked> target) const {
    std::vector<std::shared_ptr<TweenNode>> all;
    for (const auto& node : running)
      if (!node->over && !node->inSequence && node->target.Id() && node->target == target) all.push_back(node);
    return all;
  }

  std::vector<std::shared_ptr<TweenNode>> running;
  std::unordered_map<ClaimKey, Claims, ClaimHash> claims;
  std::uint64_t serial = 0;
};

namespace {

// Writes up to four numbers of one property. An absolute tween goes from the value read in Begin
// to end_; a relative one adds its share to whatever is there, so several can overlap and it needs
// no claim.
class PropertyTween : public TweenNode {
 public:
  PropertyTween(Ref<Tracked> what, const Property& property, std::array<float, 4> end, int only, bool relative)
      : property_(property), end_(end), only_(only), relative_(relative) {
    target = what;
  }

  bool IsAlive() const override { return static_cast<bool>(target); }

  void Begin() override {
    if (relative_) return;
    property_.get(*target, start_.data());
    // Takes the shorter way round: from 350 to 10 degrees the remainder is 20, so the tween runs
    // to 370.
    if (property_.turns) end_[0] = start_[0] + std::remainder(end_[0] - start_[0], 360.0f);
    auto& tweens = Tweens::Now();
    mine_ = ++tweens.serial;
    key_ = {target->Place(), property_.value};
    // Pointers to elements of an unordered_map survive rehashing, so this one holds until the
    // entry is erased.
    claims_ = &tweens.claims[key_];
    ++claims_->tweens;
    for (int i = 0; i < property_.count; ++i)
      if (only_ >> i & 1) claims_->last[static_cast<std::size_t>(i)] = mine_;
  }

  void Show(float part) override {
    std::array<float, 4> numbers{};
    // Reads the present numbers first, so those that are masked out or claimed by a later tween
    // are written back unchanged.
    property_.get(*target, numbers.data());
    for (std::size_t i = 0; i < static_cast<std::size_t>(property_.count); ++i) {
      if (relative_) {
        // Adds only what is new since the last show: with 10 to add, going from part 0.3 to 0.5
        // adds 2. A smaller part takes some back.
        numbers[i] += end_[i] * (part - shown_);
      } else if ((only_ >> i & 1) && claims_->last[i] == mine_) {
        // The end is copied rather than interpolated, so no rounding is left in the final value.
        numbers[i] = part == 1 ? end_[i] : Lerp(start_[i], end_[i], part);
      }
    }
    shown_ = part;
    property_.set(*target, numbers.data());
  }

  // Restart on a relative tween takes back what it added, while Add forgets it and adds the same
  // again. An absolute tween with Add shifts both ends: 2 to 5 becomes 5 to 8. Otherwise an
  // absolute tween needs nothing, since Show works from start_.
  void NextRound(Loop kind) override {
    if (relative_) {
      if (kind == Loop::Restart) Show(0);
      if (kind == Loop::Add) shown_ = 0;
    } else if (kind == Loop::Add) {
      for (std::size_t i = 0; i < 4; ++i) {
        const float way = end_[i] - start_[i];
        start_[i] += way;
        end_[i] += way;
      }
    }
  }

  void End() override {
    // Null for relative tweens and those that never began. The key was stored in Begin, so the
    // claim can be released even when the target is gone.
    if (!claims_) return;
    if (--claims_->tweens == 0) Tweens::Now().claims.erase(key_);
    claims_ = nullptr;
  }

 protected:
  Property property_;
  std::array<float, 4> start_{}, end_{};

 private:
  int only_;
  bool relative_;
  float shown_ = 0;
  std::uint64_t mine_ = 0;
  ClaimKey key_{};
  Claims* claims_ = nullptr;
};

// A way that is more than one straight line: bows, corners, shaking.
class WayTween final : public PropertyTween {
 public:
  using Way = std::function<Vec3(Vec3 start, float part)>;
  WayTween(Ref<SceneObject> object, const Property& place, Way way)
      : PropertyTween(object, place, {}, 0x7, false), way_(std::move(way)) {}
  // Puts the computed point into end_ and shows it as a finished part, which leaves the claim
  // check and the writing to the base class.
  void Show(float part) override {
    const Vec3 at = way_({start_[0], start_[1], start_[2]}, part);
    end_ = {at.x, at.y, at.z, 0};
    PropertyTween::Show(1);
  }
  // end_ holds just the latest point here, so the base class must not shift the start by it.
  void NextRound(Loop) override {}

 private:
  Way way_;
};

class PartTween final : public TweenNode {
 public:
  explicit PartTween(Callback<float> change) : change_(std::move(change)) {}
  bool IsAlive() const override { return static_cast<bool>(change_); }
  void Show(float part) override { change_(part); }

 private:
  Callback<float> change_;
};

class SequenceNode final : public TweenNode {
 public:
  struct Part {
    float start;
    std::shared_ptr<TweenNode> tween;  // none: a call
    Callback<> call;
    bool done = false;
    // An endless part counts as one round. A delay of 0.5 and three loops of length 1 give 3.5.
    float Length() const {
      if (!tween) return 0;
      return tween->delay + tween->length * static_cast<float>(std::max(tween->loops, 1));
    }
  };
  SequenceNode() {
    ease = Ease::Linear;
    owner_ = CurrentComponent();
    // Remembers that there was an owner, so a sequence made without one lives on while one whose
    // owner has gone is closed.
    owned_ = static_cast<bool>(owner_);
  }
  bool IsAlive() const override { return !owned_ || owner_; }

  // Shows the parts at one moment of the sequence. When time runs back the parts are visited last
  // to first, so where two touch the same value the earlier one writes last.
  void ShowTime(float seconds) override {
    const float time = length > 0 ? length * Eased(ease, std::min(seconds / length, 1.0f), overshoot) : 0;
    const bool forward = time >= shown_;
    const std::size_t count = parts.size();  // a call or a completion may add some
    for (std::size_t n = 0; n < count && !over; ++n) {
      const std::size_t i = forward ? n : count - 1 - n;
      Part& part = parts[i];
      const float end = part.start + part.Length();
      // Forwards, skips parts that are done or not yet reached. Backwards, skips those that end
      // before the new time or start after the old one: for a part from 1 to 2, a step from 2.5 to
      // 2.2 leaves it alone and one from 2.5 to 1.5 shows it.
      if (forward ? (part.done || time < part.start - 1e-6f) : (time > end || shown_ < part.start)) continue;
      if (!part.tween) {
        part.done = true;
        part.call();
        continue;
      }
      if (!part.tween->IsAlive() || part.tween->over) continue;
      const float in = time - part.start;
      // Clamped to the part, so a long frame that jumps past it still shows its end, or its start
      // on the way back.
      ShowPart(part, in < 1e-6f ? 0 : std::min(in, part.Length()));
      if (forward && time >= end - 1e-6f) {
        part.done = true;
        // Copied, not moved, since the completions run again in the next round of a looping
        // sequence.
        const auto then = part.tween->then;
        for (const auto& done : then) done();
      }
    }
    shown_ = time;
  }
  void Show(float) override {}

  void NextRound(Loop kind) override {
    if (kind == Loop::ThereAndBack) {
      for (Part& part : parts) part.done = false;
      return;
    }
    // Back to the start: the values as they were, last part first.
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
      part->done = false;
      if (kind == Loop::Restart && part->tween && part->tween->begun && part->tween->IsAlive()) ShowPart(*part, 0);
      if (kind == Loop::Add && part->tween) part->tween->NextRound(kind);
    }
    shown_ = 0;
  }

  // Parts stay open until the whole sequence ends, because a later round or the way back may show
  // them again. Closing them here releases their claims.
  void End() override {
    for (Part& part : parts)
      if (part.tween) part.tween->Close();
  }

  std::deque<Part> parts;  // each stays where it is when others come
  float lastStart = 0;

 private:
  // Places a part at a given time without using its own clock; the delay is subtracted, not used
  // up, so any moment can be shown again. Begin runs at the first show, so a part starts from what
  // earlier parts left.
  static void ShowPart(Part& part, float seconds) {
    TweenNode& tween = *part.tween;
    seconds -= tween.delay;
    if (seconds < 0) return;
    if (!tween.begun) {
      tween.begun = true;
      tween.Begin();
    }
    // A part that goes round itself: which round, and how far in it.
    int round = 0;
    // With length 2, three loops and 5 seconds this leaves 1 second in round 2. The last round
    // keeps the remaining time.
    while (tween.length > 0 && round + 1 < tween.loops && seconds > tween.length - 1e-6f) {
      seconds -= tween.length;
      ++round;
    }
    // An adding part must pass through each skipped round, since every round moves the start of
    // the next.
    if (tween.loop == Loop::Add)
      for (; tween.round < round; ++tween.round) {
        tween.ShowTime(tween.length);
        tween.NextRound(Loop::Add);
      }
    const bool back = tween.loop == Loop::ThereAndBack && round % 2 == 1;
    const float at = std::min(seconds, tween.length);
    tween.ShowTime(back ? tween.length - at : at);
    // Gets the time within the current round, unlike in Step, where the rounds before are
    // included.
    if (tween.eachStep) tween.eachStep(at);
  }

  float shown_ = 0;
  Ref<Component> owner_;
  bool owned_ = false;
};

Tween StartTween(std::shared_ptr<TweenNode> node, float seconds) {
  node->length = Harmless(seconds);
  return Tweens::Now().Start(std::move(node));
}

// ---- the properties of scene objects

SceneObject& AsObject(Tracked& t) { return static_cast<SceneObject&>(t); }
// Only the addresses of these serve, as identities for claims; they must stay separate objects.
const char kScale = 0, kAngle = 0, kCard = 0;

const Property kWorldPlace{&Property::kPlace, 3,
                           [](Tracked& t, float* n) {
                             const Vec3 p = AsObject(t).Position();
                             n[0] = p.x, n[1] = p.y, n[2] = p.z;
                           },
                           [](Tracked& t, const float* n) { AsObject(t).SetPosition(Vec3(n[0], n[1], n[2])); }};
const Property kLocalPlace{&Property::kPlace, 3,
                           [](Tracked& t, float* n) {
                             const Vec3 p = AsObject(t).LocalPosition();
                             n[0] = p.x, n[1] = p.y, n[2] = p.z;
                           },
                           [](Tracked& t, const float* n) { AsObject(t).SetLocalPosition(Vec3(n[0], n[1], n[2])); }};
const Property kScaleProperty{&kScale, 2,
                              [](Tracked& t, float* n) {
                                const Vec2 s = AsObject(t).Scale();
                                n[0] = s.x, n[1] = s.y;
                              },
                              [](Tracked& t, const float* n) { AsObject(t).SetScale(Vec2{n[0], n[1]}); }};
const Property kWorldAngle{&kAngle, 1, [](Tracked& t, float* n) { n[0] = AsObject(t).Angle(); },
                           [](Tracked& t, const float* n) { AsObject(t).SetAngle(n[0]); }, true};
const Property kLocalAngle{&kAngle, 1, [](Tracked& t, float* n) { n[0] = AsObject(t).LocalAngle(); },
                           [](Tracked& t, const float* n) { AsObject(t).SetLocalAngle(n[0]); }, true};
const Property kCardTurn{&kCard, 1, [](Tracked& t, float* n) { n[0] = AsObject(t).CardTurn(); },
                         [](Tracked& t, const float* n) { AsObject(t).SetCardTurn(n[0]); }};

// Moves in a straight line and lays a parabola over each hop, which is 0 at both ends and reaches
// the height halfway. With two jumps and height 3, part 0.25 is the middle of the first hop and
// adds 3.
WayTween::Way Jump(Vec3 end, float height, int jumps) {
  return [=](Vec3 start, float part) {
    const int count = std::max(jumps, 1);
    const float one = part * static_cast<float>(count),
                in = one - std::floor(std::min(one, static_cast<float>(count) - 1e-6f));
    Vec3 at = Lerp(start, end, part);
    if (part < 1) at.y += 4 * height * in * (1 - in);
    return part == 1 ? end : at;
  };
}

// Spreads the part over the whole length, so long pieces take longer. From (0,0) through (3,0) to
// (3,4) the length is 7; part 0.5 is 3.5 along, which is 0.5 up the second piece. No points leaves
// the object at its start.
WayTween::Way ThroughCorners(std::vector<Vec3> points) {
  return [points = std::move(points)](Vec3 start, float part) {
    float whole = 0;
    Vec3 from = start;
    for (const Vec3& to : points) whole += Distance(from, to), from = to;
    float rest = whole * part;
    from = start;
    for (const Vec3& to : points) {
      const float piece = Distance(from, to);
      // Pieces of no length are passed over to avoid dividing by zero, and from part 1 on the loop
      // runs through to the exact last point.
      if (rest <= piece && piece > 0 && part < 1) return Lerp(from, to, rest / piece);
      rest -= piece;
      from = to;
    }
    return from;
  };
}

Tween AlongWay(Ref<SceneObject> object, const Property& place, WayTween::Way way, float seconds) {
  return StartTween(std::make_shared<WayTween>(object, place, std::move(way)), seconds);
}

}  // namespace

// ---- handles

Tween::Tween(std::shared_ptr<TweenNode> node) : node_(std::move(node)) {}

Tween& Tween::Ease(engine::Ease ease, float overshoot) {
  if (!node_) return *this;
  node_->ease = ease;
  node_->overshoot = overshoot;
  return *this;
}
Tween& Tween::Delay(float seconds) {
  if (node_) node_->delay = Harmless(seconds);
  return *this;
}
Tween& Tween::Loops(int count, Loop kind) {
  if (!node_) return *this;
  // Zero counts as one round; a negative count goes on without end.
  node_->loops = count == 0 ? 1 : count;
  node_->loop = kind;
  return *this;
}
Tween& Tween::Then(Callback<> done) {
  if (node_) node_->then.push_back(std::move(done));
  return *this;
}
Tween& Tween::EachStep(Callback<float> step) {
  if (node_) node_->eachStep = std::move(step);
  return *this;
}
// The value stays where it is and the completions do not run.
void Tween::Kill() const {
  if (node_) node_->Close();
}
void Tween::Finish() const {
  // The local copy keeps the node alive if a completion drops or reassigns this handle.
  if (const auto node = node_) node->Finish();
}
bool Tween::IsOver() const { return !node_ || node_->over; }
float Tween::Seconds() const { return node_ ? node_->length : 0; }
ConditionWait Tween::With(CancelToken token) const {
  return {[node = node_] { return !node || node->over; }, std::move(token),
          [node = node_] {
            if (node) node->Close();
          }};
}

// Runs from the moment it is made. Without a delay, a sequence still empty at its first step has
// no length and ends there, so parts must be added before that.
Sequence::Sequence() : Tween(Tweens::Now().Start(std::make_shared<SequenceNode>())) {}

Sequence& Sequence::At(float seconds, Tween tween) {
  auto& sequence = static_cast<SequenceNode&>(*node_);
  if (!tween.node_) return *this;
  tween.node_->inSequence = true;
  sequence.parts.push_back({seconds, tween.node_, {}});
  sequence.lastStart = seconds;
  // Measured now, so set a part's delay and loops before handing it over. A part of length 3 at 1
  // stretches a sequence of 2 to 4; a shorter one changes nothing.
  sequence.length = std::max(sequence.length, seconds + sequence.parts.back().Length());
  return *this;
}
Sequence& Sequence::Add(Tween tween) { return At(static_cast<SequenceNode&>(*node_).length, std::move(tween)); }
Sequence& Sequence::Join(Tween tween) { return At(static_cast<SequenceNode&>(*node_).lastStart, std::move(tween)); }
Sequence& Sequence::Pause(float seconds) {
  auto& sequence = static_cast<SequenceNode&>(*node_);
  sequence.length += Harmless(seconds);
  // A Join after a pause starts where the pause ends, not with the tween before it.
  sequence.lastStart = sequence.length;
  return *this;
}
Sequence& Sequence::Call(Callback<> callback) {
  auto& sequence = static_cast<SequenceNode&>(*node_);
  // Takes no time and leaves lastStart alone, so a Join after it still starts with the last tween
  // added.
  sequence.parts.push_back({sequence.length, nullptr, std::move(callback)});
  return *this;
}

// ---- making them

Tween TweenTo(Ref<Tracked> target, const Property& property, std::array<float, 4> end, float seconds, int only) {
  return StartTween(std::make_shared<PropertyTween>(target, property, end, only, false), seconds);
}
Tween TweenBy(Ref<Tracked> target, const Property& property, std::array<float, 4> more, float seconds) {
  return StartTween(std::make_shared<PropertyTween>(target, property, more, 0xf, true), seconds);
}
Tween TweenPart(Callback<float> change, float seconds) {
  return StartTween(std::make_shared<PartTween>(std::move(change)), seconds);
}

Tween MoveTo(Ref<SceneObject> o, Vec3 p, float s) { return TweenTo(o, kWorldPlace, {p.x, p.y, p.z}, s); }
Tween MoveTo(Ref<SceneObject> o, Vec2 p, float s) { return TweenTo(o, kWorldPlace, {p.x, p.y}, s, 0b011); }
Tween MoveXTo(Ref<SceneObject> o, float x, float s) { return TweenTo(o, kWorldPlace, {x}, s, 0b001); }
Tween MoveYTo(Ref<SceneObject> o, float y, float s) { return TweenTo(o, kWorldPlace, {0, y}, s, 0b010); }
Tween MoveLocalTo(Ref<SceneObject> o, Vec3 p, float s) { return TweenTo(o, kLocalPlace, {p.x, p.y, p.z}, s); }
Tween MoveLocalTo(Ref<SceneObject> o, Vec2 p, float s) { return TweenTo(o, kLocalPlace, {p.x, p.y}, s, 0b011); }
Tween MoveLocalXTo(Ref<SceneObject> o, float x, float s) { return TweenTo(o, kLocalPlace, {x}, s, 0b001); }
Tween MoveLocalYTo(Ref<SceneObject> o, float y, float s) { return TweenTo(o, kLocalPlace, {0, y}, s, 0b010); }
Tween MoveBy(Ref<SceneObject> o, Vec2 way, float s) { return TweenBy(o, kWorldPlace, {way.x, way.y}, s); }
Tween ScaleTo(Ref<SceneObject> o, float scale, float s) { return ScaleTo(o, Vec2{scale, scale}, s); }
Tween ScaleTo(Ref<SceneObject> o, Vec2 scale, float s) { return TweenTo(o, kScaleProperty, {scale.x, scale.y}, s); }
Tween ScaleXTo(Ref<SceneObject> o, float x, float s) { return TweenTo(o, kScaleProperty, {x}, s, 0b01); }
Tween ScaleYTo(Ref<SceneObject> o, float y, float s) { return TweenTo(o, kScaleProperty, {0, y}, s, 0b10); }
Tween ScaleBy(Ref<SceneObject> o, Vec2 more, float s) { return TweenBy(o, kScaleProperty, {more.x, more.y}, s); }
Tween TurnTo(Ref<SceneObject> o, float degrees, float s) { return TweenTo(o, kWorldAngle, {degrees}, s); }
Tween TurnLocalTo(Ref<SceneObject> o, float degrees, float s) { return TweenTo(o, kLocalAngle, {degrees}, s); }
// Relative, so the angle is not shortened: 720 makes two full turns, whereas TurnTo goes at most
// half a turn.
Tween TurnBy(Ref<SceneObject> o, float degrees, float s) { return TweenBy(o, kLocalAngle, {degrees}, s); }
Tween TurnCardTo(Ref<SceneObject> o, float degrees, float s) { return TweenTo(o, kCardTurn, {degrees}, s); }
Tween JumpTo(Ref<SceneObject> o, Vec3 place, float height, int jumps, float s) {
  return AlongWay(o, kWorldPlace, Jump(place, height, jumps), s);
}
Tween JumpLocalTo(Ref<SceneObject> o, Vec3 place, float height, int jumps, float s) {
  return AlongWay(o, kLocalPlace, Jump(place, height, jumps), s);
}
Tween MoveAlong(Ref<SceneObject> o, std::vector<Vec3> points, float s) {
  return AlongWay(o, kWorldPlace, ThroughCorners(std::move(points)), s);
}
Tween ShakePlace(Ref<SceneObject> o, Vec2 strength, float s, int swings) {
  std::vector<Vec2> ways;
  // At least one swing, since the way below subtracts 1 from the size.
  for (int i = 0; i < std::max(swings, 1); ++i) {
    const float turn = RandomFloat(0, 2 * kPi);
    ways.push_back({std::cos(turn) * strength.x, std::sin(turn) * strength.y});
  }
  return AlongWay(
             o, kLocalPlace,
             [ways = std::move(ways)](Vec3 start, float part) {
               const float swing = part * static_cast<float>(ways.size());
               const auto i = std::min(static_cast<std::size_t>(swing), ways.size() - 1);
               const Vec2 before = i == 0 ? Vec2{} : ways[i - 1];
               // Goes from one random point to the next while shrinking to nothing, so the object
               // ends where it began. With four swings, part 0.625 is halfway from the second
               // point to the third, scaled by 0.375.
               const Vec2 away = Lerp(before, ways[i], swing - static_cast<float>(i)) * (1 - part);
               return start + Vec3(away);
             },
             s)
      .Ease(Ease::Linear);
}

void KillTweens(Ref<SceneObject> object) {
  for (const auto& node : Tweens::Now().Of(object)) node->Close();
}
void FinishTweens(Ref<SceneObject> object) {
  for (const auto& node : Tweens::Now().Of(object)) node->Finish();
}
void KillFades(Ref<Tracked> component) {
  for (const auto& node : Tweens::Now().Of(component)) node->Close();
}

}  // namespace engine
