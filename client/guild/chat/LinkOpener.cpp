/*
 * Turns a click on a label into a search for the link under that point, and has the platform open
 * the address if it is a valid one. OnPointer answers true only when a link was opened.
 */
#include "client/guild/chat/LinkOpener.h"

#include "engine/content/Registered.h"
#include "engine/input/PointerEvent.h"
#include "engine/platform/Application.h"
#include "engine/text/Label.h"
#include "framework/ui/links/UrlOpener.h"

namespace Velmora {

static const Registered<LinkOpener> registered;

bool LinkOpener::OpenLinkAt(const Label& text, Vector2 screenPoint) {
    // A label that is switched off is not searched for links.
    const std::string address = text.IsEnabled() ? text.LinkAt(screenPoint) : "";
    if (!UrlOpener::IsValidUrl(address)) return false;
    Application::Current().OpenUrl(address);
    return true;
}

bool LinkOpener::OnPointer(const PointerEvent& event) {
    return event.What == PointerEvent::Kind::Click && event.IsInteractable && OpenLinkAt(*_text, event.Position);
}

}  // namespace Velmora
