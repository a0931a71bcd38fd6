/*
 * Logs a click that reaches the object, then calls the handler that the scene has wired.
 */
#include "toolkit/click_collider.h"

#include "engine/log.h"

namespace toolkit {

static const engine::Registered<ClickCollider> kClickCollider("toolkit/ClickCollider");

void ClickCollider::OnClick(engine::Pointer&) {
  engine::Log("OnPointerClick --------------------------------------------------");
  _clickHandler();
}

}  // namespace toolkit
