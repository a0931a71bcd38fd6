// What fingers do something with on a canvas: buttons, sliders, scroll views, lists to choose from.
//
//   button->onClick.Add(this, &Menu::Start);     // or in the scene file: "Button": {"onClick": "/menu:Start"}
//
// Each looks after one finger where two would quarrel; the others change nothing.
#pragma once

#include <string>
#include <vector>

#include "engine/screen/canvas_items.h"

namespace engine {

class Button : public Component {
 public:
  void OnDisabled() override;
  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void OnClick(Pointer& pointer) override;
  void OnSubmit() override;
  void OnSelect() override {}  // a pressed button is what is selected, until a finger comes down elsewhere
  void Fields(FieldList& f) override {
    f("onClick", onClick)("interactable", interactable)("image", image);
    f("pressedPicture", pressedPicture)("pressedShade", pressedShade);
    f.Does("SetInteractable", &Button::SetInteractable).Does("Click", &Button::Click);
  }

  WiredEvent<> onClick;
  bool interactable = true;
  void SetInteractable(bool on) { interactable = on; }
  void Click();  // as a finger would

  // How it looks while a finger holds it. An image with an edge sinks onto it.
  Ref<Image> image;  // none: the one on its own object
  PictureRef pressedPicture;
  float pressedShade = 0.92f;

 protected:
  Ref<Image> Face() const { return image ? image : Object().Get<Image>(); }

 private:
  void Show(bool pressed);
  int fingers_ = 0;
  bool isShownPressed_ = false;
};

// The handle and the fill follow the value within their own parents; both may be missing.
class Slider : public Component {
 public:
  void OnCreated() override { ShowValue(); }
  void OnDisabled() override { finger_ = -1; }
  void OnPointerDown(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void Fields(FieldList& f) override {
    f("onChanged", onChanged)("interactable", interactable)("handle", handle)("fill", fill);
    f("least", least)("most", most)("whole", whole)("value", value_);
  }

  WiredEvent<float> onChanged;
  bool interactable = true;
  Ref<Rectangle> handle, fill;
  float least = 0, most = 1;
  bool whole = false;  // only whole numbers

  float Value() const { return value_; }
  void SetValue(float value);  // tells who listens when it is another one
  void SetValueSilently(float value);
  bool IsHeld() const { return finger_ >= 0; }

 private:
  void Follow(const Pointer& pointer);
  void ShowValue();
  float value_ = 0;
  int finger_ = -1;
};

// 0 is the start of a row, and the bottom of a column.
class ScrollBar : public Component {
 public:
  void OnCreated() override { Show(); }
  void OnPointerDown(Pointer& pointer) override { Follow(pointer); }
  void OnDrag(Pointer& pointer) override { Follow(pointer); }
  void Fields(FieldList& f) override {
    f("onChanged", onChanged)("handle", handle)("isUpright", isUpright)("value", value_)("part", part_);
  }

  WiredEvent<float> onChanged;
  Ref<Rectangle> handle;  // moves, and takes its length, within its parent
  bool isUpright = false;

  float Value() const { return value_; }
  void SetValue(float value);
  float Part() const { return part_; }  // how much of the whole is seen
  void SetPart(float part);

 private:
  void Follow(const Pointer& pointer);
  void Show();
  float value_ = 0, part_ = 1;
};

// Moves its content with the finger, lets it glide on, and pulls it back at its ends. While it is off it ignores drags.
// Others may pass it theirs: view->OnBeginDrag(pointer) and so on.
class ScrollView : public Component {
 public:
  void OnCreated() override { ListenToBars(); }
  void OnStart() override { ListenToBars(); }
  void OnDisabled() override;
  void OnDragReady(Pointer& pointer) override;
  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnEndDrag(Pointer& pointer) override;
  void OnScroll(Pointer& pointer) override;
  void OnLateUpdate() override;
  void Fields(FieldList& f) override {
    f("onChanged", onChanged)("content", content)("viewport", viewport)("horizontal", horizontal)("vertical", vertical);
    f("horizontalBar", horizontalBar)("verticalBar", verticalBar)("elastic", elastic)("glides", glides);
  }

  WiredEvent<Vec2> onChanged;  // its place
  Ref<Rectangle> content;
  Ref<Rectangle> viewport;  // none: its own rectangle
  bool horizontal = true, vertical = true;
  Ref<ScrollBar> horizontalBar, verticalBar;
  bool elastic = true;  // the ends give way a little
  bool glides = true;

  // (0, 1) is the upper left end of the content, (1, 0) the lower right one.
  Vec2 ScrollPlace() const;
  void SetHorizontalPlace(float x);
  void SetVerticalPlace(float y);
  void Stop() { speed_ = {}; }
  Vec2 Speed() const { return speed_; }  // units in a second
  bool IsDragged() const { return finger_ >= 0; }

 private:
  struct Extent {  // in units of the viewport
    Box view, content;
  };
  void ListenToBars();
  const Rectangle& View() const;
  Extent Measure() const;
  Vec2 WayBack(Vec2 moved = {}) const;  // from beyond an end, if the content were moved so far
  void MoveBy(Vec2 way);
  void Glide(float seconds);
  void TellPlace();

  int finger_ = -1;
  bool isTouch_ = false;
  Vec2 dragFrom_, contentFrom_, speed_;
  Vec2 lastPlace_, lastSize_, lastView_, toldPlace_{-1, -1};
  bool rests_ = false, isTelling_ = false;
};

// Shows the chosen one of several texts; a press opens the list of them.
class Dropdown : public Component {
 public:
  void OnCreated() override;
  void OnDisabled() override { Close(); }
  void OnClick(Pointer& pointer) override;
  void Fields(FieldList& f) override {
    f("onChanged", onChanged)("options", options_)("value", value_)("label", label)("rowHeight", rowHeight);
  }

  WiredEvent<int> onChanged;
  Ref<Label> label;  // shows the chosen one
  float rowHeight = 90;

  const std::vector<std::string>& Options() const { return options_; }
  void SetOptions(std::vector<std::string> options);
  int Value() const { return value_; }
  void SetValue(int value);
  bool IsOpen() const { return static_cast<bool>(list_); }
  void Open();
  void Close();

 private:
  void ShowValue();
  std::vector<std::string> options_;
  int value_ = 0;
  Ref<SceneObject> list_;
};

}  // namespace engine
