#include "game/model/server/StaticGameSettings.h"

#include "framework/net/mirror/Document.h"

#include <stdexcept>

namespace Velmora::Bridge {

void StaticGameSettings::List(Members& members) {
    members("share_link", ShareLink)("share_title", ShareTitle)("friends_tab_enabled", FriendsTabEnabled);
    members("cosmetics_logging", CosmeticsLogging)("season_ranking_rewards_places", SeasonRankingRewardsPlaces);
    members("battle_end_seconds_margin", BattleEndSecondsMargin)("rate_us_popup_enabled", RateUsPopupEnabled);
    members("rate_us_required_level", RateUsRequiredLevel)("rate_us_cancel_minutes", RateUsCancelMinutes);
    members("rate_us_max_repeats", RateUsMaxRepeats)("show_offer_popup_during_skirmish", ShowOfferPopupDuringSkirmish);
    members("logout_button_enabled", LogoutButtonEnabled)("show_guest_login_button", GuestButtonState);
    members("chat_preview_opened_tab", ChatPreviewOpenedTab)("show_event_reminder_popup", ShowEventReminderPopup);
    members("new_social_media_home_icons", NewSocialMediaHomeIcons);
    members("boss_event_home_icon_enabled", BossEventHomeIconEnabled);
    members("offer_info_popup_enabled", OfferInfoPopupEnabled);
    members("season_pass_no_energy_panel_v2", ShowSeasonPassNoEnergyPanel);
    members("show_energy_shop_banner", ShowEnergyShopBanner);
    members("season_pass_no_energy_chances", SeasonPassNoEnergyChancesData);
    members("season_pass_no_energy_few_gems", SeasonPassNoEnergyFewGemsChance);
    members("season_pass_no_energy_cd_hours", SeasonPassNoEnergyCooldownHours);
    members("offer_popup_after_season_pass", ShowOfferPopupAfterSeasonPass);
    members("swap_gems_and_energy_in_shop", SwapGemsAndEnergyInShop);
    members("reverse_shop_offers_order", ReverseShopOffersOrder)("use_old_season_panel_v3", UseOldSeasonPanel);
    members("season_rank_by_towers", SeasonRankByTowers)("division_limits_enabled", DivisionLimitsEnabled);
    members("show_new_trophies", ShowNewTrophies)("division_icons_enabled", DivisionIconsEnabled);
    members("guild_recommendation_panel_ver", GuildRecommendationPanelVersion)("messages_on_home", MessagesOnHome);
    members("dices_style", DicesStyle)("invitation_message_enabled", InvitationMessageEnabled);
    members("application_message_enabled", ApplicationMessageEnabled)("invitation_gm_only", InvitationGmOnly);
    members("battles_sorting_enabled", BattlesSortingEnabled)("keep_screens_android_100", KeepScreensAndroid100Data);
    members("keep_screens_android_75", KeepScreensAndroid75Data)("keep_screens_android_50", KeepScreensAndroid50Data);
    members("keep_screens_ios_100", KeepScreensIos100Data)("keep_screens_ios_75", KeepScreensIos75Data);
    members("keep_screens_ios_50", KeepScreensIos50Data);
}

std::optional<std::vector<int>> StaticGameSettings::SeasonPassNoEnergyChances() const {
    try {
        const Document document(SeasonPassNoEnergyChancesData.Value);
        const JsonView list = document.Root();
        std::vector<int> chances;
        list.ForEachElement([&](const JsonView& element) {
            if (const auto chance = Converter::FromText<int>(element.As<std::string>())) chances.push_back(*chance);
        });
        // With one left out, the later ones would stand for the wrong tiers.
        if (!list.IsList() || chances.size() != list.Size()) return std::nullopt;
        return chances;
    } catch (const std::invalid_argument&) {
        return std::nullopt;
    }
}

StaticGameSettings::ScreenNames StaticGameSettings::GetKeepScreens(const Primitive<std::string>& data) {
    if (!data.Present()) return std::nullopt;
    std::vector<std::string> names;
    for (const char letter : data.Value) {
        if (names.empty()) names.emplace_back();
        if (letter == ';')
            names.emplace_back();
        else
            names.back() += letter;
    }
    return names;
}

}  // namespace Velmora::Bridge
