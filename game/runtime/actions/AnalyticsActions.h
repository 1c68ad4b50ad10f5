#pragma once
#include "game/runtime/actions/Actions.h"

#include <optional>

namespace Velmora {

// Reports for the server's statistics. Nobody waits for their answers.
class AnalyticsActions final : public Actions {
public:
    using Actions::Actions;

    // The screen's type and class name, and its word for what was clicked.
    void SendBiPopupClickMessage(int popupId, const std::string& popupName, const std::string& playerClick);
    void SendBiOfferClickMessage(std::int64_t id, bool isProduct);  // only for an id above 0
    // `apply`: the player has applied to the guild, in place of joining it.
    void SendBiGuildJoinFailMessage(std::int64_t guildId, bool apply, bool tutorialActive,
                                    const std::string& failReason, std::optional<std::int64_t> invitationId = {});
};

}  // namespace Velmora
