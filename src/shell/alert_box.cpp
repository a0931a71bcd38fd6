#include "shell/alert_box.h"

#include "engine/input.h"
#include "engine/links.h"
#include "localization/languages.h"
#include "toolkit/scene/persistent_singleton.h"

namespace shell {

using namespace engine;
using localization::Languages::Translate;

static const Registered<AlertBox> kAlertBox("shell/AlertBox");

void AlertBox::Fields(FieldList& f) {
  f("popup", _popup)("title", _title)("message", _message)("positive", _positive)("negative", _negative);
  f.Does("OnPositive", &AlertBox::OnPositive).Does("OnNegative", &AlertBox::OnNegative);
}

void AlertBox::OnCreated() {
  if (!toolkit::StaysForTheRun(*this, _instance)) return;
  const Callback<std::string> tell(this, [](std::string link) {
    ShowAlert({.title = Translate("no-program-text"), .message = link, .positive = Translate("ok-text")});
  });
  WhenNothingOpens([tell](const std::string& link) { tell(link); });
}

void AlertBox::OnLateUpdate() {
  const Alert* alert = ShownAlert();
  if (isOpen_ && (!alert || Input::Now().WentDown(Key::Back))) return Answer(AlertAnswer::Dismissed);
  if (alert && !isOpen_ && !_popup->Object().IsActiveSelf()) Open(*alert);
}

void AlertBox::Open(const Alert& alert) {
  const auto show = [](Ref<Label> label, const std::string& text) {
    TextStyle style = label->Style();
    style.language = localization::Languages::Current().code;
    label->SetStyle(style);
    label->SetText(text);
  };
  show(_title, alert.title);
  show(_message, alert.message);
  show(_positive, alert.positive);
  show(_negative, alert.negative);
  _negative->Object().Parent()->SetActive(!alert.negative.empty());
  isOpen_ = true;
  _popup->Show();
}

void AlertBox::Answer(AlertAnswer answer) {
  if (!std::exchange(isOpen_, false)) return;  // a second finger, while it closes
  _popup->Hide();
  AnswerAlert(answer);
}

}  // namespace shell
