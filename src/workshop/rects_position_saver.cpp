/*
 * Records the layout of all rectangles below the scene roots and writes it back later. Saving
 * replaces the previous snapshot as a whole, and reverting works on the snapshot that was current
 * when it was asked for.
 */
#include "workshop/rects_position_saver.h"

#include "engine/screen/layout.h"

using engine::Task;

namespace workshop {
namespace {

Task<> TwoFrames() {
  co_await engine::NextFrame();
  co_await engine::NextFrame();
}

}  // namespace

// Not a coroutine itself: the snapshot is complete when the call returns, even if the two frames
// are never awaited.
Task<> RectsPositionSaver::SaveProperties() {
  auto snapshot = std::make_shared<Snapshot>();
  for (const auto& root : engine::World::Now().Roots())
    for (const auto& each : root->GetBelow<engine::Rectangle>())
      snapshot->push_back({each, each->Pivot(), each->AnchoredPlace(), each->SizeDelta(), each->GetAnchors()});
  _canvasProperties = std::move(snapshot);
  return TwoFrames();
}

Task<> RectsPositionSaver::RevertRects() { return Revert(_canvasProperties); }

// Holds its own share of the snapshot, so a save during the wait cannot change what is put back.
Task<> RectsPositionSaver::Revert(std::shared_ptr<const Snapshot> snapshot) {
  if (snapshot->empty()) co_return;
  co_await TwoFrames();
  for (const RectProperty& saved : *snapshot) {
    // The rectangle may have gone since the save.
    if (!saved.rectangle) continue;
    engine::Rectangle& rectangle = *saved.rectangle;
    rectangle.SetPivot(saved.pivot);
    rectangle.SetAnchors(saved.anchors);
    rectangle.SetSizeDelta(saved.sizeDelta);
    rectangle.SetAnchoredPlace(saved.anchoredPosition);
    rectangle.Object().SetLocalPosition(engine::Vec3(rectangle.Object().LocalPosition().XY(), 0));
  }
  for (const auto& root : engine::World::Now().Roots()) engine::LayOutNow(root);
}

}  // namespace workshop
