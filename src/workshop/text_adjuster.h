// Instead of this the app uses parents/page_adjusters.h.
#pragma once

#include "toolkit/screen/adjuster.h"

namespace workshop {

// A text that is aligned in another way on an upright phone.
class TextAdjuster : public toolkit::Adjuster {
 public:
  void Fields(engine::FieldList& f) override;
  void UpdateLayout() override;

  engine::Ref<engine::Label> _textField;
  engine::TextAlign _baseAlignment = engine::TextAlign::Centre;
  engine::TextAlign _alignment = engine::TextAlign::Centre;  // on an upright phone
};

}  // namespace workshop
