/*
 * Logs each click on its object and then fires the wired event, without passing on the pointer.
 */
#include "workshop/click_collider.h"

#include "engine/base/log.h"

namespace workshop {

static const engine::Registered<ClickCollider> kClickCollider("workshop/ClickCollider");

void ClickCollider::OnClick(engine::Pointer&) {
  engine::Log("OnPointerClick --------------------------------------------------");
  _clickHandler();
}

}  // namespace workshop
