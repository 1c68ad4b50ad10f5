#pragma once
#include "client/guild/widgets/DrevikMembersRenderer.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/hero/figure/HeroRenderer.h"
#include "client/shell/panels/GamePanel.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

// The last step into a guild: the old one and the new one side by side. In Velmora the hero runs across, and the
// request goes out on arrival. After its success the game starts again.
class GuildJoinPanel : public GamePanel {
public:
    struct Config {
        std::int64_t GuildId = 0;
        std::optional<std::int64_t> InvitationId = {};
    };
    PanelType Type() const override { return PanelType::GuildJoin; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Close() override;
    void Join();

protected:
    void OnEnable() override;

private:
    void ShowDivisions();
    void ShowBlock();
    Routine RunAndJoin();
    void Reset();

    Ref<Label> _currentGuildName = Field("_currentGuildName"), _otherGuildName = Field("_otherGuildName");
    Ref<MultiSwitch> _currentGuildBannerSwitch = Field("_currentGuildBannerSwitch");
    Ref<MultiSwitch> _otherGuildBannerSwitch = Field("_otherGuildBannerSwitch");
    Ref<GuildBanner> _currentGuildBanner = Field("_currentGuildBanner"), _otherGuildBanner = Field("_otherGuildBanner");
    Ref<GuildCountryFlag> _currentCountryFlag = Field("_currentCountryFlag");
    Ref<GuildCountryFlag> _otherCountryFlag = Field("_otherCountryFlag");
    Ref<SceneObject> _hero = Field("_hero", Optional);  // a sibling of the two positions
    Ref<SceneObject> _startPosition = Field("_startPosition", Optional), _endPosition = Field("_endPosition", Optional);
    Ref<MultiSwitch> _blocker = Field("_blocker");
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);
    float _animationDuration = Field("_animationDuration", 3.0f);
    Ref<MultiSwitch> _guildBlockedSwitch = Field("_guildBlockedSwitch");
    Ref<GenericTimerBehaviour> _blockedTimer = Field("_blockedTimer");
    Ref<MultiSwitch> _capLimitSwitch = Field("_capLimitSwitch", Optional);
    Ref<TextSetter> _capLimitText = Field("_capLimitText", Optional);
    Ref<MultiSwitch> _divisionCurrent = Field("_divisionCurrent", Optional);
    Ref<MultiSwitch> _divisionOther = Field("_divisionOther", Optional);
    Ref<MultiSwitch> _divisionChangeSwitch = Field("_divisionChangeSwitch", Optional);
    Ref<DrevikMembersRenderer> _drevikMembers = Field("_drevikMembers", Optional);

    std::int64_t _guildId = 0;
    std::optional<std::int64_t> _invitationId;
    Latest _run, _request;
};

}  // namespace Velmora
