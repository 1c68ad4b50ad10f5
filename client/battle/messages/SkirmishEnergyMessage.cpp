// The guild master offers energy while a battle's skirmish is on. The bubble goes with a tap on its button, at the end
// of the battle, or when the player changes the guild.
#include "client/battle/messages/SkirmishEnergy.h"

#include "client/battle/messages/GuildMasterHomeMessageConfig.h"
#include "client/battle/messages/HomeMessages.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"

namespace Velmora {

namespace {

class EnergyMessage : public Component {
    virtual const SkirmishEnergy& Energy() const = 0;

    void OnEnable() override {
        Listen<Bridge::BattleLog>(&EnergyMessage::Refresh);
        Listen<Bridge::Player>(&EnergyMessage::Refresh);
        Listen<TutorialStoppedEventData>(&EnergyMessage::Refresh);
        Refresh();
    }

    Skirmish Find() const {
        const auto data = GameServices::Data();
        return data ? Energy().FindUnclaimed(*data, GameServices::GetCurrentTimestamp()) : Skirmish{};
    }

    void Refresh() {
        const auto data = GameServices::Data();
        const std::int64_t guildId = data ? data->Player.GuildId.Value : 0;
        if (std::exchange(_guildId, guildId) != guildId) _homeMessage->RemoveKey(Energy().Key);
        _opening.Stop();
        if (const auto battle = Find().ActiveBattle) RunUntilDisabled(_opening, OfferWhenOpen(battle));
    }

    Routine OfferWhenOpen(std::shared_ptr<const Bridge::Battle> battle) {
        co_await UntilSkirmishStarts(*battle);
        const auto config = std::make_shared<GuildMasterHomeMessageConfig>();
        config->Tag = Energy().Tag;
        config->Priority = 50;
        config->ShowSeasonPassBanner = config->ShowGuildMaster = config->ShowClaimButton = true;
        config->RewardType = HomeMessageReward::Energy;
        config->RewardAmount = GameServices::Data()->Setup.SkirmishEnergy.Value;
        config->DisableOnButton = true;
        config->OnButtonClicked = Late(&EnergyMessage::Claim);
        config->EndTimestamp = battle->Actions().GetEndTimestamp();
        _homeMessage->AddOrUpdate(Energy().Key, config);
    }

    void Claim() {
        if (const Skirmish skirmish = Find(); skirmish.IsActive) Energy().Claim(skirmish.ActiveBattle->Id);
    }

    Ref<HomeMessages> _homeMessage = Field("_homeMessage");
    std::int64_t _guildId = 0;  // whose master makes the offer
    Latest _opening;
};

class SkirmishEnergyMessage : public EnergyMessage {
    const SkirmishEnergy& Energy() const override { return SkirmishEnergies[0]; }
};
class BossEventSkirmishEnergyMessage : public EnergyMessage {
    const SkirmishEnergy& Energy() const override { return SkirmishEnergies[1]; }
};
class TournamentSkirmishEnergyMessage : public EnergyMessage {
    const SkirmishEnergy& Energy() const override { return SkirmishEnergies[2]; }
};

const Registered<SkirmishEnergyMessage> guildBattle;
const Registered<BossEventSkirmishEnergyMessage> bossEvent;
const Registered<TournamentSkirmishEnergyMessage> tournament;

}  // namespace

}  // namespace Velmora
