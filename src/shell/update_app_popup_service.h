// Offers a newer version of the app: update now, or later; when this version may not be used any more, update now or
// close the app. It stands beside the view of "templates/UpdatePopup".
#pragma once

#include <memory>

#include "engine/scene/tasks.h"
#include "shell/update_app_popup_view.h"

namespace shell {

// A grown-up has to do what leads out of the app.
namespace MathParentalGateService {
engine::Task<bool> ShowAsync();  // whether one was there
}

class UpdateAppPopupService : public engine::Component {
 public:
  engine::Task<> ShowAsync(UpdateType updateType, std::shared_ptr<const UpdateAppData> data);
  engine::Task<> WaitForPopupHideAsync();  // only a newer version that is put off ends this

 private:
  engine::Task<> TryGoToAppStore();
  engine::Task<> HidePopup();
  engine::Task<> DelayedCloseApp();
  void OnBackKey();

  std::shared_ptr<const UpdateAppData> _updateAppData;
  engine::Ref<UpdateAppPopupView> _popupView;
  engine::Completion<> _popupIterationComplete;
  bool _isForce = false, isLeaving_ = false;
};

}  // namespace shell
