#include "client/shop/gifts/UseAttackPointsPanel.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Velmora {

namespace {

const Registered<UseAttackPointsPanel> registered{{"Use", &UseAttackPointsPanel::Use}};

// The first battle in which the player's own line is still open, or else the last one. May be null.
std::shared_ptr<const Bridge::Battle> BattleForAttackPoints(const Bridge::Root& data, std::int64_t now) {
    std::shared_ptr<const Bridge::Battle> battle;
    for (const std::int64_t id : data.BattleLog.GetBattlesOrderToUseAttackPoints(data.Player.GuildId.Value, now)) {
        battle = data.BattleLog.GetBattle(id);
        if (!battle) continue;
        const auto* rules = battle->GetActions<Bridge::GuildBattleActions>();
        if (!battle->Actions().IsLineFinished(rules ? rules->LineOwnerIndex(data.Player.Id.Value) : 0, now)) break;
    }
    return battle;
}

}  // namespace

void UseAttackPointsPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _useGiftAction = config.As<Config>().UseGiftAction;

    const Bridge::Root& data = *GameServices::Data();
    const std::int64_t myGuildId = data.Player.GuildId.Value;
    const auto battle = BattleForAttackPoints(data, GameServices::GetCurrentTimestamp());
    _own.Show(myGuildId);
    _opponent.Show(battle ? battle->Actions().GetGuild2(myGuildId, /*swap=*/true) : 0);
}

void UseAttackPointsPanel::Use() {
    _useGiftAction();
    Close();
}

void UseAttackPointsPanel::Side::Show(std::int64_t guildId) const {
    const auto guild = KnownGuild(guildId);
    Banner->Setup(guildId);
    Flag->Setup(guildId);
    Name->SetText(guild ? guild->Name.Value : "");
}

}  // namespace Velmora
