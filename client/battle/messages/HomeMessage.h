#pragma once
#include "engine/scene/Callback.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace Bridge {
class GuildMember;
}

// What a bubble of the home screen says. Each view has a kind of its own.
struct HomeMessageConfig {
    virtual ~HomeMessageConfig() = default;
    virtual bool IsSame(const HomeMessageConfig* other) const;  // if so, nothing is drawn anew

    bool Animate = false;  // with its entrance
    int Priority = 0;      // a higher one replaces the shown bubble; it does not pass those that wait
};

// A view that HomeMessages shows its bubbles in.
class HomeMessage : public Component {
public:
    virtual Vector2 SenderTarget() const { return {}; }  // where a gift flies from
    virtual void Show(std::string key, std::shared_ptr<HomeMessageConfig> config, Callback<> onDisable);
    virtual bool IsValid(const HomeMessageConfig* config) const = 0;
    virtual void Disable();

    void DisableWithAnimation();  // at once while it is out of sight
    bool IsClosing() const { return _closing; }
    void OnMessageClosed();  // ends the closing clip; what was shown in the meantime stays
    void ChangeActive(bool active) { _contentSwitch->SetState(active); }

    std::string Key;  // both are empty while it shows nothing
    std::shared_ptr<HomeMessageConfig> Config;

protected:
    // The guild master; if that is the player, the best of the others. May be null.
    static std::shared_ptr<const Bridge::GuildMember> Speaker();
    static bool AmIGuildMaster();
    virtual void ShowSpeaker() = 0;  // called when the guild has changed, too

    void OnWake() override;  // overrides call it

    void CloseAt(std::int64_t timestamp);  // also while the home screen is hidden; 0 is never

private:
    Routine WaitAndClose(std::int64_t timestamp);

    Ref<MultiSwitch> _contentSwitch = Field("_contentSwitch");
    Ref<Animator> _messageAnimator = Field("_messageAnimator");

    Callback<> _onDisable;
    bool _closing = false;
    Latest _end;
};

}  // namespace Velmora
