#include "workshop/mask_painter.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/scene/camera.h"
#include "engine/screen/input.h"

namespace workshop {
namespace {
const Registered<MaskPainter> kMaskPainter("workshop/MaskPainter");
constexpr float kReach = 0.035f;  // of the screen's height
constexpr const char* kPainted = "object-installed";
}  // namespace

void MaskPainter::OnStart() { spot->SetOn(false); }

void MaskPainter::OnPointerDown(Pointer& pointer) {
  if (!gameEnded_) Paint(pointer, false);
}
void MaskPainter::OnDrag(Pointer& pointer) {
  if (!gameEnded_) Paint(pointer, true);
}

void MaskPainter::Paint(const Pointer& pointer, bool isDrag) {
  const Vec2 before = stroke->AnchoredPlace(), now = Object().Get<Rectangle>()->FromScreen(pointer.place);
  stroke->SetAnchoredPlace(now);
  if (isDrag) {
    const Vec2 way = now - before;
    stroke->Object().SetLocalAngle(std::atan2(way.y, way.x) / kDegreesToRadians);
    Rectangle& brush = spot->Area();
    brush.SetOffsets({-way.Length(), 0}, brush.OffsetMax());
  }
  spot->blend = pointer.button == 0 ? Blend::Normal : Blend::Erase;
  spot->SetOn(true);
  CheckPoints(pointer.place);
}

void MaskPainter::CheckPoints(Vec2 finger) {
  const auto points = Object().Child("Mask/Leaf-new")->Children();
  for (const auto& point : points) {
    const auto rectangle = point->Get<Rectangle>();
    const Vec2 place = rectangle ? rectangle->ToScreen({}) : point->Position().XY();
    if (Distance(place, finger) <= kReach * ScreenSize().y) point->tag = kPainted;
  }
  if (points.empty() || !std::ranges::all_of(points, [](const auto& point) { return point->tag == kPainted; })) return;
  for (const auto& point : points) point->tag = "Untagged";
  gameEnded_ = true;
  Log("COLOURED!!!");
  actionCompleteColor_();
}

}  // namespace workshop
