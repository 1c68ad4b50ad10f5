/*
 * Binds the server's keys to the root's members and links two of them after an update. List pairs
 * each key with a member. Once an update has reached the members, OnUpdate checks whether a battle
 * move and level-up rewards arrived together, and marks both if they did.
 */
#include "game/model/Root.h"

namespace Velmora::Bridge {

// Changes are announced in this order.
void Root::List(Members& members) {
    // The text is the key in the server's document, and it often differs from the member's name:
    // "move" fills BattleMove and "pinfo" fills PlayersInfo. Renaming a member is free, but
    // changing a key cuts the member off from its data.
    members("chat", Chat)("login", Login)("player_skins", SkinsInventory)("offers", Offers)("player", Player);
    members("battle_log", BattleLog)("setup", Setup)("console", Console)("move", BattleMove)("guilds", Guilds);
    members("pinfo", PlayersInfo)("gifts", Gifts)("static_skins", StaticSkins)("giftselect", GiftSelect);
    members("checkname", CheckName)("league_preview", LeaguePreview)("guild_search_ids", GuildSearchResult);
    members("player_history", PlayersHistory)("assets_ts", AssetsTimestamp)("files_list", GraphicFiles);
    members("static_chests", StaticChests)("chest_result", ChestResult)("static_seasonpasses", StaticSeasonPass);
    members("league_ranking", LeagueRanking)("league_stats", LeagueStats)("season_rank_pos", SeasonRankingPosition);
    members("levelup_rewards", LevelUpRewards)("payment_status", PaymentStatus)("shop_rewards", ShopRewards);
    members("static_shops", StaticShops)("guild_history", GuildsHistory)("player2facebook", FacebookFriends);
    members("set_platform_id", SetPlatformId)("shop_promo", ShopPromotions)("static_gamesettings", StaticGameSettings);
    // The key "maintenance_upcomming" has a double m where the member has a single one. It is
    // matched as text, so the two spellings are independent.
    members("version_latest", VersionLatest)("maintenance_upcomming", MaintenanceUpcoming)("season", Season);
    members("players_season_ranking", PlayersSeasonRanking)("friend_code_status", FriendCodeStatus);
    members("invitation_list", GuildInvitationList)("new_invitation", NewGuildInvitation);
    members("invitation_status", GuildInvitationStatus)("guilds_left", GuildsLeft);
    members("static_facebookfriendsreward", FacebookFriendsRewards)("onids", OnlinePlayers)("tutorial", TutorialSave);
    members("static_playerrankingrewards", PlayerRankingRewards)("static_dailyloginrewards", DailyLoginRewards);
    members("appsflyer_ids", AppsflyerIds)("deeplink_status", DeepLinkStatus)("deep_energy", DeepLinkEnergy);
    members("static_clientstrings", StaticClientStrings)("static_leaguerewards", StaticLeagueRewards);
    members("static_seasons", StaticSeasons)("forceinit", ForceInit)("staticdata_ts", StaticDataTimestamp);
    members("showjoinpopup", GuildRecommendationStatus)("static_bosseventrewards", GoldRushRewards);
    members("static_chestrusherwards", ChestRushRewards)("boss_event_streak", BossEventStreaks);
    members("static_bossevents", StaticBossEvents)("boss_events", BossEvents)("translated_chat", TranslatedChat);
    members("application_id", GuildApplicationStatus)("guild_applications", GuildApplicationList);
    members("static_skingroups", StaticSkinGroups)("static_trophies", StaticTrophies);
    members("static_divisionlevel", DivisionLevels)("player_messages", PlayerMessages);
    members("unread_messages", UnreadMessagesCount)("chat_pinned", ChatPinnedMessage);
    members("profile", LatestViewedPlayerProfile)("static_tournaments", StaticTournaments)("tournaments", Tournaments);
    members("tournament_list", TournamentBattles)("static_tournamentrewards", StaticTournamentRewards);
    // The base class adds its own entries last, which puts them behind all of the above in the
    // order of announcement.
    Model::Root::List(members);
}

// This relies on the members' own update hooks having run first. If the root's came before them,
// their resets would wipe out the flags set here.
void Root::OnUpdate(Change) {
    // One of the two alone is not enough: if either did not come with this update of the root,
    // both flags keep the value that their owners gave them.
    if (!BattleMove.CameWith(*this) || !LevelUpRewards.CameWith(*this)) return;
    // Each of the two has just reset its own flag.
    BattleMove.WasLevelUp = true;
    // The flags are set as a pair, so a listener to either member can learn of the other without
    // looking it up.
    LevelUpRewards.WasBattleMove = true;
}

}  // namespace Velmora::Bridge
