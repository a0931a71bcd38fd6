/*
 * Registers the scope component under the name given here.
 */
#include "shell/update_app_scope.h"

namespace shell {

static const engine::Registered<UpdateAppScope> kUpdateAppScope("shell/UpdateAppScope");

}  // namespace shell
