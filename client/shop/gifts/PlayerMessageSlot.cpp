#include "client/hero/inbox/PlayerMessagePopup.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/start/Localization.h"
#include "client/shop/gifts/AwardSlot.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"

namespace Velmora {

// The row of a message from the game's team.
class PlayerMessageSlot : public AwardSlot {
public:
    void Setup(const Bridge::Award* award) override {
        const auto* message = dynamic_cast<const Bridge::PlayerMessage*>(award);
        _messageId = message ? message->Id : 0;
        _senderName->SetText(Localization::ServerText(message ? message->Sender.Value : ""));
        _title->SetText(Localization::ServerText(message ? message->Title.Value : ""));
        _unreadSwitch->SetState(message && message->Read.Present() && message->Read.Value <= 0);
        _hasRewardsToClaim->SetState(message && message->HasRewardToClaim());
        ShowAgeOf(message);
    }

    void Read() {
        if (const auto message = GameServices::Data()->PlayerMessages.Get(_messageId))
            PanelsManager::Show(PanelType::PlayerMessagePopup, PlayerMessagePopup::Config{message});
    }

private:
    Ref<TextSetter> _senderName = Field("_senderName"), _title = Field("_title");
    Ref<MultiSwitch> _unreadSwitch = Field("_unreadSwitch"), _hasRewardsToClaim = Field("_hasRewardsToClaim");
    std::int64_t _messageId = 0;
};

static const Registered<PlayerMessageSlot> registered{{"Read", &PlayerMessageSlot::Read}};

}  // namespace Velmora
