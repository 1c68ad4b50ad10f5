#include "client/shop/gifts/GiftSlot.h"

#include "client/battle/results/BattleRewardsPanel.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/shell/GameServices.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/UserAvatar.h"
#include "client/shell/rewards/ItemViews.h"
#include "client/shell/stats/FlyIn.h"
#include "client/shop/GiftRewardSlot.h"
#include "client/shop/gifts/UseAttackPointsPanel.h"
#include "engine/content/Registered.h"
#include "engine/input/Input.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

#include <utility>

namespace Velmora {

namespace {

using Group = Bridge::Gift::Group;

const Registered<GiftSlot> registered{{"Collect", &GiftSlot::Collect}};

std::string Translated(std::string_view tag) { return GameServices::Localization()->Translate(tag); }

void ShowSkin(SkinSlot& slot, MultiSwitch& isShown, std::uint64_t skinId) {
    const SkinItemConfig item(skinId, 1);
    slot.Setup(&item);
    isShown.SetState(skinId != 0);
}

}  // namespace

void GiftSlot::Setup(const Bridge::Award* award) {
    const Bridge::Gift none;
    const auto* own = dynamic_cast<const Bridge::Gift*>(award);
    const Bridge::Gift& gift = own ? *own : none;
    _giftId = gift.Id;
    _collected = false;
    _giftGroup->SetState(gift.GetGroup());
    _useSwitch->SetState(gift.HasAttackPoints());
    SetupSender(gift);
    SetupRewards(gift);
    SetupBattle(gift);
    SetupTimers(gift);
    ShowAgeOf(own);
}

void GiftSlot::SetupSender(const Bridge::Gift& gift) {
    const Group group = gift.GetGroup();
    if (group == Group::Facebook || group == Group::XpProtect) {
        _userAvatar->Object().SetActive(false);
        return _senderName->SetText(
            Translated(group == Group::Facebook ? "T_GIFT_TITLE_FACEBOOK" : "T_GIFT_TITLE_GOLD_PROTECTION"));
    }

    SetupPlayer(gift.SenderId.Value);
}

void GiftSlot::SetupPlayer(std::int64_t playerId) {
    const auto profile = GameServices::Data()->PlayersInfo.GetPlayer(playerId);
    // Its screen sets all rows up again for each profile that comes.
    if (!profile || profile->Name().empty()) GameServices::Game()->PlayerActions.GetMissingProfile(playerId);
    _senderName->SetText(profile ? profile->Name() : playerId < 0 ? Translated("T_DUMMY") : "");
    _userAvatar->Object().SetActive(profile || playerId < 0);  // with id 0 it would keep the former sender
    _userAvatar->Setup(profile || playerId < 0 ? playerId : 0, {.CountryFlag = true});
}

void GiftSlot::SetupRewards(const Bridge::Gift& gift) {
    _reward1->Setup(gift.Type.Value, gift.Amount.Value);
    _reward2->Setup(gift.Type2.Value, gift.Amount2.Value);
    _reward3->Setup(gift.Type3.Value, gift.Amount3.Value);
    ShowSkin(*_skin1, *_skin1Switch, gift.Skin1.Value);
    ShowSkin(*_skin2, *_skin2Switch, gift.Skin2.Value);
}

void GiftSlot::SetupBattle(const Bridge::Gift& gift) {
    _guildBanner1->Setup(gift.GuildId1.Value);
    _guildBanner2->Setup(gift.GuildId2.Value);
    _score1->SetText(std::to_string(gift.Score1.Value));
    _score2->SetText(std::to_string(gift.Score2.Value));
    _battleResult->SetState(gift.GetBattleResult(GameServices::Data()->Player.GuildId.Value));
}

void GiftSlot::SetupTimers(const Bridge::Gift& gift) {
    const std::int64_t secondsLeft = gift.SecondsToExpire(GameServices::GetCurrentTimestamp());
    const bool expiresSoon = gift.HasRewardToClaim() && secondsLeft < DAY_IN_SECONDS;
    _willExpireSoonSwitch->SetState(expiresSoon);
    if (expiresSoon && secondsLeft > 0)
        _timeLeft->SetTimer(GameServices::GetCurrentTimestamp, gift.EndTimestamp(), Late(&GiftSlot::HideMe));
    else
        _timeLeft->StopAndHideTimer();
}

void GiftSlot::Collect() {
    const Bridge::Root& data = *GameServices::Data();
    const auto gift = data.Gifts.Get(_giftId);
    if (!gift) return;
    const std::int64_t now = GameServices::GetCurrentTimestamp();
    if (gift->EndTimestamp() > 0 && gift->SecondsToExpire(now) < 1) return ErrorNotifier::ShowAlert("T_GIFT_EXPIRED");

    // By the time another screen calls this, the row may show another gift.
    const Callback<> collect = Late([this, id = _giftId] { CollectGift(id); });
    const Group group = gift->GetGroup();
    if (gift->HasAttackPoints()) {
        if (data.BattleLog.GetActiveBattles(data.Player.GuildId.Value, now).empty())
            return ErrorNotifier::ShowAlert("T_THERE_MUST_BE_ACTIVE_BATTLE");
        PanelsManager::Show(PanelType::UseAttackPointsPanel, UseAttackPointsPanel::Config{collect});
    } else if (group == Group::Normal || group == Group::Facebook) {
        collect();
    } else if (group == Group::Battle || group == Group::BattleTournament) {
        BattleRewardsPanel::Config config{collect, gift->GuildId1.Value, gift->GuildId2.Value, gift->Score1.Value,
                                          gift->Score2.Value};
        if (gift->Details.Present()) config.Rewards = gift->Details.GetAll();
        PanelsManager::Show(PanelType::BattleRewards, config);
    }
}

void GiftSlot::CollectGift(std::int64_t giftId) {
    if (giftId == _giftId && std::exchange(_collected, true)) return;
    const auto onSuccess = [this, giftId, start = _rewardsInitialPosition->WorldPosition()] {
        FlyIn::Now(start);
        Input::Current().ExpectMoreTapsOn(*Object().Parent());
        if (giftId == _giftId) HideMe();
    };
    GameServices::Game()->GuildActions.CollectGift(giftId, Late(onSuccess));
}

}  // namespace Velmora
