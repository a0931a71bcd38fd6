// Asks before a game in the middle of a story is skipped. One for the whole run: "templates/SkipPopUp".
#pragma once

#include "toolkit/screen/modal_panel.h"

namespace menu {

class SkipPopUp : public toolkit::ModalPanel {
 public:
  static inline engine::PerRun<engine::Ref<SkipPopUp>> Instance;

  SkipPopUp();
  void Fields(engine::FieldList& f) override;
  void OnCreated() override;
  void OnStart() override;

  void ShowPopup(engine::Callback<> onAccept, engine::Callback<> onDecline);
  void GiveUp();  // hides, even in the middle of showing
  bool IsBusyOrShown() const { return IsPopupShowed() || IsAnimating(); }
  void BlockTouches(bool status) { touchBlocked = status; }

  void OnAcceptButtonClicked() { Answer(_onAcceptButtonAction); }
  void OnDeclineButtonClicked() { Answer(_onDeclineButtonAction); }

 protected:
  void OnShowing() override { BlockTouches(false); }
  void OnHiding() override { BlockTouches(true); }

 private:
  void Answer(engine::Callback<> action);
  engine::Callback<> _onAcceptButtonAction, _onDeclineButtonAction;
  bool touchBlocked = true;
};

}  // namespace menu
