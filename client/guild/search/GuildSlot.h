#pragma once
#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/tutorial/TutorialTag.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/text/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/guild/Guilds.h"

#include <array>

namespace Velmora {

// One guild in a list, with the ways into it. Its template is Widgets/Guild/Slot.
class GuildSlot : public Component {
public:
    // Without a guild it shows empty texts and zeros.
    void Setup(const std::shared_ptr<const Bridge::Guild>& info, bool isMyGuild, int maxGuildSize,
               Callback<> onTooltipStateChanged = {});

    void ShowPowerTooltip() { Toggle(_powerTooltip); }
    void ShowMembersTooltip() { Toggle(_membersTooltip); }
    void ShowLevelTooltip() { Toggle(_levelTooltip); }
    bool IsAnyTooltipActive() const;
    void ChangeTooltipsVisibility(bool visible, bool notify);

    void Join();             // by way of the preview
    void JoinImmediately();  // by way of the join screen
    void SendJoinRequest();
    void ApplyToGuild();

protected:
    void OnEnable() override;

private:
    std::array<Ref<MultiSwitch>, 3> Tooltips() const { return {_powerTooltip, _membersTooltip, _levelTooltip}; }
    void Toggle(const Ref<MultiSwitch>& tooltip);
    void MakeRoomForTooltips();
    void ShowApplication();
    void ShowMyCountry();
    void SizeDescription();
    Routine SizeDescriptionTwice();

    Ref<Label> _name = Field("_name");
    Ref<TextSetter> _counter = Field("_counter");
    Ref<TextSetter> _power = Field("_power");
    Ref<MultiSwitch> _isMyGuild = Field("_isMyGuild");
    Ref<GuildBanner> _guildBanner = Field("_guildBanner");
    Ref<GuildCountryFlag> _countryFlag = Field("_countryFlag");
    Ref<TextSetter> _requiredLvl = Field("_requiredLvl");
    float _maxDescriptionLayoutHeight = Field("_maxDescriptionLayoutHeight", 39.61f);
    Ref<Label> _description = Field("_description", Optional);
    Ref<MultiSwitch> _descriptionSpaceSwitch = Field("_descriptionSpaceSwitch", Optional);
    Ref<LayoutElement> _descriptionLayout = Field("_descriptionLayout", Optional);
    Ref<MultiSwitch> _powerTooltip = Field("_powerTooltip", Optional);
    Ref<MultiSwitch> _membersTooltip = Field("_membersTooltip", Optional);
    Ref<MultiSwitch> _levelTooltip = Field("_levelTooltip", Optional);
    Ref<MultiSwitch> _guildType = Field("_guildType", Optional);
    Ref<Label> _membersFromMyCountryCount = Field("_membersFromMyCountryCount", Optional);
    Ref<Image> _myCountryFlag = Field("_myCountryFlag", Optional);
    Ref<SceneObject> _applyButton = Field("_applyButton", Optional);
    Ref<MultiSwitch> _isJoinDull = Field("_isJoinDull");  // while the guild would refuse the player
    Ref<TutorialTag> _joinTag = Field("_joinTag");

    std::int64_t _guildId = 0;
    int _maxGuildSize = 0;
    Callback<> _onTooltipStateChanged;
    Latest _myFlag;
};

}  // namespace Velmora
