#pragma once
#include "client/shell/players/UserAvatar.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/GuildApplications.h"

namespace Velmora {

class GuildActions;

// Somebody who asks to be let in. It hides itself once the server has taken the answer.
class GuildApplicationSlot : public Component {
public:
    void Setup(const std::shared_ptr<Bridge::GuildApplication>& application);
    void Accept();
    void Reject();

private:
    void Answer(void (GuildActions::*answer)(std::int64_t, Callback<Verdict>));

    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<TextSetter> _time = Field("_time");
    Ref<Label> _name = Field("_name");
    Ref<Label> _message = Field("_message");
    Ref<MultiSwitch> _messageActiveSwitch = Field("_messageActiveSwitch");

    std::int64_t _applicationId = 0;
    Latest _answering;
};

}  // namespace Velmora
