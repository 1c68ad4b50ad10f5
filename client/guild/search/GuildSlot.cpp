#include "client/guild/search/GuildSlot.h"

#include "client/guild/search/GuildPreviewPanel.h"
#include "client/guild/search/Joining.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/CountryFlags.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

#include <algorithm>

namespace Velmora {

static const Registered<GuildSlot> registered{
    {"ShowPowerTooltip", &GuildSlot::ShowPowerTooltip}, {"ShowMembersTooltip", &GuildSlot::ShowMembersTooltip},
    {"ShowLevelTooltip", &GuildSlot::ShowLevelTooltip}, {"Join", &GuildSlot::Join},
    {"JoinImmediately", &GuildSlot::JoinImmediately},   {"SendJoinRequest", &GuildSlot::SendJoinRequest},
    {"ApplyToGuild", &GuildSlot::ApplyToGuild}};

void GuildSlot::Setup(const std::shared_ptr<const Bridge::Guild>& info, bool isMyGuild, int maxGuildSize,
                      Callback<> onTooltipStateChanged) {
    const Bridge::Guild unknown;
    const Bridge::Guild& guild = info ? *info : unknown;
    const bool isAnother = std::exchange(_guildId, guild.Id) != guild.Id;
    _maxGuildSize = maxGuildSize;
    _onTooltipStateChanged = std::move(onTooltipStateChanged);

    _name->SetText(guild.Name.Value);
    _counter->SetText(guild.MembersCount.Value, maxGuildSize);
    _power->SetText(guild.Power.Value);
    _isMyGuild->SetState(isMyGuild);
    _guildBanner->Setup(_guildId);
    _countryFlag->Setup(_guildId);
    _requiredLvl->SetText(std::max(guild.ReqLevel.Value, 1));  // where every level will do, "1+"
    if (_membersFromMyCountryCount)
        _membersFromMyCountryCount->SetText(std::to_string(guild.MembersFromMyCountryCount.Value));
    _guildType->SetState(guild.GuildType());
    _isJoinDull->SetState(CheckJoin(*GameServices::Data(), _guildId, maxGuildSize, JoinWay::Join).has_value());
    _description->SetText(guild.Description.Value);
    _descriptionSpaceSwitch->SetState(!guild.Description.Value.empty());
    if (isAnother) ShowApplication();
    ShowMyCountry();
    SizeDescription();
    if (isAnother) ChangeTooltipsVisibility(false, false);
}

// The player may have applied in the guild's preview.
void GuildSlot::ShowApplication() {
    const auto guild = KnownGuild(_guildId);
    if (_applyButton) _applyButton->SetActive(!guild || guild->ApplicationSent.Value <= 0);
}

void GuildSlot::ShowMyCountry() {
    const auto flags = GameServices::TryGetService<CountryFlags>();
    if (!flags || !_myCountryFlag) return;
    flags->GetFlag(GameServices::Data()->Player.CountryCode.Value, Late(_myFlag, [this](const Sprite& flag) {
                       _myCountryFlag->SetSprite(flag);
                       _myCountryFlag->SetEnabled(flag != nullptr);
                   }));
}

// ---- The description

void GuildSlot::OnEnable() {
    Listen<Bridge::Guilds>(&GuildSlot::ShowApplication);
    ShowApplication();
    Run(SizeDescriptionTwice());
}

Routine GuildSlot::SizeDescriptionTwice() {
    SizeDescription();
    co_await Frames(1);  // a new row has its width only then
    SizeDescription();
}

void GuildSlot::SizeDescription() {
    if (!_description || !_descriptionLayout) return;
    const float height = _description->SizeAt(_description->Object().LocalRect().Size().X).Y;
    _descriptionLayout->Preferred.Y = std::min(height, _maxDescriptionLayoutHeight);
}

// ---- Tooltips

void GuildSlot::Toggle(const Ref<MultiSwitch>& tooltip) {
    if (tooltip) tooltip->SetState(tooltip->State() <= 0);
    MakeRoomForTooltips();
    _onTooltipStateChanged();
}

// The tooltips lie where the description stands, which keeps its height meanwhile.
void GuildSlot::MakeRoomForTooltips() { _description->SetEnabled(!IsAnyTooltipActive()); }

bool GuildSlot::IsAnyTooltipActive() const {
    return std::ranges::any_of(Tooltips(), [](const auto& tooltip) { return tooltip && tooltip->State() > 0; });
}

void GuildSlot::ChangeTooltipsVisibility(bool visible, bool notify) {
    for (const auto& tooltip : Tooltips())
        if (tooltip) tooltip->SetState(visible);
    MakeRoomForTooltips();
    if (notify) _onTooltipStateChanged();
}

// ---- The ways in

void GuildSlot::Join() {
    if (_guildId == 0) return;
    PanelsManager::Show(PanelType::GuildPreview, GuildPreviewPanel::Config{.GuildId = _guildId, .JoinEnabled = true});
}

void GuildSlot::JoinImmediately() {
    if (_guildId != 0) ShowJoinScreen(_guildId, _maxGuildSize);
}

void GuildSlot::SendJoinRequest() {
    if (_guildId == 0 || !CheckRequirements(_guildId, _maxGuildSize, false)) return;
    RequestJoin(_guildId, std::nullopt, Late([this](bool hasJoined) {
                    if (hasJoined) _joinTag->OnClick();
                }));
}

void GuildSlot::ApplyToGuild() {
    if (_guildId != 0) BeginApplication(_guildId);
}

}  // namespace Velmora
