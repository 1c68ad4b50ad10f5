#pragma once
#include "framework/net/mirror/Entity.h"

#include <optional>

namespace Velmora::Bridge {

// The server's feature switches. A flag or number that an update leaves out is switched off, so to learn whether the
// settings have arrived, ask the entity for Present(), not the flag.
class StaticGameSettings : public Entity {
public:
    // The entry n is the chance for a player who has reached n premium tiers with energy. None if the text is
    // unreadable.
    std::optional<std::vector<int>> SeasonPassNoEnergyChances() const;

    // The screens that stay in memory, for each platform and memory class. Without a list all of them do.
    using ScreenNames = std::optional<std::vector<std::string>>;
    ScreenNames KeepScreensAndroid100() const { return GetKeepScreens(KeepScreensAndroid100Data); }
    ScreenNames KeepScreensAndroid75() const { return GetKeepScreens(KeepScreensAndroid75Data); }
    ScreenNames KeepScreensAndroid50() const { return GetKeepScreens(KeepScreensAndroid50Data); }
    ScreenNames KeepScreensIos100() const { return GetKeepScreens(KeepScreensIos100Data); }
    ScreenNames KeepScreensIos75() const { return GetKeepScreens(KeepScreensIos75Data); }
    ScreenNames KeepScreensIos50() const { return GetKeepScreens(KeepScreensIos50Data); }
    static ScreenNames GetKeepScreens(const Primitive<std::string>& data);  // cut at each ";", nothing trimmed

    // ---- Account and friends
    Primitive<std::string> ShareLink, ShareTitle;
    Plain<bool> FriendsTabEnabled, LogoutButtonEnabled;
    Primitive<int> GuestButtonState;  // 0 or less refuses playing as a guest; absent allows it

    // ---- Home screen
    Plain<bool> NewSocialMediaHomeIcons, BossEventHomeIconEnabled, MessagesOnHome, BattlesSortingEnabled;
    Plain<bool> ShowEventReminderPopup;
    Plain<bool> ChatPreviewOpenedTab;  // the preview follows the tab that the player opened

    // ---- Asking for a rating
    Plain<bool> RateUsPopupEnabled;
    Plain<int> RateUsRequiredLevel, RateUsMaxRepeats;
    Plain<int> RateUsCancelMinutes;  // until it may open again

    // ---- Battle
    Plain<int> BattleEndSecondsMargin;  // a line's countdown hides this long before the line's end; 0 or less: never
    Plain<int> DicesStyle;
    Plain<bool> CosmeticsLogging;  // the heroes' diagnostic lines become warnings

    // ---- Shop and offers
    Plain<bool> ShowOfferPopupDuringSkirmish, OfferInfoPopupEnabled, ShowOfferPopupAfterSeasonPass;
    Plain<bool> ShowEnergyShopBanner, SwapGemsAndEnergyInShop, ReverseShopOffersOrder;

    // ---- The season pass, offered when the energy runs out
    Plain<bool> ShowSeasonPassNoEnergyPanel;
    Primitive<std::string> SeasonPassNoEnergyChancesData;
    Plain<int> SeasonPassNoEnergyFewGemsChance;  // holds instead when the player cannot pay a promoted offer
    Plain<int> SeasonPassNoEnergyCooldownHours;

    // ---- Season
    Plain<int> SeasonRankingRewardsPlaces;
    Plain<bool> UseOldSeasonPanel;
    Plain<bool> SeasonRankByTowers;  // the ranking hides the battles won

    // ---- Guilds
    Plain<bool> DivisionLimitsEnabled, DivisionIconsEnabled, ShowNewTrophies;
    Plain<int> GuildRecommendationPanelVersion;  // 1: the second version; anything else: the first
    Plain<bool> InvitationMessageEnabled, ApplicationMessageEnabled;
    Plain<bool> InvitationGmOnly;  // in a closed guild only the master and deputies invite

    // ---- Memory
    Primitive<std::string> KeepScreensAndroid100Data, KeepScreensAndroid75Data, KeepScreensAndroid50Data;
    Primitive<std::string> KeepScreensIos100Data, KeepScreensIos75Data, KeepScreensIos50Data;

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
