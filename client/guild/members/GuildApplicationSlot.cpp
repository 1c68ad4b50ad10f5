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

void GuildApplicationSlot::Answer(void (GuildActions::*answer)(std::int64_t, Callback<Verdict>)) {
    if (_applicationId <= 0 || _answering.IsRunning()) return;
    const auto onFinish = [this, id = _applicationId](bool isTaken) {
        if (isTaken && id == _applicationId) Object().SetActive(false);
    };
    (GameServices::Game()->GuildActions.*answer)(_applicationId, Late(_answering, onFinish));
}

void GuildApplicationSlot::Accept() { Answer(&GuildActions::ConfirmGuildApplication); }
void GuildApplicationSlot::Reject() { Answer(&GuildActions::RejectGuildApplication); }

}  // namespace Velmora
