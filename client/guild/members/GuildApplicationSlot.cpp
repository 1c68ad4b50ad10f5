#include "client/guild/members/GuildApplicationSlot.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<GuildApplicationSlot> registered{{"Accept", &GuildApplicationSlot::Accept},
                                                         {"Reject", &GuildApplicationSlot::Reject}};

void GuildApplicationSlot::Setup(const std::shared_ptr<Bridge::GuildApplication>& application) {
    const Bridge::GuildApplication none;
    const Bridge::GuildApplication& shown = application ? *application : none;
    const auto applicant = GameServices::Data()->PlayersInfo.GetPlayer(shown.PlayerId.Value);
    _applicationId = shown.Id;
    _name->SetText(applicant ? applicant->Name() : "");
    _avatar->Setup(applicant ? shown.PlayerId.Value : 0, {.Level = true, .CountryFlag = true});
    _avatar->Object().SetActive(applicant != nullptr);  // or it would keep the face of an earlier one
    _time->SetText([sent = shown.Timestamp.Value] {
        return TimeFormatter::TimeTillNow(sent, FindLocalization(), GameServices::GetCurrentTimestamp);
    });
    _message->SetText(shown.Message.Value);
    _messageActiveSwitch->SetState(!shown.Message.Value.empty());
}

void GuildApplicationSlot::Accept() {
    if (_applicationId <= 0) return;
    GameServices::Game()->GuildActions.ConfirmGuildApplication(_applicationId);
    Object().SetActive(false);
}

void GuildApplicationSlot::Reject() {
    if (_applicationId <= 0) return;
    GameServices::Game()->GuildActions.RejectGuildApplication(_applicationId);
    Object().SetActive(false);
}

}  // namespace Velmora
