#include "client/battle/messages/HomeMessage.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "framework/core/routines/RoutineRunner.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<HomeMessage> registered{{"ChangeActive", &HomeMessage::ChangeActive},
                                                {"OnMessageClosed", &HomeMessage::OnMessageClosed}};

bool HomeMessageConfig::IsSame(const HomeMessageConfig* other) const {
    return other && other->Priority == Priority && other->Animate == Animate;
}

// The guild may come later than its bubble, and it may get a new master.
void HomeMessage::OnWake() {
    Listen<Bridge::Guilds>([this] {
        if (Config) ShowSpeaker();
    });
}

void HomeMessage::Show(std::string key, std::shared_ptr<HomeMessageConfig> config, Callback<> onDisable) {
    Key = std::move(key);
    Config = std::move(config);
    _onDisable = std::move(onDisable);
    _closing = false;
    ChangeActive(Config != nullptr);
}

void HomeMessage::Disable() {
    _end.Stop();
    Key.clear();
    Config = nullptr;
    ChangeActive(false);
    const Callback<> onDisable = _onDisable;  // the next bubble replaces the member
    onDisable();
}

void HomeMessage::DisableWithAnimation() {
    if (!_messageAnimator->IsEnabled()) return Disable();
    _closing = true;
    _messageAnimator->SetTrigger("close");
}

void HomeMessage::OnMessageClosed() {
    if (_closing) Disable();
}

void HomeMessage::CloseAt(std::int64_t timestamp) {
    _end.Stop();
    if (timestamp > 0) Run(_end, WaitAndClose(timestamp));
}

Routine HomeMessage::WaitAndClose(std::int64_t timestamp) {
    co_await Frames(1);  // never inside the call that shows it
    co_await WaitForTimestamp(timestamp, GameServices::GetCurrentTimestamp, 0);
    DisableWithAnimation();
}

bool HomeMessage::AmIGuildMaster() {
    return OwnGuild() && GameServices::Data()->Player.AmIGuildMaster(GameServices::Data()->Guilds);
}

std::shared_ptr<const Bridge::GuildMember> HomeMessage::Speaker() {
    const auto guild = OwnGuild();
    if (!guild) return nullptr;
    return AmIGuildMaster() ? guild->Members.GetTheBestMember(true, GameServices::Data()->Player.Id.Value)
                            : guild->Members.GetGuildMaster();
}

}  // namespace Velmora
