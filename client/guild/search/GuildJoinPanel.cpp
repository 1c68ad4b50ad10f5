#include "client/guild/search/GuildJoinPanel.h"

#include "client/guild/search/Joining.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/ConfirmPanel.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "framework/net/connection/GameState.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

enum class DivisionChange { None, ToSmallerNumber, ToGreaterNumber };

std::optional<int> DivisionOf(const std::shared_ptr<const Bridge::Guild>& guild) {
    return guild && guild->Division.Present() ? std::optional(guild->Division.Value) : std::nullopt;
}

DivisionChange ChangeBetween(std::optional<int> current, std::optional<int> other) {
    if (!current || !other || current == other) return DivisionChange::None;
    return other < current ? DivisionChange::ToSmallerNumber : DivisionChange::ToGreaterNumber;
}

void ShowSide(std::int64_t guildId, Label& name, GuildBanner& banner, GuildCountryFlag& flag, MultiSwitch& hasGuild) {
    const auto guild = KnownGuild(guildId);
    name.SetText(guild ? guild->Name.Value : "");
    banner.Setup(guildId);
    flag.Setup(guildId);
    hasGuild.SetState(guildId > 0);
}

const Registered<GuildJoinPanel> registered{{"Join", &GuildJoinPanel::Join}};

}  // namespace

void GuildJoinPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _guildId = config.As<Config>().GuildId;
    _invitationId = config.As<Config>().InvitationId;
    ShowSide(GameServices::Data()->Player.GuildId.Value, *_currentGuildName, *_currentGuildBanner, *_currentCountryFlag,
             *_currentGuildBannerSwitch);
    ShowSide(_guildId, *_otherGuildName, *_otherGuildBanner, *_otherCountryFlag, *_otherGuildBannerSwitch);
    ShowDivisions();
    Reset();
    ShowBlock();
    if (_drevikMembers) _drevikMembers->Setup(KnownGuild(_guildId));
}

void GuildJoinPanel::ShowDivisions() {
    const auto data = GameServices::Data();
    const auto current = DivisionOf(OwnGuild()), other = DivisionOf(KnownGuild(_guildId));
    const bool hasIcons = data->StaticGameSettings.DivisionIconsEnabled.Value;
    const int cap = DivisionCapOf(*data, _guildId);
    _divisionCurrent->SetState(hasIcons ? current.value_or(0) : 0);
    _divisionOther->SetState(hasIcons ? other.value_or(0) : 0);
    _capLimitText->SetText(cap);
    _capLimitSwitch->SetState(cap > 0);
    _divisionChangeSwitch->SetState(ChangeBetween(current, other));
}

void GuildJoinPanel::ShowBlock() {
    const auto left = GameServices::Data()->GuildsLeft.GetBlockedInfo(_guildId, GameServices::GetCurrentTimestamp());
    if (left)
        _blockedTimer->SetTimer(GameServices::GetCurrentTimestamp, left->BlockEndTimestamp());
    else
        _blockedTimer->StopAndHideTimer();
    _guildBlockedSwitch->SetState(left != nullptr);
}

void GuildJoinPanel::OnEnable() {
    Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStateCritical>()) _blocker->SetState(false);
    });
}

// ---- Joining

void GuildJoinPanel::Join() {
    if (_guildId == 0) return;
    const auto answered = [this](bool isConfirmed) {
        if (isConfirmed) RunUntilDisabled(_run, RunAndJoin());
    };
    const int cap = DivisionCapOf(*GameServices::Data(), _guildId);
    if (cap <= 0 || GameServices::Data()->Player.Level.Value < cap) return answered(true);
    PanelsManager::Show(PanelType::ConfirmLowerDivisionTransfer,
                        ConfirmPanel::Config{.OnConfirm = LateUntilDisabled(answered),
                                             .TranslationTag = "T_JOIN_GUILD_DIVISION_LIMIT_CONFIRM",
                                             .Parameters = {std::to_string(cap)}});
}

Routine GuildJoinPanel::RunAndJoin() {
    _blocker->SetState(true);
    if (_heroRenderer) _heroRenderer->Run(true);
    if (_hero && _startPosition && _endPosition) {
        const Vector2 start = _startPosition->LocalPosition(), way = _endPosition->LocalPosition() - start;
        co_await Tween(_animationDuration,
                       [this, start, way](float done) { _hero->SetLocalPosition(start + way * done); });
    }
    RequestJoin(_guildId, _invitationId, Late(_request, [this](bool hasJoined) {
                    if (!hasJoined) Reset();
                }));
}

void GuildJoinPanel::Close() {
    _run.Stop();
    GamePanel::Close();
}

void GuildJoinPanel::Reset() {
    _run.Stop();
    _request.Stop();
    _blocker->SetState(false);
    if (_heroRenderer) _heroRenderer->Run(false);
    if (_hero && _startPosition) _hero->SetLocalPosition(_startPosition->LocalPosition());
}

}  // namespace Velmora
