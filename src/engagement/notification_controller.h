// Reminds of the app some days after it was used last.
#pragma once

#include <string>

#include "engine/world.h"

namespace engagement {

class NotificationController : public engine::Component {
 public:
  struct Timer {
    int days = 0, hours = 0, minutus = 0, seconds = 0;
    friend bool operator==(const Timer&, const Timer&) = default;
  };
  void OnStart() override { Survive(Object()); }

  std::string appTitleTermKey;  // the term of the app's name
  Timer firstNotificationTimer{.days = 3}, repeatNotificationTimer{.days = 4};
};

}  // namespace engagement
