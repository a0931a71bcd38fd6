#include "localization/localize.h"

#include "localization/languages.h"
#include "localization/localization_data.h"

namespace localization {

using namespace engine;

static const Registered<Localize> kLocalize("localization/Localize");

void Localize::Fields(FieldList& f) {
  f("term", term)("fontTerm", fontTerm);
  f("localizesWhenCreated", localizesWhenCreated)("alwaysForces", alwaysForces)("inDeviceLanguage", inDeviceLanguage);
}

void Localize::OnEnabled() {
  if (localizesWhenCreated || alwaysForces || !shown_.empty()) LocalizeNow(alwaysForces);
}

void Localize::FollowLanguage() {
  if (localizesWhenCreated || !shown_.empty()) LocalizeNow();
}

void Localize::LocalizeNow(bool force) {
  const std::string language = inDeviceLanguage ? *LocalizationData::s_deviceLanguageCode : Languages::Current().code;
  const std::string wanted = term + "\n" + fontTerm + "\n" + language;
  if (wanted == shown_ && !force) return;
  shown_ = wanted;

  const auto label = Object().Get<Label>();
  TextStyle style = label->Style();
  style.language = language;  // Japanese and Chinese write some characters in forms of their own
  if (const std::string face = Languages::Translate(fontTerm, language); !face.empty())
    style.face = face == "Page" ? TextFace::Page : TextFace::Child;
  label->SetStyle(style);
  if (std::string text = Languages::Translate(term, language); !text.empty()) label->SetText(std::move(text));
}

void ShowText(Label& label, std::string text, bool asStored) {
  TextStyle style = label.Style();
  style.language = Languages::Current().code;
  style.asStored = asStored;
  label.SetStyle(style);
  label.SetText(std::move(text));
}

}  // namespace localization
