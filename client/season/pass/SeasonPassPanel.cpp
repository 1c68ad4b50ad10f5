/*
 * Builds the scrolling ladder of tiers with its progress bar, and points to a special tier that
 * lies further along. Refresh rebuilds the rows on opening and whenever the player's data changes,
 * and keeps them in _tiers. A frame later UpdateSpecialTierSlot searches those rows for the tier
 * to point to; it also runs on scrolling and on a change of language. The index it stores is what
 * OnSpecialTierClick scrolls to.
 */
#include "client/season/pass/SeasonPassPanel.h"

#include "client/season/pass/PassParts.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/base/Names.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "engine/text/Utf8.h"
#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/PlayerSeasonPass.h"

#include <algorithm>

namespace Velmora {

namespace {

const Registered<SeasonPassPanel> registered{{"ShowTiers", &SeasonPassPanel::ShowTiers},
                                             {"ShowRanking", &SeasonPassPanel::ShowRanking},
                                             {"OnClickBuyPass", &SeasonPassPanel::OnClickBuyPass},
                                             {"OnSpecialTierClick", &SeasonPassPanel::OnSpecialTierClick}};

const Bridge::PlayerSeasonPassData& Pass() { return GameServices::Data()->Player.SeasonPassData; }

// The first skin, or else the first item. May be null.
std::shared_ptr<ItemConfig> HighlightOf(const ItemConfigs& rewards) {
    for (const auto& reward : rewards)
        if (reward->As<SkinItemConfig>()) return reward;
    return rewards.empty() ? nullptr : rewards.front();
}

// A skin's tag is put together from its quality and type, in capitals. A skin missing from the
// static data, or another kind of item, gets an empty tag, which GetRewardInfo turns into an empty
// text.
std::string TagOf(const ItemConfig& reward) {
    if (reward.As<EnergyItemConfig>()) return "T_SEASON_PASS_ENERGY";
    if (reward.As<GemItemConfig>()) return "T_SEASON_PASS_GEMS";
    if (reward.As<XpItemConfig>()) return "T_SEASON_PASS_XP";
    const auto* item = reward.As<SkinItemConfig>();
    const auto skin = item ? GameServices::Data()->StaticSkins.Get(item->Id()) : nullptr;
    return skin ? ToUpperCase("T_" + skin->GetFormattedQuality() + "_" + NameOf(skin->Type.Value)) : "";
}

std::string GetRewardInfo(const ItemConfig* reward) {
    const ILocalization* localization = FindLocalization();
    const std::string tag = reward ? TagOf(*reward) : "";
    return localization && !tag.empty() ? localization->Translate(tag) : "";
}

}  // namespace

// Sets the switch directly and not through ShowTab, so opening the screen on a tab raises no
// event.
void SeasonPassPanel::Setup(const PanelConfig& /*config*/, int tabIndex) { _tabs->SetState(tabIndex); }

void SeasonPassPanel::ShowTab(int tab) {
    _tabs->SetState(tab);
    GameServices::Rise(TabSwitchedEventData{Type(), tab});  // so that the screen comes back with this tab
}

void SeasonPassPanel::OnEnable() {
    GamePanel::OnEnable();
    Listen<Bridge::Player>(&SeasonPassPanel::Refresh);
    Listen<LocalizationChangedEvent>(&SeasonPassPanel::UpdateSpecialTierSlot);
    Listen(_scroll->OnValueChanged, &SeasonPassPanel::UpdateSpecialTierSlot);
    Refresh();

    // Stores the number of the last tier that waits to be claimed, or 0 if none does, next to the
    // time of this visit. Rewards that wait on the premium track alone don't count here.
    const PassTier waiting = GameServices::Game()->PlayerSeasonPass().GetLastToClaim(/*includePremium=*/false);
    GameServices::LocalData()->SeasonPassPanelSeenTs.Set(GameServices::GetCurrentTimestamp());
    GameServices::LocalData()->SeasonPassLastReachedMilestoneNo.Set(waiting ? waiting->No.Value : 0);
    // The ladder is drawn from data already in the model; this asks only for the ranking.
    RequestRefreshedData();
}

void SeasonPassPanel::RequestRefreshedData() { GameServices::Game()->SeasonActions.GetPlayersSeasonRanking(); }

void SeasonPassPanel::Refresh() {
    const std::vector<PassTier> tiers = CurrentTiers(*GameServices::Data());
    const std::vector<int> needed = PointsOf(tiers);
    const int points = Pass().Points.Value;
    // Cleared along with the old rows, so that no reference to them is left. The new ones go in as
    // the slots are set up, since OnSpecialTierClick takes a position in this list for a slot's
    // index.
    _tiers.clear();
    _slots->RebuildSlots(static_cast<int>(tiers.size()), [&](SeasonPassTierSlot& slot, int index) {
        slot.Setup(tiers[index]);
        slot.SetupProgressBar(SegmentFill(needed, index, points));
        _tiers.emplace_back(&slot);
    });
    // Fills the piece before the first row; the rows above have drawn their own segments from the
    // same points.
    FillBar(*_progressBarForeground, *_progressBarBackground, LeadFill(needed, points));
    _points->SetText(points);
    _havePremiumPassSwitch->SetState(Pass().IsPremiumActive(GameServices::GetCurrentTimestamp()));
    RunUntilDisabled(_specialTierUpdate, AfterFrames(1, [this] { UpdateSpecialTierSlot(); }));  // once it is laid out
}

void SeasonPassPanel::UpdateSpecialTierSlot() {
    // Takes the first special tier that is still ahead of the view and whose premium reward isn't
    // taken. With special tiers 5, 10 and 15, where 5 is in view and 10 is taken, that is 15.
    const auto next = std::ranges::find_if(_tiers, [this](const Ref<SeasonPassTierSlot>& slot) {
        return slot->Tier()->IsSpecial() && !IsVisibleSlot(*slot) && Pass().Present() &&
               !Pass().IsTaken(slot->Tier()->No.Value, /*premium=*/true);
    });
    // Goes back to -1 when nothing is found, so that no index from an earlier search remains.
    _currentSpecialTierIndex = next == _tiers.end() ? -1 : static_cast<int>(next - _tiers.begin());
    _specialTierSwitch->SetState(next != _tiers.end());
    if (next == _tiers.end()) return;

    const Bridge::SeasonPassTier& tier = *(*next)->Tier();
    // Null when the tier has no premium rewards; the label then gets the points with an empty
    // text.
    const auto reward = HighlightOf(tier.PremiumRewards.Get());
    _specialTierReward->Setup(reward.get());
    _specialTierLabel->SetText(tier.Points.Value, GetRewardInfo(reward.get()));
}

bool SeasonPassPanel::IsVisibleSlot(const Component& slot) const {
    const SceneObject& view = _scroll->View();
    // A row counts as ahead only while its upper Y bound is at or below the lower bound of the
    // view. With a view from -300 to 300, a row whose upper bound is -320 is ahead, while one at
    // -280 or 900 is not.
    return BoundsIn(view, slot.Object()).Max.Y > view.LocalRect().Min.Y;
}

void SeasonPassPanel::OnSpecialTierClick() { _slots->ScrollTo(_currentSpecialTierIndex); }

void SeasonPassPanel::OnClickBuyPass() {
    // The buy screen opens only once the pass data is there and shows no active premium, so a
    // player who has the pass isn't offered it again.
    if (Pass().Present() && !Pass().IsPremiumActive(GameServices::GetCurrentTimestamp()))
        PanelsManager::Show(PanelType::SeasonPassBuyPanel);
}

}  // namespace Velmora
