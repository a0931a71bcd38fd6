/*
 * Turns pointer events into values and movement on a canvas and tells listeners through wired
 * events. Sliders and scroll bars make a value of a finger's place on their track and write it
 * back as anchors of the handle. A scroll view moves with drags and wheel turns as they come; its
 * late update then works out speed, gliding and the pull back from an end, and passes the place on
 * to its bars. Bars call back into the view, so a flag breaks that circle. A dropdown builds its
 * list from these same parts.
 */
#include "engine/screen/controls.h"

#include <algorithm>

namespace engine {
namespace {

const Registered<Button> kButton("Button");
const Registered<Slider> kSlider("Slider");
const Registered<ScrollBar> kScrollBar("ScrollBar");
const Registered<ScrollView> kScrollView("ScrollView");
const Registered<Dropdown> kDropdown("Dropdown");

// How far along this rectangle a finger is, from 0 to 1.
Vec2 PartAt(const Rectangle& track, Vec2 pixels) {
  // A finger beyond the track counts as at its end, and a side without length gives 0 instead of a
  // division by zero. On a track from -100 to 100 a finger at 50 gives 150 / 200 = 0.75.
  const Box box = track.Local();
  const Vec2 at = track.FromScreen(pixels) - box.min, size = box.Size();
  return {size.x > 0 ? std::clamp(at.x / size.x, 0.0f, 1.0f) : 0,
          size.y > 0 ? std::clamp(at.y / size.y, 0.0f, 1.0f) : 0};
}

bool IsDown(int finger) {
  return std::ranges::any_of(Input::Now().Touches(), [&](const Touch& touch) { return touch.id == finger; });
}

}  // namespace

// ---- buttons

void Button::OnPointerDown(Pointer&) {
  if (!interactable) return;
  if (const auto events = EventSystem::Current()) events->Select(Object());
  ++fingers_;
  Show(true);
}

void Button::OnPointerUp(Pointer&) {
  // Stops at 0, because a finger that came down while the button was not interactable was never
  // counted, yet its lifting arrives here too.
  fingers_ = std::max(0, fingers_ - 1);
  if (fingers_ == 0) Show(false);
}

void Button::OnDisabled() {
  fingers_ = 0;
  Show(false);
}

void Button::OnClick(Pointer&) { Click(); }
void Button::OnSubmit() { Click(); }
void Button::Click() {
  if (interactable && IsWorking()) onClick();
}

void Button::Show(bool pressed) {
  // Stores the new state and compares the old one: a second finger on a held button leaves the
  // face alone.
  if (std::exchange(isShownPressed_, pressed) == pressed) return;
  if (const auto face = Face()) {
    face->isPressed = pressed;
    face->shade = pressed ? pressedShade : 1;
    face->shownInstead = pressed ? pressedPicture : nullptr;
  }
}

// ---- sliders

void Slider::OnPointerDown(Pointer& pointer) {
  // A second finger is refused while the first is still among the touches. If that one vanished
  // without a pointer up, the new one takes over.
  if (!interactable || (finger_ >= 0 && finger_ != pointer.id && IsDown(finger_))) return;
  finger_ = pointer.id;
  Follow(pointer);
}
void Slider::OnDrag(Pointer& pointer) {
  if (interactable && pointer.id == finger_) Follow(pointer);
}
void Slider::OnPointerUp(Pointer& pointer) {
  if (pointer.id == finger_) finger_ = -1;
}

void Slider::Follow(const Pointer& pointer) {
  // The track is the handle's parent, since ShowValue sets the anchors within it. From 0 to 10, a
  // finger at 0.75 gives 7.5, or 8 when whole.
  const auto track = handle ? handle->Above() : nullptr;
  SetValue(Lerp(least, most, PartAt(track ? *track : *Object().Get<Rectangle>(), pointer.place).x));
}

void Slider::SetValue(float value) {
  const float before = value_;
  SetValueSilently(value);
  // Compared after rounding and clamping, so a drag within one whole step tells nobody.
  if (value_ != before) onChanged(value_);
}

void Slider::SetValueSilently(float value) {
  if (!std::isfinite(value)) return;
  if (whole) value = std::round(value);
  // The ends are sorted first because std::clamp needs them in order; least may be greater than
  // most.
  value_ = std::clamp(value, std::min(least, most), std::max(least, most));
  ShowValue();
}

void Slider::ShowValue() {
  // Holds for a reversed range too: least 10, most 0 and value 7.5 give -2.5 / -10 = 0.25. Equal
  // ends give 0.
  const float part = most == least ? 0 : (value_ - least) / (most - least);
  if (handle) {
    Anchors at = handle->GetAnchors();
    at.min.x = at.max.x = part;
    handle->SetAnchors(at);
  }
  if (fill) {
    Anchors at = fill->GetAnchors();
    at.min.x = 0;
    at.max.x = part;
    fill->SetAnchors(at);
  }
}

// ---- scroll bars

void ScrollBar::Follow(const Pointer& pointer) {
  const auto track = handle ? handle->Above() : nullptr;
  const Vec2 at = PartAt(track ? *track : *Object().Get<Rectangle>(), pointer.place);
  // Brings the middle of the handle under the finger. With part 0.25 a finger at 0.5 gives (0.5 -
  // 0.125) / 0.75 = 0.5. At part 1 the handle has no way to go, and the division would be by zero.
  if (part_ < 1) SetValue(((isUpright ? at.y : at.x) - part_ / 2) / (1 - part_));
}

void ScrollBar::SetValue(float value) {
  if (!std::isfinite(value)) return;
  const float before = std::exchange(value_, std::clamp(value, 0.0f, 1.0f));
  if (value_ == before) return;
  Show();
  onChanged(value_);
}

void ScrollBar::SetPart(float part) {
  if (std::exchange(part_, std::clamp(part, 0.05f, 1.0f)) != part_) Show();
}

void ScrollBar::Show() {
  if (!handle) return;
  Anchors at = kWholeParent;
  // Value 0.5 and part 0.25 put the handle from 0.375 to 0.625 of its parent; the zero offsets
  // leave its length to the anchors alone.
  const float from = value_ * (1 - part_);
  (isUpright ? at.min.y : at.min.x) = from;
  (isUpright ? at.max.y : at.max.x) = from + part_;
  handle->SetAnchors(at);
  handle->SetOffsets({}, {});
}

// ---- scroll views

void ScrollView::ListenToBars() {  // code sets them after it has made the view
  const auto listen = [this](ScrollBar& bar, void (ScrollView::*follow)(float)) {
    // Removed first, since this runs at creation and again at start, and a bar must not call
    // twice.
    bar.onChanged.Remove(this, follow);
    bar.onChanged.Add(this, follow);
  };
  if (horizontalBar) listen(*horizontalBar, &ScrollView::SetHorizontalPlace);
  if (verticalBar) listen(*verticalBar, &ScrollView::SetVerticalPlace);
}

void ScrollView::OnDisabled() {
  finger_ = -1;
  speed_ = {};
}

const Rectangle& ScrollView::View() const { return viewport ? *viewport : *Object().Get<Rectangle>(); }

// A content that is smaller than the view rests where its pivot says: it counts as one that fills the view.
ScrollView::Extent ScrollView::Measure() const {
  Extent now{View().Local(), {}};
  const Box own = content->Local();
  const Affine way = View().Object().ToWorld().Inverse() * content->Object().ToWorld();
  // Begins as a point and grows to the other corner, so a mirrored content still has its min below
  // its max.
  now.content = {way.Apply(own.min), way.Apply(own.min)};
  now.content.Include(way.Apply(own.max));
  const Vec2 spare = now.view.Size() - now.content.Size(), pivot = content->Pivot();
  // The spare room is shared out by the pivot. A content 100 high in a view of 400 with pivot y 1
  // gets all 300 below it, so its top belongs at the view's top.
  if (spare.x > 0) now.content.min.x -= spare.x * pivot.x, now.content.max.x += spare.x * (1 - pivot.x);
  if (spare.y > 0) now.content.min.y -= spare.y * pivot.y, now.content.max.y += spare.y * (1 - pivot.y);
  return now;
}

Vec2 ScrollView::WayBack(Vec2 moved) const {
  const Extent now = Measure();
  const auto along = [](float viewMin, float viewMax, float min, float max) {
    constexpr float kNothing = 0.01f;
    // A gap at the lower end counts first. View 0 to 400, content 30 to 630: the way back is -30.
    // Gaps up to kNothing are taken for rounding.
    if (min > viewMin + kNothing) return viewMin - min;
    return max < viewMax - kNothing ? viewMax - max : 0;
  };
  return {
      horizontal ? along(now.view.min.x, now.view.max.x, now.content.min.x + moved.x, now.content.max.x + moved.x) : 0,
      vertical ? along(now.view.min.y, now.view.max.y, now.content.min.y + moved.y, now.content.max.y + moved.y) : 0};
}

void ScrollView::MoveBy(Vec2 way) {
  if (way != Vec2{}) content->SetAnchoredPlace(content->AnchoredPlace() + way);
}

void ScrollView::OnDragReady(Pointer&) {
  if (IsWorking()) speed_ = {};  // a finger stops what glides
}

void ScrollView::OnBeginDrag(Pointer& pointer) {
  if (!IsWorking() || !content) return;
  if (finger_ >= 0 && finger_ != pointer.id && IsDown(finger_)) return;
  finger_ = pointer.id;
  // Remembered because OnLateUpdate lets go of a finger missing from the touches, and a pointer
  // that never was a touch would lose its drag there.
  isTouch_ = IsDown(finger_);
  dragFrom_ = View().FromScreen(pointer.place);
  contentFrom_ = content->AnchoredPlace();
  speed_ = {};
}

void ScrollView::OnDrag(Pointer& pointer) {
  if (!IsWorking() || !content || pointer.id != finger_) return;
  // Reckoned from where the drag began, not from the last event, so the give at an end does not
  // add up. Finger moved 30, content already moved 20: 10 remain.
  Vec2 way = contentFrom_ + View().FromScreen(pointer.place) - dragFrom_ - content->AnchoredPlace();
  way = way * Vec2{horizontal ? 1.0f : 0, vertical ? 1.0f : 0};
  const Vec2 back = WayBack(way), size = View().Size();
  // Beyond the end the content follows less and less, and never further than the view is large.
  const auto give = [&](float over, float room) {
    // With 400 of room, 100 beyond the end become (1 - 1 / 1.1375) * 400, about 48.
    return elastic && room > 0 ? std::copysign((1 - 1 / (std::fabs(over) * 0.55f / room + 1)) * room, over) : 0;
  };
  // First exactly to the end, then the give beyond it; back points inwards, hence the minus below.
  way += back;
  if (back.x != 0) way.x += give(-back.x, size.x);
  if (back.y != 0) way.y += give(-back.y, size.y);
  MoveBy(way);
}

void ScrollView::OnEndDrag(Pointer& pointer) {
  if (pointer.id == finger_) finger_ = -1;
}

void ScrollView::OnScroll(Pointer& pointer) {
  constexpr float kTurn = 90;  // units for one click of the wheel
  if (!content) return;
  // Over a row inside a page the wheel means the page; over a row alone, the row.
  const auto parent = Object().Parent();
  const auto outer = parent ? parent->GetAbove<ScrollView>() : nullptr;
  if (!vertical && pointer.wheel.x == 0 && outer && outer->IsWorking()) return outer->OnScroll(pointer);
  // A view that only goes sideways takes the upright wheel when there is no sideways turn.
  const float sideways = vertical || pointer.wheel.x != 0 ? -pointer.wheel.x : pointer.wheel.y;
  speed_ = {};
  MoveBy({horizontal ? sideways * kTurn : 0, vertical ? -pointer.wheel.y * kTurn : 0});
  // The wheel stops dead at an end, even in an elastic view.
  MoveBy(WayBack());
}

void ScrollView::OnLateUpdate() {
  if (!content) return;
  if (finger_ >= 0 && isTouch_ && !IsDown(finger_)) finger_ = -1;  // whoever passed us the drag is gone
  const auto moved = [&] {
    return std::exchange(lastPlace_, content->AnchoredPlace()) != lastPlace_ ||
           std::exchange(lastSize_, content->Size()) != lastSize_ ||
           std::exchange(lastView_, View().Size()) != lastView_;
  };
  // Must be read before moved() overwrites lastPlace_: the difference gives the speed of the drag.
  const Vec2 before = lastPlace_;
  const bool hasMoved = moved();
  if (rests_ && !hasMoved && finger_ < 0 && speed_ == Vec2{}) return;
  const float seconds = World::Now().UnscaledFrameSeconds();
  if (finger_ >= 0) {
    // Smoothed over several frames: 10 units in 0.02 seconds are 500 a second, of which a fifth
    // counts, so speed 0 becomes 100. It is what glides on after the finger lifts.
    if (glides && seconds > 0) speed_ = Lerp(speed_, (lastPlace_ - before) / seconds, std::min(1.0f, seconds * 10));
  } else {
    Glide(seconds);
    moved();
  }
  rests_ = finger_ < 0 && speed_ == Vec2{} && WayBack() == Vec2{};
  TellPlace();
}

void ScrollView::Glide(float seconds) {
  const Vec2 back = WayBack();
  const auto along = [&](float& speed, float back) {
    constexpr float kSlow = 1;  // units in a second: as good as standing
    if (!glides) speed = 0;
    if (back == 0) {
      // A power of the time, so the frame rate does not matter: 1000 units a second fall to 135
      // after one second.
      speed *= std::pow(0.135f, seconds);
      if (std::fabs(speed) < kSlow) speed = 0;
      return speed * seconds;
    }
    if (elastic) speed *= std::exp(-20 * seconds);
    // The pull below only comes nearer and nearer; this last jump lands exactly on the end, so
    // that the view can rest.
    if (!elastic || (std::fabs(back) < 0.5f && std::fabs(speed) < 30)) {
      speed = 0;
      return back;
    }
    // At a sixtieth of a second about 18 percent of the way back is made up in one frame.
    return speed * seconds + back * (1 - std::exp(-12 * seconds));
  };
  MoveBy({along(speed_.x, back.x), along(speed_.y, back.y)});
}

Vec2 ScrollView::ScrollPlace() const {
  if (!content) return {0, 1};
  const Extent now = Measure();
  // View 0 to 400, content -600 to 400: 600 hidden, 600 gone, place 1, the top. Beyond an end the
  // result leaves 0 to 1.
  const Vec2 hidden = now.content.Size() - now.view.Size(), gone = now.view.min - now.content.min;
  return {hidden.x > 0.01f ? gone.x / hidden.x : 0, hidden.y > 0.01f ? gone.y / hidden.y : 1};
}

void ScrollView::SetHorizontalPlace(float x) {
  if (isTelling_ || !content) return;
  const Extent now = Measure();
  speed_.x = 0;
  MoveBy({now.view.min.x - now.content.min.x - x * (now.content.Size().x - now.view.Size().x), 0});
}
void ScrollView::SetVerticalPlace(float y) {
  if (isTelling_ || !content) return;
  const Extent now = Measure();
  speed_.y = 0;
  // ScrollPlace turned round: with 600 hidden and the content's min at -600, y 0.5 moves it up by
  // 600 - 300 = 300.
  MoveBy({0, now.view.min.y - now.content.min.y - y * (now.content.Size().y - now.view.Size().y)});
}

void ScrollView::TellPlace() {
  const Vec2 place = ScrollPlace();
  const Extent now = Measure();
  // A bar clamps its value, so beyond an end its answer would stop the speed and undo the give.
  isTelling_ = true;  // the bars answer with the same place
  if (horizontalBar) {
    horizontalBar->SetPart(now.view.Size().x / now.content.Size().x);
    horizontalBar->SetValue(place.x);
  }
  if (verticalBar) {
    verticalBar->SetPart(now.view.Size().y / now.content.Size().y);
    verticalBar->SetValue(place.y);
  }
  isTelling_ = false;
  if (std::exchange(toldPlace_, place) != place) onChanged(place);
}

// ---- lists to choose from

void Dropdown::OnCreated() { ShowValue(); }
void Dropdown::OnClick(Pointer&) { IsOpen() ? Close() : Open(); }

void Dropdown::SetOptions(std::vector<std::string> options) {
  options_ = std::move(options);
  // The choice stays within a shorter list without telling onChanged: value 4 becomes 2 when three
  // options are left. An empty list gives 0.
  value_ = std::clamp(value_, 0, std::max(0, static_cast<int>(options_.size()) - 1));
  Close();
  ShowValue();
}

void Dropdown::SetValue(int value) {
  if (value < 0 || value >= static_cast<int>(options_.size()) || value == value_) return;
  value_ = value;
  ShowValue();
  onChanged(value_);
}

void Dropdown::ShowValue() {
  if (label) label->SetText(options_.empty() ? "" : options_[static_cast<std::size_t>(value_)]);
}

void Dropdown::Close() {
  if (list_) list_->SetActive(false);
  // list_ is already empty when Destroy runs, so IsOpen() is false by then.
  Destroy(std::exchange(list_, nullptr));
}

// Over everything on the canvas: a shade that closes the list, and on it the list, as high as there is room.
void Dropdown::Open() {
  const auto own = Object().Get<Rectangle>();
  const auto canvas = own ? own->OnCanvas() : nullptr;
  if (!canvas || options_.empty() || list_) return;
  const Rectangle& screen = *canvas->Object().Get<Rectangle>();
  const Box room = screen.Local();
  Box place{screen.PointFrom(*own, own->Local().min), screen.PointFrom(*own, own->Local().max)};

  SceneObject& shade = MakeObject("list", canvas->Object());
  list_ = shade;
  shade.Add<Rectangle>().FillParent();
  shade.Add<Image>().colour = {0, 0, 0, 0};
  shade.Add<Button>().onClick.Add(this, &Dropdown::Close);

  constexpr float kGap = 14, kEdge = 12, kRound = 24;
  const float rowsHeight = rowHeight * static_cast<float>(options_.size()), wanted = rowsHeight + 2 * kEdge;
  const float below = place.min.y - room.min.y - 2 * kGap, above = room.max.y - place.max.y - 2 * kGap;
  // Six rows of 90 want 564. With 300 below and 700 above it opens upwards in full; with 400 above
  // it is 400 high and its rows scroll.
  const bool opensUp = below < wanted && above > below;
  const float height = std::min(wanted, std::max(above, below));
  SceneObject& panel = MakeObject("panel", shade);
  auto& area = panel.Add<Rectangle>();
  // The pivot lies on the side next to the dropdown, so the panel grows away from it.
  area.SetPivot({0, opensUp ? 0.0f : 1.0f});
  area.SetSizeDelta({place.Size().x, height});
  area.SetAnchoredPlace(Vec2{place.min.x, opensUp ? place.max.y + kGap : place.min.y - kGap} - room.Centre());
  auto& card = panel.Add<Image>();
  card.colour = {1, 0.973f, 0.918f, 1};
  card.corners = {kRound, kRound, kRound, kRound};
  SceneObject& window = MakeObject("view", panel);
  auto& inside = window.Add<Rectangle>();
  inside.SetAnchors(kWholeParent);
  inside.SetOffsets({kEdge, kEdge}, {-kEdge, -kEdge});
  window.Add<RectangleMask>();
  auto& view = window.Add<ScrollView>();
  view.horizontal = false;

  SceneObject& rows = MakeObject("rows", window);
  auto& all = rows.Add<Rectangle>();
  all.SetPivot({0.5f, 1});
  all.SetAnchors({{0, 1}, {1, 1}});
  // No width of its own: the anchors stretch it to the window, and the height is that of the rows
  // together.
  all.SetSizeDelta({0, rowsHeight});
  view.content = all;
  for (int i = 0; i < static_cast<int>(options_.size()); ++i) {
    SceneObject& row = MakeObject(options_[static_cast<std::size_t>(i)], rows);
    auto& line = row.Add<Rectangle>();
    line.SetPivot({0.5f, 1});
    line.SetAnchors({{0, 1}, {1, 1}});
    line.SetSizeDelta({0, rowHeight});
    line.SetAnchoredPlace({0, -rowHeight * static_cast<float>(i)});
    auto& ground = row.Add<Image>();
    ground.colour = i == value_ ? Colour{0.933f, 0.851f, 0.722f, 1} : Colour{1, 1, 1, 0};
    ground.corners = {kRound - kEdge, kRound - kEdge, kRound - kEdge, kRound - kEdge};
    row.Add<Button>().onClick.Add(Callback<>(this, [this, i] {
      // Closed before the value changes, so listeners of onChanged find IsOpen() false.
      Close();
      SetValue(i);
    }));
    SceneObject& name = MakeObject("name", row);
    name.Add<Rectangle>().FillParent();
    auto& text = name.Add<Label>();
    text.colour = {0.169f, 0.133f, 0.2f, 1};
    text.SetText(row.name);
    // Rows take the label's style, but their text may shrink to 20.
    TextStyle style = label ? label->Style() : TextStyle{};
    style.smallest = 20;
    text.SetStyle(style);
  }
}

}  // namespace engine
