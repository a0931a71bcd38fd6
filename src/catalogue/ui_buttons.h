// The round buttons in the upper corners, one pair for the whole run. The click that all menus play belongs to them.
#pragma once

#include "engine/audio.h"
#include "engine/world.h"

namespace catalogue {

class UIButtons : public engine::Component {
 public:
  static inline engine::PerRun<engine::Ref<UIButtons>> Instance;  // none until a scene has brought them

  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void PlayClickSound();

  engine::ClipPtr clickSound;
};

}  // namespace catalogue
