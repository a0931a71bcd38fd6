#pragma once

#include "engine/machine/device.h"
#include "engine/screen/canvas_items.h"
#include "toolkit/screen/popup.h"

namespace shell {

// Draws the device's alerts over everything else, in whatever language they speak. The back key dismisses them. One for
// the whole run; the template is "templates/Alert".
class AlertBox : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnLateUpdate() override;
  void OnPositive() { Answer(engine::AlertAnswer::Positive); }
  void OnNegative() { Answer(engine::AlertAnswer::Negative); }

 private:
  void Open(const engine::Alert& alert);
  void Answer(engine::AlertAnswer answer);

  static inline engine::PerRun<engine::Ref<AlertBox>> _instance;
  engine::Ref<toolkit::Popup> _popup;
  engine::Ref<engine::Label> _title, _message, _positive, _negative;  // the last two on their buttons
  bool isOpen_ = false;
};

}  // namespace shell
