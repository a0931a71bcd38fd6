// An endless strip of items that a finger drags, and that always comes to rest with one of them in the middle.
//
//   void GamesScroll::OnStart() { CreateScrollView(MakeItems(), 100); SetTouchEnabled(true); }
//   void GamesScroll::OnItemClicked(Ref<SceneObject> item) { Open(item); }
//
// Only the item in the middle can be tapped; a tap on another one brings it there. A horizontal strip takes items from
// one end to the other so that it never runs out. It draws through the main camera, which stands at the origin.
//
// Instead of this the app uses ScrollView: engine/screen/controls.h.
#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/screen/canvas_items.h"
#include "toolkit/sound/audio_controller.h"

namespace workshop {

enum class Orientation { Vertical, Horizontal };
enum class ScrollEase { BackOut, SineOut };

class MenuScrollview : public engine::Component {
 public:
  using Item = engine::Ref<engine::SceneObject>;

  void Fields(engine::FieldList& f) override { f("orientation", orientation)("scrollEase", scrollEase); }
  void OnUpdate() override;
  void OnDisabled() override;
  void OnPointerDown(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnPointerUp(engine::Pointer& pointer) override;

  void CreateScrollView(std::vector<Item> listOfMenuItems, float spaceBtwObjects);
  void SetTouchEnabled(bool enabled) { touchEnabled = enabled; }

  Item GetCurrentObjectInCenter() const { return nearestObjectInCenter; }
  Item GetObjectRelativeToCenter(int relativeIndex) const;  // none beyond the ends
  Item GetNextObjectToCenter() const;                       // after the last one comes the first
  Item GetPreviousObjectToCenter() const;

  void ScrollToItem(Item menuItem, bool withAnimation, float speedMove);
  void MoveToMenuItem(Item menuItem, bool withAnimation, float moveSpeed);  // seconds for each item on the way
  void MoveToMenuItemOnTap(Item menuItem);

  engine::Ease GetEase() const {
    return scrollEase == ScrollEase::BackOut ? engine::Ease::OutBack : engine::Ease::OutSine;
  }
  engine::Vec2 GetScreenInWorldPoint(float x, float y) const;  // in fractions of the screen

  Orientation orientation = Orientation::Horizontal;
  ScrollEase scrollEase = ScrollEase::BackOut;

 protected:
  // The item in the middle, or none when it no longer is there. The "inner" forms get what the finger really touched.
  virtual void OnItemClicked(Item item) = 0;
  virtual void OnItemPressed(Item item) = 0;
  virtual void OnItemReleased(Item item) = 0;
  virtual void OnInnerItemClicked(Item item) = 0;
  virtual void OnInnerItemPressed(Item item) = 0;
  virtual void OnInnerItemReleased(Item item) = 0;

 private:
  struct TouchMove {
    float way;      // along the strip, in canvas units
    float seconds;  // since the one before
  };
  bool IsHorizontal() const { return orientation == Orientation::Horizontal; }
  float Along(engine::Vec2 place) const { return IsHorizontal() ? place.x : place.y; }
  engine::Vec2 OnlyAlong(float length) const;
  float FingerAlong(const engine::Pointer& pointer) const;  // in canvas units
  engine::Rectangle& Strip() const { return *scrollRect; }

  void LayOutItems();
  Item OnTappedScrollView(Item touchedObject, bool moveToAnother);
  void BeginMoving(float finger);
  void Follow(float finger);
  void RecordMove(float way);
  float Velocity() const;  // canvas units a second
  void ReleaseStrip();
  Item NearestTo(float worldPlace) const;
  void SnapTo(Item item);
  int CenterIndex() const;  // -1: not among the children

  void SortAroundTheMiddle(const std::vector<Item>& items) const;
  void BalanceEnds(const std::vector<Item>& items) const;
  void HideFarOnes(const std::vector<Item>& items) const;

  engine::Ref<engine::Rectangle> scrollRect;
  std::vector<Item> scrollItems;
  Item nearestObjectInCenter;
  float spaceBtwObjects = 0, distanceBtwContents = 0;
  toolkit::AudioControllerRef audioSourceManager;  // none in a scene that was started alone: it scrolls silently
  engine::ClipPtr scrollShortAC, scrollLongAC;

  std::deque<TouchMove> touchMoves_;  // the latest
  double _touchMovePreviousTimestamp = 0;
  engine::Vec2 startTouchPos;
  float prevPosition = 0, scrollingDelta = 0;
  int finger_ = -1;
  bool isMoving = false, touchReleased = true, touchEnabled = false;
};

}  // namespace workshop

template <>
struct engine::EnumNames<workshop::Orientation> {
  static constexpr const char* kNames[] = {"Vertical", "Horizontal"};
};
template <>
struct engine::EnumNames<workshop::ScrollEase> {
  static constexpr const char* kNames[] = {"BackOut", "SineOut"};
};
