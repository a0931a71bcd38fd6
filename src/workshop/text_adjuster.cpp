/*
 * Gives a label one of two alignments whenever UpdateLayout runs, by copying its style, changing
 * only the alignment and setting the copy back.
 */
#include "workshop/text_adjuster.h"

namespace workshop {

static const engine::Registered<TextAdjuster> kTextAdjuster("workshop/TextAdjuster");

void TextAdjuster::Fields(engine::FieldList& f) {
  Adjuster::Fields(f);
  f("textField", _textField)("baseAlignment", _baseAlignment)("alignment", _alignment);
}

void TextAdjuster::UpdateLayout() {
  auto style = _textField->Style();
  style.align = IsVerticalPhone() ? _alignment : _baseAlignment;
  _textField->SetStyle(std::move(style));
}

}  // namespace workshop
