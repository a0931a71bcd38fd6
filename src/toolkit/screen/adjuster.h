// Adjusters re-arrange their part of a canvas when it changes size: for a phone or a tablet, upright or lying.
//
//   void FooterAdjuster::UpdateLayout() { row->SetIsVertical(IsVerticalPhone()); }
#pragma once

#include "engine/scene/tasks.h"
#include "engine/screen/canvas_items.h"

namespace toolkit {

struct UIKitConfig {  // a data asset without settings of its own yet
  void Fields(engine::FieldList&) {}
};

class Adjuster : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override { f("uiKitConfig", _uiKitConfig); }
  void OnEnabled() override { _isActivationProcessComplete = true; }
  void OnDisabled() override { _isActivationProcessComplete = false; }
  void OnSizeChanged() override;

  // Called at the end of each frame in which the size changed.
  virtual void UpdateLayout() {}

  std::shared_ptr<UIKitConfig> _uiKitConfig;
  bool _isActivationProcessComplete = false;

  // By the size in inches, see ScreenUtils::GetDeviceType.
  static bool IsTablet();
  static bool IsVertical();  // higher than wide
  static bool IsHorizontal() { return !IsVertical(); }
  static bool IsVerticalPhone() { return !IsTablet() && IsVertical(); }
  static bool IsHorizontalPhone() { return !IsTablet() && IsHorizontal(); }
  static bool IsVerticalTablet() { return IsTablet() && IsVertical(); }
  static bool IsHorizontalTablet() { return IsTablet() && IsHorizontal(); }

 private:
  engine::Routine UpdateAtFrameEnd();
};

}  // namespace toolkit
