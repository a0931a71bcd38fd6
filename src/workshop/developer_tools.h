// What developers put into their scenes. The app itself needs none of it.
#pragma once

#include <string>
#include <vector>

#include "engine/physics/walking.h"
#include "engine/pictures/drawn.h"
#include "engine/scene/scene_file.h"
#include "engine/screen/canvas_items.h"
#include "workshop/menu_scrollview.h"

namespace workshop {

// Smooths the length of frames, in `smoothed`, and counts them by it.
int FramesInASecond(float& smoothed);

// "FPS: 60" on its label, from this scene on.
class FpsStats : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("fpsText", fpsText); }
  void OnStart() override;
  void OnUpdate() override;

  engine::Ref<engine::Label> fpsText;

 private:
  float deltaTime = 0;  // smoothed seconds of a frame
};

// The keys F and D show the app in the next language and in the one before. Only for who starts the app with DEVELOPER=1.
class LocalizationChecker : public engine::Component {
 public:
  void OnStart() override;
  void OnUpdate() override;

 private:
  void SwitchBy(int steps);
  std::string _currentLanguage;
  std::vector<std::string> _allLanguageCodes;
  int _currentCodeIndex = 0;
  bool _isFirstCall = true;
};

// A rectangle that keeps its proportions: as wide, or else as high, as it is told.
class RelativeStreching : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("width", width)("height", height); }
  void OnStart() override;
  void OnUpdate() override;

  float width = 0, height = 0;  // 0: not told

 private:
  float initWidth = 0, initHeight = 0;
};

// Shows where walkers can go: a point at every corner of the ground's triangles, and red lines between them.
class DebugNavMesh : public engine::Drawn {
 public:
  void Fields(engine::FieldList& f) override;
  void OnUpdate() override;
  void Draw(engine::Painter& painter) override;
  engine::Box Bounds() const override { return lines_; }

  engine::Ref<engine::WalkGround> surface;
  std::shared_ptr<const engine::Template> pointTemplate;

 private:
  void Paint();
  std::vector<std::array<engine::Vec2, 3>> triangles_;
  engine::Box lines_;
  bool isStarted_ = false;
};

// A strip of seven items to try the scrolling with.
class TestScroll : public workshop::MenuScrollview {
 public:
  void Fields(engine::FieldList& f) override;
  void OnStart() override;

 protected:
  void OnItemClicked(Item item) override;
  void OnInnerItemClicked(Item item) override { OnItemClicked(item); }
  void OnItemPressed(Item) override {}
  void OnItemReleased(Item) override {}
  void OnInnerItemPressed(Item) override {}
  void OnInnerItemReleased(Item) override {}

 private:
  std::shared_ptr<const engine::Template> menuItemTemplate;
};

}  // namespace workshop
