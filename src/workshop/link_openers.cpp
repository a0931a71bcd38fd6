/*
 * Opens web pages and the contact mail for links in a label or for buttons. In LinkOpenerOld a
 * click or a wired press leads to the routine OpenUrl, which picks the address by the link's id
 * and then shuts itself for a second by _canOpenUrl. The class OpenUrl is separate and opens the
 * address it is given, without a sound or a pause.
 */
#include "workshop/link_openers.h"

#include "engine/base/log.h"
#include "engine/scene/audio.h"
#include "engine/screen/canvas_items.h"
#include "parents/link_opener.h"
#include "toolkit/device/native_bindings.h"

namespace workshop {

static const engine::Registered<LinkOpenerOld> kLinkOpenerOld("workshop/LinkOpenerOld");
static const engine::Registered<OpenUrl> kOpenUrl("workshop/OpenUrl");

constexpr double kPauseSeconds = 1;

void LinkOpenerOld::Fields(engine::FieldList& f) {
  f("commonAudioClips", _commonAudioClips);
  f.Does("OnLinkPressed", &LinkOpenerOld::OnLinkPressed);
}

void LinkOpenerOld::OnClick(engine::Pointer& pointer) {
  // Inside this class OpenUrl means the routine, not the component of that name. A click beside
  // the links starts nothing.
  if (const auto link = Object().Get<engine::Label>()->LinkAt(pointer.place)) Run(OpenUrl(link->id));
}

void LinkOpenerOld::OnLinkPressed(std::string urlID) {
  PlayClick();
  Run(OpenUrl(std::move(urlID)));
}

engine::Routine LinkOpenerOld::OpenUrl(std::string urlID) {
  PlayClick();
  if (!_canOpenUrl) co_return;
  // Lowered before the wait, so a second press within the pause still clicks but opens nothing. An
  // id that matches none of the three costs the same pause.
  _canOpenUrl = false;
  if (urlID == "privacy") toolkit::MyNativeBindings::OpenURL(parents::LinkOpener::WebSite() + "/privacy-policy/");
  if (urlID == "terms") toolkit::MyNativeBindings::OpenURL(parents::LinkOpener::WebSite() + "/terms-of-use");
  if (urlID == "contact_us") {
    std::string mail;
    parents::LinkOpener::SetContactUsUrl(mail);
    toolkit::MyNativeBindings::OpenURL(mail);
  }
  co_await engine::Seconds(kPauseSeconds);
  engine::Log("CAN OPEN URL");
  _canOpenUrl = true;
}

void LinkOpenerOld::PlayClick() {
  engine::WorldSounds().Play(_commonAudioClips->clickClip, engine::SoundKind::Interface);
}

void OpenUrl::OnUrlButtonPressed(std::string url) { toolkit::MyNativeBindings::OpenURL(url); }

}  // namespace workshop
