/*
 * Shows the player's and the guild's places in the season, and the way to the next tier of the
 * season pass with its rewards. Places and progress are refreshed apart, by different events.
 * Changes of the player are compared with cached pass values, so that only those that matter here
 * cause a request or a redraw.
 */
#include "client/season/league/SeasonBanner.h"

#include "client/guild/widgets/GuildBanner.h"
#include "client/season/league/LeagueRules.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/rewards/ItemSlot.h"
#include "engine/content/Registered.h"
#include "framework/ui/bars/ProgressBar.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerSeasonPass.h"

namespace Velmora {

static const Registered<SeasonBanner> registered{{"ShowSeasonPanel", &SeasonBanner::ShowSeasonPanel}};

static void AskForPlaces() { GameServices::Game()->SeasonActions.GetLeagueStats(); }

void SeasonBanner::OnEnable() {
    Listen<Bridge::LeagueStats>(&SeasonBanner::RefreshPlaces);
    Listen<SeasonPassPanelSeenEventData>(&SeasonBanner::RefreshProgress);
    Listen<SeasonPointsChangedEventData>(&SeasonBanner::RefreshProgress);
    Listen<Bridge::Season>(&SeasonBanner::RefreshProgress);  // a new one has other tiers
    Listen<Bridge::Player>(&SeasonBanner::OnPlayer);
    Listen<RefreshDataEventData>([] { AskForPlaces(); });  // the news of a change may have gone with the connection
    // Comes before any player change is handled, so that OnPlayer compares with the present pass
    // and not with the initial values of the cache.
    RememberPass();
    AskForPlaces();
    // Shows the places the model already has; changed league stats bring a second call.
    RefreshPlaces();
    RefreshProgress();
}

void SeasonBanner::OnPlayer() {
    // Copies the old values, because RememberPass overwrites the cache.
    const int points = _cachedPlayerSeasonPoints, normal = _cachedMaxTakenNormal, premium = _cachedMaxTakenPremium;
    RememberPass();
    // A step from 50 to 70 points asks for the places again; one from 0 to 50 does not.
    if (points != 0 && points != _cachedPlayerSeasonPoints) AskForPlaces();
    if (normal == _cachedMaxTakenNormal && premium == _cachedMaxTakenPremium) return;

    const auto last = GameServices::Game()->PlayerSeasonPass().GetLast();
    const int lastNo = last ? last->No.Value : 0;
    // A claim redraws the progress here only if a track's highest claimed tier is the pass's last
    // one. After other claims the bar waits for one of the events in OnEnable.
    if (_cachedMaxTakenNormal == lastNo || _cachedMaxTakenPremium == lastNo) RefreshProgress();
}

void SeasonBanner::RememberPass() {
    const Bridge::PlayerSeasonPassData& pass = GameServices::Data()->Player.SeasonPassData;
    _cachedPlayerSeasonPoints = pass.Points.Value;
    _cachedMaxTakenNormal = pass.GetMaxTakenNo(/*premium=*/false);
    _cachedMaxTakenPremium = pass.GetMaxTakenNo(/*premium=*/true);
}

void SeasonBanner::RefreshPlaces() {
    const Bridge::Root& data = *GameServices::Data();
    const int playerPlace = data.SeasonRankingPosition.Get(data.Player.Id.Value);
    _guildPlace->SetText(data.LeagueStats.GetGuildPlace(data.Player.GuildId.Value));
    _playerPlace->SetText(playerPlace);
    _isOnPlayerRankingSwitch->SetState(playerPlace > 0);
    _guildBanner->Setup(data.Player.GuildId.Value);
}

void SeasonBanner::RefreshProgress() {
    const PlayerSeasonPass& rules = GameServices::Game()->PlayerSeasonPass();
    const Bridge::PlayerSeasonPassData& pass = GameServices::Data()->Player.SeasonPassData;
    const bool isTierWaiting = rules.ShouldShowBadge();
    // A tier that waits to be claimed goes before the next one to reach.
    const auto target = isTierWaiting ? rules.GetLastToClaim(/*includePremium=*/false) : rules.GetFirstToReach();
    // For a waiting tier there is no base and the bar counts from 0. Otherwise it runs from the
    // last claimed tier: claimed at 100, next at 200, 150 points fill half.
    const auto base = isTierWaiting ? nullptr : rules.GetLastClaimed(/*includePremium=*/false);
    const int targetPoints = target ? target->Points.Value : 0;
    _progressBar->SetValue(ShareOfTheWay(pass.Points.Value, base ? base->Points.Value : 0, targetPoints));
    _progress->SetText(pass.Points.Value, targetPoints);

    const ItemConfigs rewards = BannerRewardsOf(target.get(), pass);
    const bool hasPremium = pass.IsPremiumActive(GameServices::GetCurrentTimestamp());
    bool needsPremium = false;
    auto next = rewards.begin();
    // Deals the rewards out to the slots in order. Slots left over are hidden, and rewards beyond
    // the last slot are not shown and don't count for the premium hint.
    for (const auto& slot : _rewards) {
        if (!slot) continue;
        const ItemConfig* reward = next == rewards.end() ? nullptr : (next++)->get();
        slot->Setup(reward);
        slot->Object().SetActive(reward != nullptr);
        // A reward exists only if there is a target, since BannerRewardsOf gives nothing for a
        // null tier; that makes the dereference valid.
        needsPremium |= !hasPremium && reward && CountsPremium(*reward, *target);
    }
    _needsPremiumSwitch->SetState(needsPremium);
    _claimSwitch->SetState(rules.CanBeClaimed(target.get(), /*includePremium=*/true));
}

void SeasonBanner::ShowSeasonPanel() {
    const bool usesOldPanel = GameServices::Data()->StaticGameSettings.UseOldSeasonPanel.Value;
    PanelsManager::Show(usesOldPanel ? PanelType::SeasonPanelOld : PanelType::SeasonPanel);
}

}  // namespace Velmora
