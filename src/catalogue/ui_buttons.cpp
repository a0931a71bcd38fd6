/*
 * Keeps the first pair of buttons alive across scenes and plays the shared click; any later pair
 * destroys itself when created.
 */
#include "catalogue/ui_buttons.h"

namespace catalogue {

using namespace engine;

static const Registered<UIButtons> kUIButtons("catalogue/UIButtons");

void UIButtons::Fields(FieldList& f) { f("clickSound", clickSound); }

void UIButtons::OnCreated() {
  if (*Instance) return Destroy(Object());
  *Instance = this;
  Survive(Object());
}

void UIButtons::PlayClickSound() { WorldSounds().Play(clickSound, SoundKind::Sound); }

}  // namespace catalogue
