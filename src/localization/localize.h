// Keeps a label in the app's language:
//
//   "Label": {}, "localization/Localize": {"term": "language-offer/question"}
#pragma once

#include "engine/screen/canvas_items.h"

namespace localization {

class Localize : public engine::Component {
 public:
  void Fields(engine::FieldList& f) override;
  void OnEnabled() override;

  // Without force only when the terms or the language have changed, so that what code has written since stays.
  void LocalizeNow(bool force = false);
  void FollowLanguage();  // after a change of the app's language

  std::string term;
  std::string fontTerm;              // its translation is the name of a face: "Child" or "Page"
  bool localizesWhenCreated = true;  // no: it waits for the first LocalizeNow
  bool alwaysForces = false;         // at every activation
  bool inDeviceLanguage = false;     // whatever the app's language is

 private:
  std::string shown_;  // the terms and the language of the text that it shows
};

// Shows a text in the app's language. One that is stored as it is displayed, from left to right with joined letters, is
// kept so.
void ShowText(engine::Label& label, std::string text, bool asStored = false);

}  // namespace localization
