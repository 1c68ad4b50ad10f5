/*
 * Runs the part that the tournament result screens share. Setup stores the gift and draws it, and
 * a change of the known guilds draws it again, as the guild may still have to be fetched. Refresh
 * fills in guild and rewards and leaves the rest to ShowResult of the derived screen. Claim
 * empties the config, which also stops later refreshes.
 */
#include "client/season/tournament/TournamentResultPanel.h"

#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/rewards/ShowItems.h"
#include "client/shell/stats/FlyIn.h"
#include "engine/content/Registered.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

static const Registered<TournamentResultPanel> registered{Unnamed, {{"Claim", &TournamentResultPanel::Claim}}};

void TournamentResultPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _config = config.As<Config>();
    // An empty gift stands in for none, so that a null one can only mean not set up yet or already
    // claimed.
    if (!_config.Gift) _config.Gift = std::make_shared<Bridge::Gift>();
    Refresh();
}

void TournamentResultPanel::OnEnable() { Listen<Bridge::Guilds>(&TournamentResultPanel::Refresh); }

void TournamentResultPanel::Refresh() {
    // A guild update can still come after the claim has emptied the config.
    if (!_config.Gift) return;
    const Bridge::Gift& gift = *_config.Gift;
    const auto guild = KnownGuild(gift.GuildId.Value);
    // The banner stays hidden and the name empty until a guild update runs Refresh again.
    if (!guild) GameServices::Game()->GuildActions.GetMissingGuild(gift.GuildId.Value);
    _banner->Object().SetActive(guild != nullptr);
    _banner->Setup(BannerOf(guild), /*animate=*/false);
    _guildName->SetText(guild ? guild->Name.Value : "");
    _guildCountryFlag->Setup(guild);
    ShowResult(gift);

    const ItemConfigs rewards = gift.GetRewardItems();
    ShowItems(*_rewards, rewards);
}

void TournamentResultPanel::ShowStage(TextSetter& label, int stage) {
    label.Setup(StageBannerTag(stage));
    label.SetText();
}

void TournamentResultPanel::Claim() {
    const Config claimed = std::exchange(_config, {});  // collecting empties the gift: the fading screen keeps its look
    // A second claim ends here, so the gift is collected once and OnClose called once.
    if (!claimed.Gift) return;
    if (const auto game = GameServices::Game())
        game->GuildActions.CollectGift(claimed.Gift->Id, FlyIn::OnSuccess(_rewards->Object().WorldPosition()));
    ForceClose();
    // Called on the local copy, since _config no longer holds the callback.
    claimed.OnClose();
}

}  // namespace Velmora
