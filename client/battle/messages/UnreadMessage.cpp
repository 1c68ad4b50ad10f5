#include "client/battle/messages/HomeMessages.h"
#include "client/battle/messages/UnreadHomeMessage.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

constexpr const char* Key = "unread_message";

std::shared_ptr<const Bridge::PlayerMessage> MessageToBring(const Bridge::Root& data) {
    if (data.StaticGameSettings.Present() && !data.StaticGameSettings.MessagesOnHome.Value) return nullptr;
    if (data.UnreadMessagesCount.Present() && data.UnreadMessagesCount.Value <= 0) return nullptr;
    return data.PlayerMessages.GetFirstUnreadMessage();
}

// Offers the bubble of the oldest message that the player has not read.
class UnreadMessage : public Component {
    void OnEnable() override {
        Listen<Bridge::PlayerMessages>(&UnreadMessage::Refresh);
        Listen<Bridge::UnreadMessagesCount>(&UnreadMessage::Refresh);
        Refresh();
    }

    void Refresh() {
        const auto message = GameServices::Data() ? MessageToBring(*GameServices::Data()) : nullptr;
        if (!message) return _homeMessage->RemoveKey(Key);
        const auto config = std::make_shared<UnreadMessageConfig>();
        config->Message = message;
        config->Priority = 10;
        config->EndTimestamp = message->ExpirationTs.Value;
        _homeMessage->AddOrUpdate(Key, config);
    }

    Ref<HomeMessages> _homeMessage = Field("_homeMessage");
};

const Registered<UnreadMessage> registered;

}  // namespace

}  // namespace Velmora
