// How the parents' pages fit phones and tablets: blocks side by side where there is room, else one below the other.
#pragma once

#include "engine/screen/canvas_items.h"
#include "engine/screen/layout.h"
#include "toolkit/screen/adaptive_layout_group.h"
#include "toolkit/screen/adjuster.h"

namespace parents {

// Blocks of a picture and a text, in one column or in two. In two, pictures and texts change sides from row to row:
//
//   picture 0   text 0
//   text 1      picture 1
//
// All of them stand in the left column of the file: picture 0, text 0, picture 1, text 1.
class TwoOneColumnsAdjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;

 private:
  void ShowOneColumn();
  void ShowTwoColumns();
  float _switchThreshold = 900;  // below this width there is one column
  engine::Ref<engine::SceneObject> _leftContainer, _rightContainer;
};

// Wide cells, two in a row where they fit.
class Grid2in1Adjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;

 private:
  float _idealCellSize = 450, _paddings = 0;
};

// Cells that share the width: three in a row, fewer on a high screen.
class FlexibleGrid3in1Adjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;

 private:
  float _paddings = 0;
};

// Two parts side by side, the first one on the left; on an upright phone the other way round and one below the other,
// unless the scene names them otherwise.
class ColumnAdjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;

 private:
  engine::Ref<engine::LayoutGroup> _topContainer, _bottomContainer, _leftContainer, _rightContainer;
};

// A text with a button beside it, or below it on an upright phone.
class CalloutAdjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;

 private:
  engine::Ref<engine::LayoutGroup> _leftContainer, _rightContainer;
  engine::Ref<engine::LayoutGroup> _leftHeading, _leftParagraph;
};

class FooterAdjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;

 private:
  engine::Ref<engine::LayoutGroup> _leftContainer, _rightContainer;
};

// In Arabic and Hebrew the children of its object change sides, and pictures among them look the other way.
class MirroredRow : public engine::Component {
 public:
  void OnStart() override;
};

}  // namespace parents
