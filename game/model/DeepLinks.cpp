/*
 * Queues links and asks for them to be sent whenever a link is added or the login changes, if the
 * conditions allow. Links stay queued until Clear moves them to the sent list, so a send that
 * brings no answer loses nothing.
 */
#include "game/model/DeepLinks.h"

#include "framework/core/ServiceLocator.h"
#include "framework/ui/ITutorialState.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

void DeepLinks::Add(std::string_view source, const std::string& link) {
    // Both lists are searched, so a link is refused while it waits as well as after it was sent.
    if (link.empty() || std::ranges::count(_sentLinks, link) > 0 || std::ranges::count(_linksToSend, link) > 0) return;
    _linksToSend.push_back(link);
    Services::Log().Info("added deep link (from " + std::string(source) + "): " + link);
    SendDeepLinks();
}

void DeepLinks::SetLoggedIn(bool loggedIn) {
    _loggedIn = loggedIn;
    SendDeepLinks();
}

void DeepLinks::SendDeepLinks() {
    if (!_loggedIn || !Services::Initialized()) return;
    const auto provider = Services::Core()->TryGetService<DataProvider>();
    if (provider && provider->Data->MaintenanceOn.Value > 0) return;
    const auto tutorial = Services::Core()->TryGetService<ITutorialState>();
    if (tutorial && !tutorial->IsAnyTutorialActive()) _send();
}

std::string DeepLinks::GetLinksString() const {
    std::string links;
    for (const std::string& link : _linksToSend) links += (links.empty() ? "" : ";") + link;
    return links;
}

void DeepLinks::Clear(int count) {
    // Links may be added while an answer is awaited: if two were sent and a third came since,
    // Clear(2) leaves the third. The limit keeps a larger count within the list.
    const auto end = _linksToSend.begin() + std::min(count, LinksCount());
    _sentLinks.insert(_sentLinks.end(), _linksToSend.begin(), end);
    _linksToSend.erase(_linksToSend.begin(), end);
}

}  // namespace Velmora
