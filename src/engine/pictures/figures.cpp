/*
 * Plays moves and changes of clothes on numbered tracks and turns their state into picture layers.
 * Step moves the clocks, begins what is queued and tells the callbacks, which may themselves
 * change the tracks. Pose, face, bones and parts aren't stored: they are worked out from the
 * tracks whenever somebody asks. Tracks are laid over each other in the order of their numbers, so
 * a higher one covers a lower one as far as its weight goes. The layers follow the drawing's
 * slots, each at the place of its bone.
 */
#include "engine/pictures/figures.h"

#include <algorithm>
#include <limits>

#include "engine/pictures/collage.h"

namespace engine {
namespace {

constexpr float kDressSeconds = 0.5f;  // the length of putting something on
constexpr float kBlinkSeconds = 0.12f, kBlinkEvery = 3, kBlinkAtMost = 5;
constexpr float kHintAlpha = 0.6f;
constexpr float kUnitsPerWorldUnit = 100;
constexpr double kForever = std::numeric_limits<double>::infinity();

bool CanBlink(const std::string& eyes) { return eyes != "happy" && eyes != "shut"; }

}  // namespace

// A figure without a drawing gets an empty one, so the other methods need no check for null.
const FigureDrawing& Figure::Drawing() const {
  static const FigureDrawing kNothing;
  return drawing ? *drawing : kNothing;
}

// ---- moves

FigurePlayRef Figure::Make(const std::string& name, bool loops) const {
  const auto play = std::make_shared<FigurePlay>();
  play->name = name;
  play->loops = loops;
  play->seconds = Seconds(name);
  // Known moves come first; only other names are tried as garments. A play thus has either a move
  // or a garment, and elsewhere a missing move means a garment.
  if (!FindFigureMove(name)) play->garment = ReadGarmentMove(name);
  if (play->garment.garment.empty()) play->move = &FigureMoveFor(name, loops);
  return play;
}

// Looks for the highest track with a move, passing over garments. What counts is the last play in
// its queue, since the track will settle there; its name is returned only if it loops.
Figure::Rest Figure::Resting() const {
  for (auto track = tracks_.rbegin(); track != tracks_.rend(); ++track) {
    const auto& [number, its] = *track;
    if (!its.play || !its.play->move) continue;
    const FigurePlay& last = its.queue.empty() ? *its.play : *its.queue.back();
    return last.loops ? Rest{number, last.name} : Rest{number};
  }
  return {};
}

bool Figure::IsResting() const {
  const FigurePlayRef play = Playing(Resting().track);
  return !play || play->loops || play->ended;
}

FigurePlayRef Figure::React(const std::string& name) {
  // Has to be asked before Play, which empties the queue and replaces the play that the answer
  // comes from.
  const Rest rest = Resting();
  const FigurePlayRef play = Play(rest.track, name);
  Queue(rest.track, rest.move, kLoop);
  return play;
}

float Figure::Seconds(const std::string& name) {
  if (!FindFigureMove(name) && !ReadGarmentMove(name).garment.empty()) return kDressSeconds;
  return FigureMoveFor(name, false).seconds;
}

FigurePlayRef Figure::Play(int number, const std::string& name, bool loops) {
  Track& track = tracks_[number];
  track.queue.clear();
  Begin(track, Make(name, loops));
  return track.play;
}

// The delay counts from the beginning of the play before it: 2 seconds behind a move of 5 cuts
// that off after 2. Without a delay the play waits for the end of a pass.
FigurePlayRef Figure::Queue(int number, const std::string& name, bool loops, float delaySeconds) {
  Track& track = tracks_[number];
  const auto play = Make(name, loops);
  play->delaySeconds = delaySeconds;
  if (!track.play && track.queue.empty()) {
    if (delaySeconds <= 0) {
      Begin(track, play);
      return play;
    }
    // Nothing plays here, so the delay counts from now.
    track.clock = 0;
  }
  track.queue.push_back(play);
  return play;
}

void Figure::Begin(Track& track, FigurePlayRef play) {
  // The mix starts from what is visible now, so this comes before the play and its clock change:
  // ShownBy reads both. After a Clear since the last step, the pose kept then is used instead.
  track.before = track.cleared.weight > 0 ? track.cleared : ShownBy(track);
  track.cleared = {};
  track.play = std::move(play);
  track.clock = 0;
  track.mixed = 0;
  // Before the first step nobody has seen the figure, so its first move shows at once without
  // mixing.
  track.unmixed = !seen_;
}

void Figure::Empty(int number, float mixSeconds) {
  Track& track = tracks_[number];
  track.queue.clear();
  Begin(track, nullptr);
  // Set after Begin, which may still need the old fading time to know what the track shows.
  track.fadeSeconds = mixSeconds;
}

void Figure::Clear(int number) {
  Track& track = tracks_[number];
  // Keeps what was visible, so that a Play before the next step can still mix from it. A second
  // Clear must not replace that with the empty track's pose.
  const Shown shown = track.cleared.weight > 0 ? track.cleared : ShownBy(track);
  track = {};
  track.cleared = shown;
}

void Figure::ClearAll() {
  for (const auto& [number, track] : tracks_) Clear(number);
}

FigurePlayRef Figure::Playing(int number) const {
  const auto track = tracks_.find(number);
  return track == tracks_.end() ? nullptr : track->second.play;
}

void Figure::Step(float seconds) {
  seconds *= timeScale;
  seen_ = true;
  Blink(seconds);
  std::vector<int> numbers;  // callbacks may use new tracks
  for (const auto& [number, track] : tracks_) numbers.push_back(number);
  for (const int number : numbers) {
    tracks_[number].mixed += seconds;
    // A new play could mix from the cleared pose until now; from here on it is gone.
    tracks_[number].cleared = {};
    StepTrack(number, seconds);
  }
}

// From one point of interest to the next: the end of a pass, or the moment at which the next move is due.
void Figure::StepTrack(int number, double left) {
  Track& track = tracks_[number];  // stays where it is, for none is ever taken out
  while (true) {
    // Held by value: a callback may replace the track's play, and the old one must live until the
    // callback is done.
    const FigurePlayRef play = track.play;
    const FigurePlayRef next = track.queue.empty() ? nullptr : track.queue.front();
    if (play && !play->begun) {
      play->begun = true;
      play->onStart(*play);
      onStart(*play);
      // The new play begins with the next step; the time left over is dropped.
      if (track.play != play) return;
    }

    const bool waits = next && next->delaySeconds > 0;
    const double untilNext = waits ? std::max(next->delaySeconds - track.clock, 0.0) : kForever;
    const bool plays = play && !play->ended && play->timeScale > 0;
    // The end of the current pass: a one-second move at 2.3 goes up to 3. The small addition
    // counts a play that stands a hair before 3 as having reached it.
    const double pass = play ? play->seconds * (std::floor(play->played / play->seconds + 1e-6) + 1) : 0;
    // In the track's time: 0.7 left at double speed takes 0.35.
    const double untilEnd = plays ? (pass - play->played) / play->timeScale : kForever;
    const double go = std::min({left, untilNext, untilEnd});
    const bool ends = plays && untilEnd <= go + 1e-6;  // even steps add up to a hair less than the end

    left -= go;
    track.clock += go;
    if (plays) {
      const double from = play->played;
      // The exact end is used instead of the sum, so that rounding doesn't pile up over many
      // passes.
      play->played = ends ? pass : from + go * play->timeScale;
      if (!TellMoments(number, play, from)) return;
    }
    if (ends) {
      play->ended = !play->loops;
      play->onEnd(*play);
      onEnd(*play);
      if (track.play != play) return;
    }
    // With a delay the clock decides. Otherwise the next play comes at the end of a pass, even of
    // a looping move, or at once when nothing plays or the play has ended.
    const bool isNextDue = next && (waits ? untilNext <= go : !play || ends || play->ended);
    // The callbacks above may have changed the queue since `next` was read.
    if (isNextDue && !track.queue.empty() && track.queue.front() == next) {
      track.queue.pop_front();
      // The loop goes on with the time left, and even with none, so that the new play's start is
      // told in this same step.
      Begin(track, next);
    } else if (left <= 0) {
      return;
    }
  }
}

// False when somebody who was told has changed the track.
bool Figure::TellMoments(int number, const FigurePlayRef& play, double from) {
  // Sorts the move's own moments and the figure's by time; those at the same time keep the order
  // in which they were put in.
  std::multimap<float, FigureEvent> inTime;
  if (play->move)
    for (const auto& [seconds, event] : play->move->moments) inTime.emplace(seconds, event);
  for (const FigureMoment& own : moments)
    if (own.move == play->name) inTime.emplace(own.at, FigureEvent{own.name, own.text});

  // StepTrack stops at the end of a pass, so all that is told here belongs to the one in which
  // `from` lies.
  const double passBegan = play->seconds * std::floor(from / play->seconds + 1e-6);
  for (const auto& [seconds, event] : inTime) {
    const double at =
        passBegan + std::min(seconds, play->seconds - 0.001f);  // one at the very end belongs to this pass
    // The start of the stretch counts and its end doesn't, so neighbouring steps don't tell a
    // moment twice: one at 0.5 is left out from 0.4 to 0.5 and told from 0.5 to 0.6.
    if (at < from - 1e-9 || at >= play->played - 1e-9) continue;
    play->onEvent(*play, event);
    onEvent(*play, event);
    if (tracks_[number].play != play) return false;
  }
  return true;
}

// ---- what the tracks show together

Figure::Shown Figure::ShownBy(const Track& track) const {
  const float seconds = track.play ? track.play->mixSeconds : track.fadeSeconds;
  const float mixed = track.unmixed || seconds <= 0 ? 1 : std::clamp(track.mixed / seconds, 0.0f, 1.0f);
  // The old pose loses weight as the new one gains it. From weight 1 at a quarter of the mix, 0.75
  // + 0.25 keeps the track at 1; from an empty track the weight is 0.25 and the pose entirely the
  // new one.
  const float stays = track.before.weight * (1 - mixed);
  // With no move to show, only the old pose is left, fading out.
  if (!track.play || !track.play->move) return {track.before.pose, stays};
  const FigurePose pose = track.play->move->PoseAt(track.play->played, track.play->loops);
  const float weight = stays + mixed;
  return {weight > 0 ? Lerp(track.before.pose, pose, mixed / weight) : pose, weight};
}

FigurePose Figure::Pose() const {
  // Starts from standing, which shows through wherever the tracks together have less than full
  // weight.
  FigurePose pose = StandingPose();
  for (const auto& [number, track] : tracks_) {
    const Shown shown = ShownBy(track);
    pose = Lerp(pose, shown.pose, shown.weight);
  }
  return pose;
}

const FigurePlay* Figure::TopPlay() const {
  for (auto track = tracks_.rbegin(); track != tracks_.rend(); ++track)
    if (track->second.play && track->second.play->move) return track->second.play.get();
  return nullptr;
}

FigureFace Figure::Face() const {
  const FigurePlay* play = TopPlay();
  FigureFace face = play ? play->move->FaceAt(play->played, play->loops) : FigureFace{};
  // The last moments of the countdown are the blink itself.
  if (untilBlink_ <= kBlinkSeconds && CanBlink(face.eyes)) face.eyes = "shut";
  return face;
}

void Figure::SeedBlinks(unsigned seed) {
  random_ = seed;
  // No time left makes Blink draw the first wait at once, so the same seed gives the same blinks.
  untilBlink_ = 0;
  Blink(0);
}

void Figure::Blink(float seconds) {
  untilBlink_ -= seconds;
  if (untilBlink_ > 0) return;
  random_ = random_ * 1664525u + 1013904223u;
  // The number without its lowest 8 bits, divided by 2^24, lies from 0 up to 1, so the next wait
  // is between 3 and 5 seconds.
  untilBlink_ = Lerp(kBlinkEvery, kBlinkAtMost, static_cast<float>(random_ >> 8) / static_cast<float>(1u << 24));
}

// ---- clothes and things

bool Figure::SetSkin(const std::string& name) {
  const FigureSkin* skin = FindSkin(name);
  // An unknown name leaves the skin as it was.
  if (skin) skin_ = *skin;
  return skin != nullptr;
}

bool Figure::SetPart(const std::string& slot, const std::string& name) {
  const int number = Drawing().FindSlot(slot);
  const FigurePart* part = Drawing().FindPart(number, name);
  if (part) slots_[number].part = *part;
  return part != nullptr;
}

bool Figure::SetPart(const std::string& slot, PictureRef thing, float size) {
  const int number = Drawing().FindSlot(slot);
  // A thing without a picture is still an entry, and PartIn then shows nothing there. ClearSlot
  // relies on this, while ResetSlots gives the slots back to the skin.
  if (number >= 0) slots_[number].part = HeldThing(std::move(thing), size);
  return number >= 0;
}

void Figure::ClearSlot(const std::string& slot) { SetPart(slot, PictureRef()); }

void Figure::SetSlotAlpha(const std::string& slot, float to) {
  if (const int number = Drawing().FindSlot(slot); number >= 0) slots_[number].alpha = to;
}

void Figure::ResetSlots() { slots_.clear(); }

std::optional<Vec2> Figure::SlotPoint(const std::string& name) const {
  const int number = Drawing().FindSlot(name);
  if (number < 0) return std::nullopt;
  const FigureSlot& slot = Drawing().Slots()[static_cast<std::size_t>(number)];
  return BonePlaces()[static_cast<std::size_t>(slot.bone)].Apply(slot.middle);
}

// Later answers win: what the slot shows by itself, then the skin, then what was set for the slot,
// and last the tracks in order, with things held and garments going on or off.
const FigurePart* Figure::PartIn(int number, const FigureFace& face, const FigureSkin* skin) const {
  const FigureSlot& slot = Drawing().Slots()[static_cast<std::size_t>(number)];
  std::string name;
  switch (slot.shows) {
    case FigureSlot::Shows::Own: name = "own"; break;
    case FigureSlot::Shows::Eyes: name = face.eyes; break;
    // A blink turns the eyes to "shut", so it closes the eyeball as well.
    case FigureSlot::Shows::Eyeball: name = CanBlink(face.eyes) ? "open" : "closed"; break;
    case FigureSlot::Shows::Mouth: name = face.mouth; break;
  }
  if (skin)
    if (const auto worn = skin->parts.find(slot.name); worn != skin->parts.end()) name = worn->second;
  const FigurePart* part = Drawing().FindPart(number, name);
  // An entry may exist for its alpha alone, without a part; then the skin's part stays.
  if (const auto own = slots_.find(number); own != slots_.end() && own->second.part)
    part = own->second.part->picture ? &*own->second.part : nullptr;

  for (const auto& [track, state] : tracks_) {
    if (!state.play) continue;
    const FigurePlay& play = *state.play;
    if (play.move && !play.move->holds.empty() && slot.name == "item")
      part = Drawing().FindPart(number, play.move->holds);
    if (play.move || play.garment.what == GarmentMove::What::Hint) continue;
    const FigureSkin* garment = FindSkin(play.garment.garment);
    const auto piece = garment ? garment->parts.find(slot.name) : std::map<std::string, std::string>::const_iterator{};
    if (!garment || piece == garment->parts.end()) continue;
    if (play.garment.what == GarmentMove::What::On) {
      // The name is kept up to date so that a higher track taking off the same garment recognises
      // it.
      name = piece->second;
      part = Drawing().FindPart(number, name);
    } else if (!name.empty() && name == piece->second) {
      part = nullptr;
    }
  }
  return part;
}

// ---- bones

std::vector<Affine> Figure::BonePlaces() const {
  // Must be const: that operator[] answers 0 for FigureJoint::None, which bones without a joint
  // rely on, while the other would index outside the array.
  const FigurePose pose = Pose();
  const FigurePlay* top = TopPlay();
  // Brings picture units to world units, 100 to one; a negative width mirrors the whole figure.
  const float size = Drawing().Scale() / kUnitsPerWorldUnit, side = top && top->move->mirrored ? -1 : 1;
  const Affine figure = Affine::Place({}, 0, scale * Vec2{size * side, size});

  std::vector<Affine> places;
  places.reserve(Drawing().Bones().size());
  for (const FigureBone& bone : Drawing().Bones()) {
    Vec2 at = bone.at, stretch = bone.scale;
    if (bone.strideX != 0) at.x = Lerp(at.x, bone.strideX, pose[FigureJoint::Stride]);
    // A position set from outside replaces the bone's own and its stride, but the pose still lifts
    // it. The number of places made so far is this bone's index.
    if (const auto moved = movedBones_.find(static_cast<int>(places.size())); moved != movedBones_.end())
      at = moved->second;
    at.y += pose[bone.lifts] * bone.liftsBy;
    // A limb 40 long that is squashed by 10 keeps 0.75 of its length.
    stretch.y *= 1 - pose[bone.squashes] / bone.length;
    if (bone.stretches != FigureJoint::None) {
      // What gets taller gets thinner: 4 times the height is half the width. The lower limit
      // avoids dividing by zero.
      const float by = std::max(pose[bone.stretches], 0.1f);
      stretch = stretch * Vec2{1 / std::sqrt(by), by};
    }
    const float clockwise = bone.turned + pose[bone.turns] * bone.turnsBy;
    // Parents come earlier in the list, so their places are already worked out.
    const Affine& parent = bone.parent < 0 ? figure : places[static_cast<std::size_t>(bone.parent)];
    places.push_back(parent * Affine::Place(at, -clockwise, stretch));
  }
  return places;
}

std::optional<Vec2> Figure::BonePoint(const std::string& name) const {
  const int bone = Drawing().FindBone(name);
  if (bone < 0) return std::nullopt;
  return BonePlaces()[static_cast<std::size_t>(bone)].Apply({});
}

void Figure::SetBonePosition(const std::string& name, Vec2 position) {
  const int number = Drawing().FindBone(name);
  if (number < 0) return;
  const FigureBone& bone = Drawing().Bones()[static_cast<std::size_t>(number)];
  // The position is given in world units from the parent, and the reach limits how far it may be
  // from the bone's usual place: with a reach of 5, a bone asked to go 10 away stops at 5 in the
  // same direction.
  Vec2 away = position * kUnitsPerWorldUnit - bone.at;
  if (bone.reach > 0 && away.Length() > bone.reach) away = away * (bone.reach / away.Length());
  movedBones_[number] = bone.at + away;
}

// An unknown bone is -1, which SetBonePosition doesn't store, so nothing is erased.
void Figure::ResetBone(const std::string& name) { movedBones_.erase(Drawing().FindBone(name)); }

// ---- drawing

std::vector<FigureLayer> Figure::Layers() const {
  const std::vector<Affine> bones = BonePlaces();
  const FigureFace face = Face();
  // A skin that was set goes before the one named in `wears`.
  const FigureSkin* skin = skin_ ? &*skin_ : FindSkin(wears);
  std::vector<FigureLayer> layers;
  const auto add = [&](const FigurePart& part, int bone, float visible) {
    if (visible > 0)
      layers.push_back(
          {part.picture, bones[static_cast<std::size_t>(bone)] * part.place, part.tint.WithAlpha(visible)});
  };
  for (int number = 0; number < static_cast<int>(Drawing().Slots().size()); ++number) {
    const FigureSlot& slot = Drawing().Slots()[static_cast<std::size_t>(number)];
    const auto changed = slots_.find(number);
    const float visible = changed == slots_.end() ? 1 : changed->second.alpha;
    if (const FigurePart* part = PartIn(number, face, skin)) add(*part, slot.bone, visible);
    // Hints lie directly over the slot's own part, below the slots that follow, and fade with the
    // slot's alpha.
    for (const auto& [track, state] : tracks_)
      if (state.play && !state.play->move && state.play->garment.what == GarmentMove::What::Hint)
        if (const FigurePart* hint = Drawing().FindPart(number, state.play->garment.garment + kGarmentHint))
          add(*hint, slot.bone, visible * kHintAlpha);
  }
  return layers;
}

Box Figure::DrawnArea() const {
  std::optional<Box> bounds;
  for (const FigureLayer& layer : Layers()) {
    const Box area = layer.place.ApplyToBox(layer.picture->Area());
    if (!bounds) bounds = area;
    bounds->Include(area.min);
    bounds->Include(area.max);
  }
  return bounds.value_or(Box{});
}

PictureRef FigurePicture(const std::string& name) {
  constexpr float kThingSize = 200;
  const Figure figure(name);
  const Box area = figure.DrawnArea();
  // The longer side becomes 200: an area of 2 by 1 is scaled by 100 to 200 by 100. The minimum
  // avoids dividing by zero when nothing is drawn.
  const float scale = kThingSize / std::max({area.Size().x, area.Size().y, 0.01f});
  // Moves the middle of the drawn area to the origin; the shift is multiplied by the scale because
  // it applies after scaling.
  const Affine place = Affine::Place(area.Centre() * -scale, 0, {scale, scale});
  std::vector<CollagePiece> pieces;
  AddFigure(pieces, figure, place);
  return Collage("figures/" + name, area.Size() * scale, 0, std::move(pieces));
}

}  // namespace engine
