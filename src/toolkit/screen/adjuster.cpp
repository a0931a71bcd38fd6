#include "toolkit/screen/adjuster.h"

#include "toolkit/device/screen_utils.h"

namespace toolkit {

static const engine::Registered<TextAdjuster> kTextAdjuster("toolkit/TextAdjuster");

void Adjuster::OnSizeChanged() {
  if (Object().IsActive()) Run(UpdateAtFrameEnd());
}

engine::Routine Adjuster::UpdateAtFrameEnd() {
  co_await engine::EndOfFrame();
  UpdateLayout();
}

bool Adjuster::IsTablet() { return !ScreenUtils::IsThisPhone(); }
bool Adjuster::IsVertical() { return ScreenUtils::ScreenWidthInPixels() < ScreenUtils::ScreenHeightInPixels(); }

void TextAdjuster::Fields(engine::FieldList& f) {
  Adjuster::Fields(f);
  f("textField", _textField)("baseAlignment", _baseAlignment)("alignment", _alignment);
}

void TextAdjuster::UpdateLayout() {
  auto style = _textField->Style();
  style.align = IsVerticalPhone() ? _alignment : _baseAlignment;
  _textField->SetStyle(std::move(style));
}

}  // namespace toolkit
