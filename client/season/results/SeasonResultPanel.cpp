/*
 * Shows the end of a season from up to two gifts, a reward and a trophy. Setup stores them and
 * looks up the screen's entry in SeasonResults, which decides whether the guild is shown and which
 * rank stands in for a missing one. The season, guild and rank are read from the gifts through
 * ValueOf. Claim takes the gifts out of the panel, collects them and closes it.
 */
#include "client/season/results/SeasonResultPanel.h"

#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/widgets/DrevikMembersRenderer.h"
#include "client/hero/portrait/MyHeroRenderer.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/rewards/ShowItems.h"
#include "client/shell/start/Localization.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/assets/AssetImage.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

static const Registered<SeasonResultPanel> registered{{"Claim", &SeasonResultPanel::Claim}};

// The reward goes first, but a member it lacks is still looked for in the trophy: no rank there
// and rank 3 on the trophy give 3.
template <class T>
std::optional<T> SeasonResultPanel::ValueOf(Primitive<T> Bridge::Gift::*member) const {
    for (const Bridge::Gift* gift : {_config.Rewards.get(), _config.Trophy.get()})
        if (gift && (gift->*member).Present()) return (gift->*member).Value;
    return std::nullopt;
}

void SeasonResultPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    // Must come before the Show methods and ValueOf, which read the gifts from here.
    _config = config.As<Config>();
    const SeasonResult& result = SeasonResultOn(_screen);
    ShowSeason(result.IsGuild);
    if (result.IsGuild) ShowGuild();

    const std::optional<int> rank = ValueOf(&Bridge::Gift::Rank);
    _rank->SetText(rank ? rank : result.RankWhenMissing);
    _significantRankSwitch->SetState(rank && *rank <= _significantRanksAmount ? *rank : 0);

    const ItemConfigs items = _config.Rewards ? _config.Rewards->GetRewardItems() : ItemConfigs();
    ShowItems(*_rewardSlots, items);
}

void SeasonResultPanel::OnEnable() { _myHero->SetupEmotion(_emotion); }

void SeasonResultPanel::ShowSeason(bool isGuild) {
    const int number = ValueOf(&Bridge::Gift::SeasonNumber).value_or(0);
    const auto season = GameServices::Data()->StaticSeasons.Find(number);
    _seasonNumber->SetText(number);
    _seasonName->SetText(Localization::ServerText(season ? season->Name.Value : ""));

    if (!_trophyImage) return;
    _trophyImage->Object().SetActive(_config.Trophy != nullptr);
    // A season that isn't in the static data asks for asset 0.
    if (_config.Trophy)
        _trophyImage->LoadAssetAsync(
            !season ? 0 : (isGuild ? season->GuildTrophyAssetId : season->PlayerTrophyAssetId).Value);
}

void SeasonResultPanel::ShowGuild() {
    const auto guild = KnownGuild(ValueOf(&Bridge::Gift::GuildId).value_or(0));
    _guildName->SetText(guild ? guild->Name.Value : "");
    _leaders->Setup(guild);
    if (!_guildBanner) return;
    _guildBanner->Object().SetActive(BannerOf(guild).has_value());
    _guildBanner->Setup(BannerOf(guild), /*animate=*/true);
}

void SeasonResultPanel::Claim() {
    // Empties the panel's config, so a second claim finds no gift to collect.
    const Config claimed = std::exchange(_config, {});
    if (const auto game = GameServices::Game())
        for (const auto& gift : {claimed.Trophy, claimed.Rewards})
            if (gift) game->GuildActions.CollectGift(gift->Id, {});
    // The closure holds its own copy of the callback, as the local config ends with this method.
    ForceClose([onClose = claimed.OnClose] { onClose(); });
}

}  // namespace Velmora
