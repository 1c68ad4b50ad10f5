/*
 * Merges the rewards of several gifts into one display, and collects the gifts one by one when the
 * player claims. Setup keeps just the gift ids and the callback, and Claim works from those alone.
 */
#include "client/season/pass/SeasonPassRewardsPopup.h"

#include "client/season/SumRewards.h"
#include "client/shell/GameServices.h"
#include "client/shell/rewards/ShowItems.h"
#include "engine/content/Registered.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/gifts/Gifts.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

const Registered<SeasonPassRewardsPopup> registered{{"Claim", &SeasonPassRewardsPopup::Claim}};

void ShowTag(TextSetter& text, std::string_view tag) {
    text.Setup(tag, tag);
    text.SetText();
}

}  // namespace

void SeasonPassRewardsPopup::Setup(const PanelConfig& config, int /*tabIndex*/) {
    const Config own = config.As<Config>();
    ShowTag(*_label, own.LabelTag);
    ShowTag(*_description, own.DescriptionTag);
    _onClose = own.OnClose;

    // Without this, a popup that is set up a second time would collect the earlier gifts again.
    _giftIds.clear();
    ItemConfigs items;
    for (const auto& gift : own.Gifts) {
        _giftIds.push_back(gift->Id);
        for (auto& item : gift->GetRewardItems()) items.push_back(std::move(item));
    }
    const ItemConfigs sums =
        SumRewards(items, {RewardKind::Skins, RewardKind::Gems, RewardKind::Energy, RewardKind::Xp});
    ShowItems(*_rewards, sums);
}

void SeasonPassRewardsPopup::Claim() {
    for (const std::int64_t id : _giftIds) GameServices::Game()->GuildActions.CollectGift(id);
    // The callback is captured by value, so it can still be called if the popup's own copy is
    // replaced or gone by then.
    ForceClose([onClose = _onClose] { onClose(); });
}

}  // namespace Velmora
