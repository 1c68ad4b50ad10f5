/*
 * Sends reports on clicks and on failed attempts to join a guild, each as one message without a
 * callback, so a refused or lost report has no effect here.
 */
#include "game/runtime/actions/AnalyticsActions.h"

#include "game/runtime/messages/ServerMessages.h"

namespace Velmora {

void AnalyticsActions::SendBiPopupClickMessage(int popupId, const std::string& popupName,
                                               const std::string& playerClick) {
    Send(Messages::BiPopupClickMessage(popupId, popupName, playerClick));
}

void AnalyticsActions::SendBiOfferClickMessage(std::int64_t id, bool isProduct) {
    if (id > 0) Send(Messages::BiOfferClickMessage(id, isProduct));
}

void AnalyticsActions::SendBiGuildJoinFailMessage(std::int64_t guildId, bool apply, bool tutorialActive,
                                                  const std::string& failReason,
                                                  std::optional<std::int64_t> invitationId) {
    // An application outside the tutorial gives "apply_search", for example, and a direct join
    // inside it gives "tutorial".
    const std::string joinType = std::string(apply ? "apply_" : "") + (tutorialActive ? "tutorial" : "search");
    Send(Messages::BiGuildJoinFailMessage(guildId, joinType, failReason, invitationId));
}

}  // namespace Velmora
