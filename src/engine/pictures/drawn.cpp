/*
 * Keeps a list of the components that can be drawn and sorts it from back to front when asked. A
 * component joins when it is enabled and stays listed afterwards; InOrder passes over what is not
 * working and drops entries whose component is gone. A SortingGroup joins no list, it only
 * switches on the search for groups.
 */
#include "engine/pictures/drawn.h"

#include <algorithm>

#include "engine/scene/camera.h"
#include "engine/scene/world.h"

namespace engine {
namespace {

constexpr const char* kLayers[] = {"Default", "game-layer", "shelf", "top-layer"};
const Registered<SortingGroup> kSortingGroup("SortingGroup");

}  // namespace

Layer Layer::Named(std::string_view name, Layer otherwise) {
  const auto found = std::ranges::find(kLayers, name);
  return found == std::end(kLayers) ? otherwise : Layer{static_cast<int>(found - std::begin(kLayers))};
}
const char* Layer::Name() const { return kLayers[number]; }

void FieldOf<Layer>::Read(Layer& v, const Json& j, const ReadPlace&) {
  v.number = EnumNumber(j, kLayers, static_cast<int>(std::size(kLayers)));
}

class Drawing {
 public:
  static Drawing& Now() { return World::Now().Service<Drawing>(); }
  void Add(Drawn& drawn) {
    // The number is also the mark of being listed: it starts at 1, so 0 means not yet, and
    // enabling again changes nothing.
    if (drawn.came_ != 0) return;
    drawn.came_ = ++last_;
    all_.push_back(drawn);
  }
  std::vector<Ref<Drawn>> InOrder() {
    std::erase_if(all_, [](const auto& drawn) { return !drawn; });
    std::vector<std::pair<DrawPlace, Ref<Drawn>>> sorted;
    sorted.reserve(all_.size());
    for (const auto& drawn : all_)
      if (drawn->IsWorking() && drawn->Object().Position().z > Camera::kDepth)
        sorted.emplace_back(Place(*drawn), drawn);
    std::ranges::sort(sorted, {}, [](const auto& one) -> const DrawPlace& { return one.first; });
    std::vector<Ref<Drawn>> order;
    order.reserve(sorted.size());
    for (const auto& one : sorted) order.push_back(one.second);
    return order;
  }
  DrawPlace Place(const Drawn& drawn) const {
    DrawPlace place;
    // A smaller z is nearer, so it is negated: z 2 gives -2 and is drawn before z 1, which gives
    // -1.
    place.outer = {drawn.layer.number, drawn.order, -drawn.Object().Position().z};
    place.came = drawn.came_;
    if (!hasGroups) return place;
    if (const auto group = drawn.Object().GetAbove<SortingGroup>(); group && group->IsWorking()) {
      // The own key now only decides among the group's members, as the group's key takes its place
      // in the world.
      place.inner = place.outer;
      place.outer = {group->layer.number, group->order, -group->Object().Position().z};
      place.group = group->Place();
    }
    return place;
  }
  bool hasGroups = false;

 private:
  std::vector<Ref<Drawn>> all_;
  std::uint32_t last_ = 0;
};

void Drawn::OnEnabled() { Drawing::Now().Add(*this); }
void SortingGroup::OnEnabled() { Drawing::Now().hasGroups = true; }

DrawPlace PlaceOf(const Drawn& drawn) { return Drawing::Now().Place(drawn); }
std::vector<Ref<Drawn>> InDrawingOrder() { return Drawing::Now().InOrder(); }

}  // namespace engine
