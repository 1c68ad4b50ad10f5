#include "client/shop/chests/ChestOpeningPanel.h"

#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemSlot.h"
#include "client/shop/chests/NewLegendaryItemPopup.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

namespace Velmora {

// On Widgets/Chests/Place: passes the moments of its clips on to the screen, which a shared template cannot name.
class ChestRewardPlace : public Component {
public:
    void ShowNextReward() { Object().GetAbove<ChestOpeningPanel>()->ShowNextReward(); }
    void OnRewardAnimationEnd() { Object().GetAbove<ChestOpeningPanel>()->OnRewardAnimationEnd(); }
};

namespace {

constexpr int TopQuality = 4;
constexpr double LongestOpeningSeconds = 5;  // a downloaded model may never come to its end

const Registered<ChestOpeningPanel> registered;
const Registered<ChestRewardPlace> registeredPlace{{"ShowNextReward", &ChestRewardPlace::ShowNextReward},
                                                   {"OnRewardAnimationEnd", &ChestRewardPlace::OnRewardAnimationEnd}};

}  // namespace

void ChestOpeningPanel::Setup(const PanelConfig& config, int /*tabIndex*/) {
    _newLegendaryItemPopup->Object().SetActive(false);
    _tapToContinue->SetState(false);
    _isChestOpen = false;
    SetupRewards({}, 0);
    _chestLoader->LoadBundleAsync(config.As<Config>().Chest, Late(&ChestOpeningPanel::OnChestLoaded));
    OnChestResult();
}

void ChestOpeningPanel::OnEnable() { Listen<Bridge::ChestResult>(&ChestOpeningPanel::OnChestResult); }

// The server cannot know whether a lost answer was seen, and may repeat it.
void ChestOpeningPanel::OnChestResult() {
    Bridge::ChestResult& result = GameServices::Data()->ChestResult;
    if (!result.Claimed && _rewards.empty()) SetupRewards(result.Claim(), result.GetEnergyFromDuplicates());
}

void ChestOpeningPanel::Close() {
    if (!_opening.IsRunning()) GamePanel::Close();
}

void ChestOpeningPanel::RequestRefreshedData() {
    if (_rewards.empty()) ForceClose();  // the server has never heard of the opening
}

void ChestOpeningPanel::SetupRewards(ItemConfigs rewards, std::uint64_t energyFromDuplicates) {
    _rewards = std::move(rewards);
    for (std::size_t place = 0; place < _items.size(); ++place) {
        const ItemConfig* reward = place < _rewards.size() ? _rewards[place].get() : nullptr;
        _items[place]->Setup(reward);
        _items[place]->Object().SetActive(reward != nullptr);
    }
    _energyFromDuplicates->SetText(energyFromDuplicates);
    _duplicatesSwitch->SetState(!_rewards.empty() && energyFromDuplicates != 0);
    RunUntilDisabled(_reveal, Reveal());
}

void ChestOpeningPanel::OnChestLoaded(AnimatedChest& model) {
    model.OpeningChestAction = Late(&ChestOpeningPanel::OnChestOpen);
    model.ShowRewardsAction = Late([this] { _isChestOpen = true; });
    _chestFallingSound->Play();
    // A sharper copy may take the place of the model that was opening.
    if (!_isChestOpen && IsEnabled()) RunUntilDisabled(_reveal, Reveal());
}

void ChestOpeningPanel::OnChestOpen() { (IsMultiple() ? _openChestX10Sound : _openChestSound)->Play(); }

Routine ChestOpeningPanel::Reveal() {
    _isChestOpen = false;
    const Bridge::ChestResult& result = GameServices::Data()->ChestResult;
    co_await Until(
        [this, &result] { return _rewards.empty() ? result.IsRefused : _chestLoader->ItemInstance() != nullptr; });
    if (_rewards.empty()) co_return ForceClose();
    RunUntilDisabled(_opening, After(LongestOpeningSeconds, [] {}));
    _chestLoader->ItemInstance()->Open(IsMultiple());
    co_await Until([this] { return _isChestOpen; });
    co_await ShowRewards();
    co_await PresentNewItems();
    _tapToContinue->SetState(true);
}

Routine ChestOpeningPanel::ShowRewards() {
    _animationsToFinish = 0;
    for (std::size_t place = 0; place < std::min(_items.size(), _rewards.size()); ++place) {
        const auto extension = _items[place]->GetExtension<ItemAnimatorExtension>();
        if (!extension) continue;
        ++_animationsToFinish;
        _mayShowNext = false;
        AnimatedChest::StartOpenClip(*extension->Animator, IsMultiple());
        co_await Until([this] { return _mayShowNext; });
    }
    co_await Until([this] { return _animationsToFinish <= 0; });
}

Routine ChestOpeningPanel::PresentNewItems() {
    const std::vector<std::uint64_t> items = GetNewLegendaryItems();
    _newLegendaryItemPopup->Object().SetActive(!items.empty());
    _newLegendaryItemPopup->Setup(items, Late([this] { _newLegendaryItemPopup->Object().SetActive(false); }));
    co_await Until([this] { return !_newLegendaryItemPopup->Object().IsActive(); });
}

std::vector<std::uint64_t> ChestOpeningPanel::GetNewLegendaryItems() const {
    std::vector<std::uint64_t> ids;
    for (const auto& reward : _rewards) {
        const auto* item = reward->As<SkinItemConfig>();
        if (!item || item->Duplicate || !GameServices::Game()->PlayerInventory().IsItNewSkin(item->Id())) continue;
        const auto skin = GameServices::Data()->StaticSkins.Get(item->Id());
        if (skin && skin->Quality.Value >= TopQuality) ids.push_back(item->Id());
    }
    return ids;
}

}  // namespace Velmora
