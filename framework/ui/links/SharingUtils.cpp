/*
 * Puts the message into the clipboard and only then raises SharedThroughClipboardEvent, so a
 * listener finds it there. The title goes no further than the log.
 */
#include "framework/ui/links/SharingUtils.h"

#include "engine/platform/Application.h"
#include "framework/core/ServiceLocator.h"

namespace Tessane {

void SharingUtils::Share(const std::string& title, const std::string& message) {
    if (title.empty() || message.empty()) return Services::Log().Warning("trying to share empty title or message");
    Application::Current().SetClipboard(message);
    Services::Log().Info("shared through the clipboard: " + title);
    Services::Core()->EventsHub.Rise(SharedThroughClipboardEvent{});
}

}  // namespace Tessane
