#include "client/hero/profile/HeroPreviewPanel.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/hero/inbox/PlayerInvitationMessagePanel.h"
#include "client/hero/profile/HeroHistoryPanel.h"
#include "client/hero/profile/InvitationRules.h"
#include "client/hero/profile/KnownProfile.h"
#include "client/hero/profile/ProfileHead.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/HeroLooks.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<HeroPreviewPanel> registered{{"OpenHistory", &HeroPreviewPanel::OpenHistory},
                                                     {"InviteToGuild", &HeroPreviewPanel::InviteToGuild}};

void HeroPreviewPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _heroId = config.As<Config>().HeroId;
    _hasInvited = false;
    if (_heroId != GameServices::Data()->Player.Id.Value) RequestRefreshedData();
    Refresh();
}

void HeroPreviewPanel::RequestRefreshedData() {
    _hasInvited = false;  // the answer tells whether an invitation got through
    GameServices::Game()->PlayerActions.GetPlayerProfile(_heroId, /*checkInvitationStatus=*/true);
    // The guild's data may have been refused when this player was shown before.
    const Bridge::Root& data = *GameServices::Data();
    const std::int64_t guildId = KnownProfileOf(data, _heroId).GuildId;
    if (!data.Guilds.GetGuild(guildId)) GameServices::Game()->GuildActions.GetGuildInfo(guildId);
}

void HeroPreviewPanel::OnEnable() {
    Listen<Bridge::PlayersInfo>(&HeroPreviewPanel::Refresh);
    Listen<Bridge::Player>(&HeroPreviewPanel::Refresh);
    Listen<Bridge::Guilds>(&HeroPreviewPanel::Refresh);
}

void HeroPreviewPanel::Refresh() {
    const Bridge::Root& data = *GameServices::Data();
    const KnownProfile profile = KnownProfileOf(data, _heroId);
    if (!data.Guilds.GetGuild(profile.GuildId)) GameServices::Game()->GuildActions.GetMissingGuild(profile.GuildId);

    _head->Avatar->Setup(_heroId, {.Level = true, .CountryFlag = true});
    _head->Setup(profile.Name, profile.GuildId);
    _message->SetText(profile.Message);
    _message->Object().SetActive(!profile.Message.empty());
    ShowFigure();
    ShowInviteButton();
}

void HeroPreviewPanel::ShowFigure() {
    const auto looks = GameServices::GetService<HeroLooks>();
    const Bridge::PlayerSkin skin = looks->GetSkin(_heroId);
    if (_heroRenderer)
        _heroRenderer->Setup(skin, looks->GetMount(_heroId, GameServices::GetCurrentTimestamp()), _heroId);
    else if (_skarrowRenderer)
        _skarrowRenderer->Load(skin, _heroId);
}

void HeroPreviewPanel::ShowInviteButton() {
    const Bridge::Root& data = *GameServices::Data();
    _inviteButtonSwitch->SetState(!_hasInvited && MayOfferInvitation(data, _heroId));
    _inviteButtonEnabledSwitch->SetState(ObjectionToInviting(data, _heroId).empty());
}

void HeroPreviewPanel::OpenHistory() { PanelsManager::Show(PanelType::HeroHistory, HeroHistoryPanel::Config{_heroId}); }

void HeroPreviewPanel::InviteToGuild() {
    const Bridge::Root& data = *GameServices::Data();
    if (const std::string_view objection = ObjectionToInviting(data, _heroId); !objection.empty()) {
        const auto guild = data.Guilds.GetGuild(data.Player.GuildId.Value);
        return ErrorNotifier::ShowAlert(objection, guild ? guild->ReqLevel.Value : 0);
    }
    if (!MayOfferInvitation(data, _heroId)) return;
    if (data.StaticGameSettings.Present() && !data.StaticGameSettings.InvitationMessageEnabled.Value)
        return SendInvitation("");
    PanelsManager::Show(PanelType::PlayerInvitationMessagePanel,
                        PlayerInvitationMessagePanel::Config{_heroId, Late(&HeroPreviewPanel::SendInvitation)});
}

void HeroPreviewPanel::SendInvitation(const std::string& message) {
    const Callback<> offerAgain = LateUntilDisabled([this] {
        _hasInvited = false;
        ShowInviteButton();
    });
    const auto answered = [offerAgain](bool success) {
        const std::string& refusal = GameServices::Data()->GuildInvitationStatus.Value;
        if (success && refusal.empty()) return ErrorNotifier::ShowAlert("I_GUILD_INVITE_SENT");
        ErrorNotifier::ShowAlertTranslated(refusal);
        offerAgain();
    };
    _hasInvited = true;
    ShowInviteButton();
    // The player hears of the answer even if the screen is gone by then.
    GameServices::Game()->GuildActions.InviteToGuild(_heroId, message, WithoutOwner(answered));
}

}  // namespace Velmora
