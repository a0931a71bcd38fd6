/*
 * Requests are gathered and answered together by Run, which climbs from each asker to the
 * outermost object its size can matter to and arranges downwards from there. Sizes go up as
 * wishes: WishOf joins those of an object's components, and a group makes its own from its
 * children's. Places go down: a group divides its size among its children before they arrange
 * theirs. Width is settled before height, as a grid with neither columns nor rows set needs its
 * width to know how many rows it has.
 */
#include "engine/screen/layout.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

const Registered<LayoutElement> kLayoutElement("LayoutElement");
const Registered<Row> kRow("Row");
const Registered<Column> kColumn("Column");
const Registered<Grid> kGrid("Grid");
const Registered<FitContent> kFitContent("FitContent");

float Along(Vec2 v, int axis) { return axis == 0 ? v.x : v.y; }

bool IsIgnored(const SceneObject& object) {
  const auto element = object.Get<LayoutElement>();
  return element && element->ignored && element->IsWorking();
}

Ref<LayoutGroup> GroupOf(const SceneObject& object) {
  for (const auto& component : object.Components())
    if (auto* group = dynamic_cast<LayoutGroup*>(component.Get()); group && group->IsWorking()) return group;
  return nullptr;
}

}  // namespace

// Who asked for a layout, and the groups that must notice when their children change.
class Layouts {
 public:
  static Layouts& Now() { return World::Now().Service<Layouts>(); }

  void Ask(Ref<SceneObject> object) {
    if (object && std::ranges::find(asked_, object) == asked_.end()) asked_.push_back(object);
  }
  void Join(LayoutGroup& group) {
    // Taking the group itself out first keeps it in the list once, however often it is switched
    // on.
    std::erase_if(groups_, [&](const auto& one) { return !one || one.Get() == &group; });
    groups_.push_back(group);
  }

  void Run() {
    constexpr int kMostRounds = 10;  // two parts that want different sizes must not hold up the app
    if (const auto tree = World::Now().TreeChanges(); std::exchange(seenTree_, tree) != tree) FindChangedGroups();
    for (int round = 0; round < kMostRounds && !asked_.empty(); ++round) {
      std::vector<Ref<SceneObject>> tops;
      // The list is emptied before the work, so requests made while arranging wait for the next
      // round. What is still waiting after the last round is dropped.
      for (const auto& object : std::exchange(asked_, {})) {
        if (!object || !object->IsActive()) continue;
        const auto top = Top(object);
        if (std::ranges::find(tops, top) == tops.end()) tops.push_back(top);
      }
      for (const auto& top : tops)
        for (const int axis : {0, 1}) Arrange(*top, axis);
    }
    asked_.clear();
  }

  void AfterResize(SceneObject& object) {
    if (GroupOf(object)) Ask(object);
    const auto parent = object.Parent();
    // A resize that the parent's group is just making must not make that parent ask again.
    if (parent && parent != placing_ && GroupOf(*parent)) Ask(parent);
  }

 private:
  void FindChangedGroups() {
    std::erase(groups_, nullptr);
    for (const auto& group : groups_) {
      if (!group->IsWorking()) continue;
      if (auto children = group->Placed(); children != group->seen_) {
        group->seen_ = std::move(children);
        Ask(group->Object());
      }
    }
  }

  // The outermost group that this one's size can matter to.
  static Ref<SceneObject> Top(Ref<SceneObject> object) {
    while (true) {
      const auto parent = object->Parent();
      // For a text in a Row in a Column this climbs to the Column. An ignored object ends the
      // climb, as Placed leaves it out of its parent's sums.
      if (!parent || IsIgnored(*object) || !(GroupOf(*parent) || parent->Get<FitContent>())) return object;
      object = parent;
    }
  }

  static void Fit(SceneObject& object, int axis) {
    const auto fit = object.Get<FitContent>();
    const auto area = object.Get<Rectangle>();
    if (!fit || !fit->IsWorking() || !area || !(axis == 0 ? fit->width : fit->height)) return;
    Vec2 size = area->Size();
    (axis == 0 ? size.x : size.y) = WishOf(object, axis).preferred;
    if (size != area->Size()) area->SetSize(size);
  }

  // The order matters: the object takes its own size first because its group divides it, and the
  // children's FitContent comes before PlaceAlong, which may read their sizes. Only then can the
  // children arrange what is in them.
  void Arrange(SceneObject& object, int axis) {
    Fit(object, axis);
    const auto group = GroupOf(object);
    if (!group) return;
    const auto before = std::exchange(placing_, Ref<SceneObject>(object));
    const auto children = group->Placed();
    for (const auto& child : children) Fit(child->Object(), axis);
    group->PlaceAlong(axis);
    placing_ = before;
    for (const auto& child : children) Arrange(child->Object(), axis);
  }

  std::vector<Ref<SceneObject>> asked_;
  std::vector<Ref<LayoutGroup>> groups_;
  std::uint32_t seenTree_ = 0;
  Ref<SceneObject> placing_;
};

void AskForLayout(Ref<SceneObject> object) { Layouts::Now().Ask(object); }
void AskForLayoutAfterResize(SceneObject& object) { Layouts::Now().AfterResize(object); }
void RunLayouts() { Layouts::Now().Run(); }
void LayOutNow(Ref<SceneObject> object) {
  AskForLayout(object);
  // Arrange goes no deeper than an object without a group, so what lies below such an object has
  // to ask for itself.
  for (const auto& group : object->GetBelow<LayoutGroup>()) AskForLayout(group->Object());
  for (const auto& fit : object->GetBelow<FitContent>()) AskForLayout(fit->Object());
  RunLayouts();
}

Wish WishOf(const SceneObject& object, int axis) {
  // A LayoutElement overrides the others wherever it says 0 or more: a picture that prefers 80
  // beside an element that prefers 120 gives 120. Among the others the largest wish counts.
  Wish all{0, 0, 0}, said;
  for (const auto& component : object.Components()) {
    const auto* one = dynamic_cast<const HasWish*>(component.Get());
    if (!one || !component->IsWorking()) continue;
    const Wish wish = one->WishAlong(axis);
    if (dynamic_cast<const LayoutElement*>(component.Get())) {
      said = wish;
      continue;
    }
    all.min = std::max(all.min, wish.min);
    all.preferred = std::max(all.preferred, wish.preferred);
    all.flexible = std::max(all.flexible, wish.flexible);
  }
  if (said.min >= 0) all.min = said.min;
  if (said.preferred >= 0) all.preferred = said.preferred;
  if (said.flexible >= 0) all.flexible = said.flexible;
  // A minimum of 100 lifts a preferred 80 to 100, so PlaceAlong can go from the one up to the
  // other.
  all.preferred = std::max(all.min, all.preferred);
  return all;
}

void FieldOf<Padding>::Read(Padding& v, const Json& j, const ReadPlace&) {
  auto n = ReadNumbers(j, {1, 4}, "padding as [left, top, right, bottom] or one number");
  n.resize(4, n[0]);
  v = {n[0], n[1], n[2], n[3]};
}

// ---- groups

void LayoutGroup::OnEnabled() {
  Layouts::Now().Join(*this);
  AskForLayout(Object());
}

std::vector<Ref<Rectangle>> LayoutGroup::Placed() const {
  std::vector<Ref<Rectangle>> placed;
  for (const auto& child : Object().Children()) {
    const auto area = child->IsActive() ? child->Get<Rectangle>() : nullptr;
    if (area && !IsIgnored(*child)) placed.push_back(area);
  }
  return placed;
}

// Relies on the order of Align, three to a line: the remainder by 3 is the horizontal place, the
// quotient the vertical one. In a width of 500 with paddings 40 and 60, a length of 200 leaves 200
// free; Centre is 4, 4 % 3 is 1, so it starts at 40 + 100 = 140.
float LayoutGroup::Start(int axis, float length) const {
  const auto area = Object().Get<Rectangle>();
  const float free = Along(area->Size(), axis) - Around(axis) - length;
  const int place = static_cast<int>(align);
  return Before(axis) + free * static_cast<float>(axis == 0 ? place % 3 : place / 3) / 2;
}

void LayoutGroup::Put(Rectangle& child, int axis, float start, float length) {
  // The size is read before the anchors change, so that the other axis keeps its length. Starts
  // count down from the top while y is negative there: start 10, length 40 and a pivot in the
  // middle give y = -10 - 20 = -30.
  Vec2 size = child.Size(), place = child.AnchoredPlace();
  constexpr Anchors kUpperLeft{{0, 1}, {0, 1}};
  if (child.GetAnchors() != kUpperLeft) child.SetAnchors(kUpperLeft);
  if (axis == 0) {
    size.x = length;
    place.x = start + length * child.Pivot().x;
  } else {
    size.y = length;
    place.y = -start - length * (1 - child.Pivot().y);
  }
  if (child.SizeDelta() != size) child.SetSizeDelta(size);
  child.SetAnchoredPlace(place);
}

// ---- rows and columns

Wish LineLayout::WishOfChild(const Rectangle& child, int axis) const {
  const float size = Along(child.Size(), axis);
  // A child whose size is not set counts with the size it has, as minimum and preferred, so it is
  // never planned smaller.
  Wish wish = setsSize[axis] ? WishOf(child.Object(), axis) : Wish{size, size, 0};
  if (spreads[axis]) wish.flexible = std::max(wish.flexible, 1.0f);
  return wish;
}

Wish LineLayout::WishAlong(int axis) const {
  const bool along = axis == (isColumn ? 1 : 0);
  Wish all{0, 0, 0};
  const auto children = Placed();
  for (const auto& child : children) {
    const Wish one = WishOfChild(*child, axis);
    all.min = along ? all.min + one.min : std::max(all.min, one.min);
    all.preferred = along ? all.preferred + one.preferred : std::max(all.preferred, one.preferred);
    all.flexible = along ? all.flexible + one.flexible : std::max(all.flexible, one.flexible);
  }
  // Children of 100 and 60 with spacing 24 and 80 of padding want 264 along the line. Without
  // children the gaps are skipped, as the unsigned count less one would wrap round.
  const float rest =
      Around(axis) + (along && !children.empty() ? spacing * static_cast<float>(children.size() - 1) : 0);
  all.min += rest;
  all.preferred += rest;
  return all;
}

void LineLayout::PlaceAlong(int axis) {
  const auto children = Placed();
  const float size = Along(Object().Get<Rectangle>()->Size(), axis);
  if (axis != (isColumn ? 1 : 0)) {
    for (const auto& child : children) {
      const Wish wish = WishOfChild(*child, axis);
      const float inner = size - Around(axis);
      // Across the line each child is on its own: with 200 inside, one that prefers 120 gets 120,
      // or all 200 if it is flexible, but never less than its minimum.
      const float room = std::max(wish.min, wish.flexible > 0 ? inner : std::min(inner, wish.preferred));
      const float own = setsSize[axis] ? room : Along(child->Size(), axis);
      Put(*child, axis, Start(axis, own), own);
    }
    return;
  }
  // From the least to the preferred sizes, and only then a share of what is left.
  const Wish all = WishAlong(axis);
  // Two children from 50 to 100 get 75 each in a size of 150, as way is 0.5. In 260 with flexible
  // 1 and 2 the 60 left over make a share of 20, so they get 120 and 140.
  const float over = size - all.preferred;
  const float share = over > 0 && all.flexible > 0 ? over / all.flexible : 0;
  const float way = all.preferred > all.min ? std::clamp((size - all.min) / (all.preferred - all.min), 0.0f, 1.0f) : 1;
  // Alignment matters only if nobody takes the room left over. Start takes off the padding itself,
  // so it must not be in the length given.
  float at = over > 0 && share == 0 ? Start(axis, all.preferred - Around(axis)) : Before(axis);
  for (const auto& child : children) {
    const Wish wish = WishOfChild(*child, axis);
    const float room = Lerp(wish.min, wish.preferred, way) + wish.flexible * share;
    const float own = setsSize[axis] ? room : Along(child->Size(), axis);
    const int place = static_cast<int>(align);
    const float part = static_cast<float>(axis == 0 ? place % 3 : place / 3) / 2;
    // A child that keeps its size can get more room than it fills, and is aligned within it.
    Put(*child, axis, at + (room - own) * part, own);
    at += room + spacing;
  }
}

// ---- grids

int Grid::ColumnsFor(int count) const {
  if (columns > 0) return columns;
  if (rows > 0) return std::max(1, (count + rows - 1) / rows);
  // The last column needs no spacing after it, so one is added to the room: 320 wide with cells of
  // 100 and spacing 10 makes 330 / 110 = 3 columns. The small extra keeps rounding from losing
  // one.
  const float room = Object().Get<Rectangle>()->Size().x - Around(0) + spacing.x + 0.001f;
  return cell.x + spacing.x > 0 ? std::max(1, static_cast<int>(room / (cell.x + spacing.x))) : 1;
}

Wish Grid::WishAlong(int axis) const {
  const int count = static_cast<int>(Placed().size());
  const int wide = ColumnsFor(count),
            cells = axis == 0 ? std::min(wide, std::max(count, 1)) : (count + wide - 1) / wide;
  const float length = Around(axis) + static_cast<float>(cells) * (Along(cell, axis) + Along(spacing, axis)) -
                       (cells > 0 ? Along(spacing, axis) : 0);
  // With a free number of columns one cell is enough as the minimum, while the preferred width
  // comes from the columns that fit now.
  return {axis == 0 && columns == 0 && rows == 0 ? Around(0) + cell.x : length, length, -1};
}

void Grid::PlaceAlong(int axis) {
  const auto children = Placed();
  const int count = static_cast<int>(children.size()), wide = ColumnsFor(count);
  const int cells = axis == 0 ? std::min(wide, count) : (count + wide - 1) / wide;
  const float step = Along(cell, axis) + Along(spacing, axis);
  // The block is aligned as a whole, so a last row that is not full still begins at the left of
  // the block.
  const float start = Start(axis, static_cast<float>(cells) * step - Along(spacing, axis));
  for (int i = 0; i < count; ++i)
    Put(*children[static_cast<std::size_t>(i)], axis,
        start + step * static_cast<float>(axis == 0 ? i % wide : i / wide), Along(cell, axis));
}

}  // namespace engine
