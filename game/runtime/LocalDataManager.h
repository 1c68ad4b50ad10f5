#pragma once
#include "framework/net/storage/LocalDataGroup.h"
#include "framework/ui/ILocalization.h"
#include "game/runtime/EmojiSlotData.h"
#include "game/runtime/GameEvents.h"

namespace Tessane {
class EventsHub;
}

namespace Velmora {

namespace Bridge {
class Login;
class Player;
}  // namespace Bridge

// All that the client keeps on the device; a service. The settings of `_player` belong to whoever is logged in: when
// the server names another player they are put aside, and that player's own come back. A setting with an event raises
// it at each Set, also of an equal value. Times are Unix seconds. Main thread only.
class LocalDataManager final : public Owner {
    // First, because the settings are made from them.
    const LoggerWrapper _logger;
    EventsHub& _dataChangedNotifier;
    JsonFileLocalDataStorage& _storage;
    LocalDataGroup _player{_logger, "PLAYER", _storage};
    LocalDataGroup _shared{_logger, "SHARED", _storage};

public:
    using Ids = std::vector<std::int64_t>;
    using SkinIds = std::vector<std::uint64_t>;
    using MountNumbers = std::map<std::uint64_t, std::int64_t>;  // mount: copies
    using SkinChoices = std::map<std::uint64_t, std::uint64_t>;  // skin group: skin
    using MessageKeys = std::map<std::int64_t, std::uint64_t>;
    using Greetings = std::map<std::int64_t, bool>;
    using Promotions = std::vector<std::pair<std::int64_t, std::int64_t>>;  // product: end, in the order of arrival
    using Notifications = std::vector<Json::Map>;
    using NotificationTypes = std::map<std::string, bool>;

    // The storage and the hub must outlive it.
    LocalDataManager(const ILogger& logger, JsonFileLocalDataStorage& storage, EventsHub& dataChangedNotifier);
    ~LocalDataManager() override;

    // Back to the defaults, without any event.
    void ClearAll();
    void ClearPlayer();

    // False while the file cannot be read. Whoever plays may have a login there, and must not become a new player.
    bool IsReadable() const { return !_storage.HasMissedFile(); }
    void ReadMissedFile();  // tries again to read it; does nothing while IsReadable

    static std::string GetDefaultLanguage();  // the device's, or else English

    // ---- For this run only
    Ids ObservedBattles;  // the server was asked for their updates
    Ids ScrolledToLines;  // battles whose preview has scrolled to the player's line
    Ids SeenFlashOfferPopups;
    Ids SeenOfferInfoPopups;
    bool ShowWelcomeInGuildAnimation = false;
    bool ShowGuildRecommendationPanel = false;
    bool FirstGameLoadingPanel = true;

    // ---- The device, whoever plays on it
    LocalDataSetting<bool> AskedForNotifications = _shared.Create<bool>("asked_for_notifications", false);
    LocalDataSetting<std::string> SocialLoginUserId = _shared.Create<std::string>("social_login_user_id", {});
    LocalDataSetting<bool> PrivacyPolicyAccepted = _shared.Create<bool>("privacy_policy_accepted", false);
    LocalDataSetting<std::string> StreamingAssetsInstalledVersion =
        _shared.Create<std::string>("streaming_assets_installed_version", {});
    LocalDataSetting<bool> FirstGameStartEver = _shared.Create<bool>("first_game_start_ever", true);
    LocalDataSetting<std::int64_t> NextUpdateReminderTs = _shared.Create<std::int64_t>("next_update_reminder", 0);
    LocalDataSetting<std::string> PreferredLanguage = _shared.Create<std::string>(
        "preferred_language_v3", GetDefaultLanguage(), RaisesWithValue<LocalizationChangedEvent, std::string>());

    // ---- The account
    // A secret; empty while logged out.
    LocalDataSetting<std::string> Token = _player.Create<std::string>("token", {});
    // Whose settings these are.
    LocalDataSetting<std::int64_t> PlayerId = _player.Create<std::int64_t>("player_id", 0);
    LocalDataSetting<std::int64_t> DailyReloadTimestamp = _player.Create<std::int64_t>("daily_reload_timestamp", 0);
    LocalDataSetting<std::string> ServerType = _player.Create<std::string>(
        "server_type_v2", DefaultServerType(), RaisesWithValue<ServerChangedEventData, std::string>());
    // Asks for the server chooser.
    LocalDataSetting<bool> ChangeServer = _player.Create<bool>("change_server", false);
    LocalDataSetting<bool> ShowPlayAsAGuestButton = _player.Create<bool>("show_play_as_a_guest_button", true);

    // ---- The hero
    LocalDataSetting<SkinIds> SeenSkins = _player.Create<SkinIds>("seen_skins", {}, Raises<SeenSkinsEventData>());
    LocalDataSetting<MountNumbers> SeenMountsNumber =
        _player.Create<MountNumbers>("seen_mounts_number", {}, Raises<SeenSkinsEventData>());
    // Owned, as last known.
    LocalDataSetting<SkinIds> PlayerSkins = _player.Create<SkinIds>("player_skins", {});
    LocalDataSetting<SkinIds> SeenSkinGroups = _player.Create<SkinIds>("seen_skin_groups", {});
    LocalDataSetting<std::int64_t> NewSkinTs = _player.Create<std::int64_t>("new_skin_ts", 0);
    LocalDataSetting<std::int64_t> HeroPanelSeenTs =
        _player.Create<std::int64_t>("hero_panel_seen_ts", 0, Raises<HeroPanelSeenEventData>());
    LocalDataSetting<std::int64_t> HeroEditPanelSeenTs =
        _player.Create<std::int64_t>("hero_edit_panel_seen_ts", 0, Raises<HeroEditPanelSeenEventData>());
    LocalDataSetting<std::optional<SkinIds>> MaleLook = _player.Create<std::optional<SkinIds>>("player_look_male", {});
    LocalDataSetting<std::optional<SkinIds>> FemaleLook =
        _player.Create<std::optional<SkinIds>>("player_look_female", {});
    // The server has yet to hear of it.
    LocalDataSetting<std::optional<SkinIds>> EditedLook =
        _player.Create<std::optional<SkinIds>>("player_look_edited", {});
    LocalDataSetting<SkinChoices> LastSelectedSkinsWithinSkinGroups =
        _player.Create<SkinChoices>("last_selected_skins_within_skin_groups", {});

    // ---- Battles
    // The picker's index.
    LocalDataSetting<int> RollMultiplier = _player.Create<int>("roll_multiplier", 0);
    LocalDataSetting<bool> BattleUtilsEnabled =
        _player.Create<bool>("battle_utils_enabled", false, RaisesWithValue<BattleUtilsEnabledEventData, bool>());
    LocalDataSetting<EmojiSlots> SelectedEmojis = _player.Create<EmojiSlots>("emoji_set", GenerateEmptySet());
    // -1 for none.
    LocalDataSetting<int> ForcedDicesStyle =
        _player.Create<int>("dices_style", -1, RaisesWithValue<DicesStyleEnforcedEvent, int>());

    // ---- Guilds and friends
    LocalDataSetting<Ids> SeenGuildInvitation = _player.Create<Ids>("seen_guild_invitation", {});
    LocalDataSetting<Ids> SeenGuildRecommendation = _player.Create<Ids>("seen_guild_recommendation", {});
    LocalDataSetting<bool> SeenGuildMasterTips = _player.Create<bool>("seen_guild_master_tips", false);
    LocalDataSetting<bool> SeenGuildMasterChatTips = _player.Create<bool>("seen_guild_master_chat_tips", false);
    LocalDataSetting<bool> SeenGuildMasterPinMessageTips =
        _player.Create<bool>("seen_guild_master_pin_message_tips", false);
    LocalDataSetting<int> SeenFriendsCount =
        _player.Create<int>("seen_friends_count", 0, Raises<FriendsPanelSeenEventData>());
    LocalDataSetting<Ids> SeenGuildApplications = _player.Create<Ids>("seen_guild_applications", {});

    // ---- Chats, by channel
    LocalDataSetting<MessageKeys> ChatLastReadMessages =
        _player.Create<MessageKeys>("chat_last_read_messages", {}, Raises<ChatReadMessagesEventData>());
    LocalDataSetting<MessageKeys> ChatLastReadEventMessages =
        _player.Create<MessageKeys>("chat_last_read_event_messages", {}, Raises<ChatReadMessagesEventData>());
    LocalDataSetting<Ids> SeenGuildChatWelcome = _player.Create<Ids>("seen_guild_chat_welcome", {});
    LocalDataSetting<Ids> SeenEventChatWelcome = _player.Create<Ids>("seen_event_chat_welcome", {});
    LocalDataSetting<Ids> SeenTournamentChatWelcome = _player.Create<Ids>("seen_tournament_chat_welcome", {});
    LocalDataSetting<Greetings> SaidGuildChatHello = _player.Create<Greetings>("said_guild_chat_hello", {});
    LocalDataSetting<Greetings> SaidEventChatHello = _player.Create<Greetings>("said_event_chat_hello", {});
    LocalDataSetting<Greetings> SaidTournamentChatHello = _player.Create<Greetings>("said_tournament_chat_hello", {});
    LocalDataSetting<bool> SaidMyChatHello = _player.Create<bool>("said_my_chat_hello", true);

    // ---- The season
    LocalDataSetting<std::int64_t> SeasonPointsChangedTs =
        _player.Create<std::int64_t>("season_points_changed_ts", 0, Raises<SeasonPointsChangedEventData>());
    LocalDataSetting<std::int64_t> SeasonPassPanelSeenTs =
        _player.Create<std::int64_t>("season_pass_panel_seen_ts", 0, Raises<SeasonPassPanelSeenEventData>());
    LocalDataSetting<int> SeasonPassLastReachedMilestoneNo =
        _player.Create<int>("season_pass_last_reached_milestone_no", 0);
    LocalDataSetting<int> SavedSeasonNo = _player.Create<int>("saved_season_no", 0);
    LocalDataSetting<bool> SeenSeasonPlayerRankingRewards =
        _player.Create<bool>("seen_season_player_ranking_rewards", false, Raises<SeenPlayerRankingRewardsEventData>());
    LocalDataSetting<int> SeasonInfoShown = _player.Create<int>("season_info_shown", 0);
    LocalDataSetting<Ids> SeenSeasonEventPopups = _player.Create<Ids>("seen_season_events_popups", {});
    LocalDataSetting<Ids> SeenEventsSkirmishPopups = _player.Create<Ids>("seen_events_skirmish_popups", {});
    LocalDataSetting<std::int64_t> SeasonPassNoEnergyPopupCooldownTs =
        _player.Create<std::int64_t>("season_pass_no_energy_popup_cooldown_ts", 0);
    LocalDataSetting<int> SeasonPassNoEnergyForceChance = _player.Create<int>("season_pass_no_energy_force_chance", 0);

    // ---- Offers, chests and gifts
    LocalDataSetting<std::int64_t> GiftsLastSeenTs =
        _player.Create<std::int64_t>("gifts_last_seen_ts", 0, Raises<GiftsSeenEventData>());
    LocalDataSetting<Promotions> ShopPromotions =
        _player.Create<Promotions>("shop_promotions", {}, Raises<ShopPromotionsChangedEventData>());
    LocalDataSetting<Ids> SeenEnergyOffers = _player.Create<Ids>("seen_energy_offers", {});
    LocalDataSetting<Ids> SeenGemOffers = _player.Create<Ids>("seen_gem_offers", {});
    LocalDataSetting<Ids> SeenSpecialOffers = _player.Create<Ids>("seen_special_offers", {});
    LocalDataSetting<Ids> SeenChainOffers = _player.Create<Ids>("seen_chain_offers", {});
    LocalDataSetting<Ids> SeenFlashOffers = _player.Create<Ids>("seen_flash_offers", {});
    LocalDataSetting<Ids> SeenChests = _player.Create<Ids>("seen_chests", {});

    // ---- Notifications and reminders
    LocalDataSetting<std::optional<Notifications>> ScheduledNotifications =
        _player.Create<std::optional<Notifications>>("scheduled_notifications", {});
    LocalDataSetting<bool> UseLocalNotifications = _player.Create<bool>("use_local_notifications_v2", true);
    LocalDataSetting<std::optional<NotificationTypes>> EnabledNotificationTypes =
        _player.Create<std::optional<NotificationTypes>>("enabled_notification_types_v3", {});
    LocalDataSetting<std::int64_t> NextRateUsPopupTs = _player.Create<std::int64_t>("next_rate_us_popup", 0);
    LocalDataSetting<int> RateUsPopupShownCount = _player.Create<int>("rate_us_shown_count", 0);

private:
    static std::string DefaultServerType();

    template <class Data>
    std::function<void(const LocalDataSettingBase&)> Raises();
    template <class Data, class T>
    std::function<void(const LocalDataSetting<T>&)> RaisesWithValue();

    void SwitchPlayer(const Bridge::Login& login);
    void RememberPlayer(const Bridge::Player& player);
};

}  // namespace Velmora
