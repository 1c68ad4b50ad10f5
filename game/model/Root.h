/*
 * Holds the server's data as one object with a member for each part of the document. List ties
 * each member to its key, and OnUpdate adds the one link between members that they cannot see by
 * themselves. The members stand in the same order as in List, but only List decides the order of
 * announcement; the order here decides construction and destruction.
 */
#pragma once
#include "framework/net/connection/Root.h"
#include "game/model/battle/BattleLog.h"
#include "game/model/battle/BattleMove.h"
#include "game/model/battle/BossEvents.h"
#include "game/model/battle/TournamentBattles.h"
#include "game/model/catalogue/StaticChests.h"
#include "game/model/catalogue/StaticSeasonPass.h"
#include "game/model/catalogue/StaticShops.h"
#include "game/model/catalogue/StaticSkinGroups.h"
#include "game/model/catalogue/StaticSkins.h"
#include "game/model/chat/Chat.h"
#include "game/model/gifts/GiftSelect.h"
#include "game/model/gifts/Gifts.h"
#include "game/model/gifts/PlayerMessages.h"
#include "game/model/guild/GuildApplications.h"
#include "game/model/guild/GuildInvitations.h"
#include "game/model/guild/GuildSearchResult.h"
#include "game/model/guild/Guilds.h"
#include "game/model/guild/GuildsHistory.h"
#include "game/model/guild/GuildsLeft.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayersHistory.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/player/SkinsInventory.h"
#include "game/model/rewards/ChestResult.h"
#include "game/model/rewards/DailyLoginRewards.h"
#include "game/model/rewards/FacebookFriendsRewards.h"
#include "game/model/rewards/LevelUpRewards.h"
#include "game/model/rewards/Offers.h"
#include "game/model/season/Divisions.h"
#include "game/model/season/LeaguePreview.h"
#include "game/model/season/LeagueRanking.h"
#include "game/model/season/Season.h"
#include "game/model/season/SeasonRanking.h"
#include "game/model/season/StaticBossEvents.h"
#include "game/model/season/Tournaments.h"
#include "game/model/server/Answers.h"
#include "game/model/server/GraphicFiles.h"
#include "game/model/server/Purchases.h"
#include "game/model/server/ServerState.h"
#include "game/model/server/Setup.h"
#include "game/model/server/StaticClientStrings.h"
#include "game/model/server/StaticGameSettings.h"

namespace Velmora::Bridge {

// All that the server has told. What it has not sent reads as 0, false or empty. Each member is a class of its own,
// since the events hub announces a change under the member's type: Listen<Bridge::Player>(...). See docs/model.md.
class Root : public Model::Root {
public:
    // The types are written with Bridge:: because each member has the name of its type. Inside the
    // class the plain name means the member, and an unqualified type would change its meaning
    // halfway through the class.
    Bridge::Chat Chat;
    Bridge::Login Login;
    // Filled from "player_skins", while StaticSkins below has a key of its own, "static_skins".
    Bridge::SkinsInventory SkinsInventory;
    Bridge::Offers Offers;
    Bridge::Player Player;
    Bridge::BattleLog BattleLog;
    Bridge::Setup Setup;
    Bridge::Console Console;
    // Its WasLevelUp is set by the root's OnUpdate when LevelUpRewards came in the same update.
    Bridge::BattleMove BattleMove;
    Bridge::Guilds Guilds;
    Bridge::PlayersInfo PlayersInfo;
    Bridge::Gifts Gifts;
    Bridge::StaticSkins StaticSkins;
    Bridge::GiftSelect GiftSelect;
    Bridge::CheckName CheckName;
    Bridge::LeaguePreview LeaguePreview;
    // Filled from "guild_search_ids".
    Bridge::GuildSearchResult GuildSearchResult;
    Bridge::PlayersHistory PlayersHistory;
    Bridge::AssetsTimestamp AssetsTimestamp;
    Bridge::GraphicFiles GraphicFiles;
    Bridge::StaticChests StaticChests;
    Bridge::ChestResult ChestResult;
    Bridge::StaticSeasonPass StaticSeasonPass;
    Bridge::LeagueRanking LeagueRanking;
    Bridge::LeagueStats LeagueStats;
    Bridge::SeasonRankingPosition SeasonRankingPosition;
    // The counterpart of BattleMove: the root's OnUpdate sets its WasBattleMove when both came
    // together.
    Bridge::LevelUpRewards LevelUpRewards;
    Bridge::PaymentStatus PaymentStatus;
    Bridge::ShopRewards ShopRewards;
    Bridge::StaticShops StaticShops;
    Bridge::GuildsHistory GuildsHistory;
    // Filled from "player2facebook".
    Bridge::FacebookFriends FacebookFriends;
    Bridge::SetPlatformId SetPlatformId;
    Bridge::ShopPromotions ShopPromotions;
    Bridge::StaticGameSettings StaticGameSettings;
    Bridge::VersionLatest VersionLatest;
    Bridge::MaintenanceUpcoming MaintenanceUpcoming;
    // Separate from StaticSeasons: this one is read from "season", the other from
    // "static_seasons".
    Bridge::Season Season;
    Bridge::PlayersSeasonRanking PlayersSeasonRanking;
    Bridge::FriendCodeStatus FriendCodeStatus;
    Bridge::GuildInvitationList GuildInvitationList;
    Bridge::NewGuildInvitation NewGuildInvitation;
    Bridge::GuildInvitationStatus GuildInvitationStatus;
    Bridge::GuildsLeft GuildsLeft;
    Bridge::FacebookFriendsRewards FacebookFriendsRewards;
    // Filled from "onids".
    Bridge::OnlinePlayers OnlinePlayers;
    Bridge::TutorialSave TutorialSave;
    Bridge::PlayerRankingRewards PlayerRankingRewards;
    Bridge::DailyLoginRewards DailyLoginRewards;
    Bridge::AppsflyerIds AppsflyerIds;
    Bridge::DeepLinkStatus DeepLinkStatus;
    Bridge::DeepLinkEnergy DeepLinkEnergy;
    Bridge::StaticClientStrings StaticClientStrings;
    Bridge::StaticLeagueRewards StaticLeagueRewards;
    Bridge::StaticSeasons StaticSeasons;
    Bridge::ForceInit ForceInit;
    Bridge::StaticDataTimestamp StaticDataTimestamp;
    // Filled from "showjoinpopup", a key that shares no word with the member's name.
    Bridge::GuildRecommendationStatus GuildRecommendationStatus;
    // Filled from "static_bosseventrewards", so a search for the member's name in a server
    // document finds nothing.
    Bridge::GoldRushRewards GoldRushRewards;
    // The key is spelled "static_chestrusherwards", and it has to match letter for letter.
    Bridge::ChestRushRewards ChestRushRewards;
    Bridge::BossEventStreaks BossEventStreaks;
    // Easily confused with the next member: this key is "static_bossevents", the other
    // "boss_events".
    Bridge::StaticBossEvents StaticBossEvents;
    Bridge::BossEvents BossEvents;
    Bridge::TranslatedChat TranslatedChat;
    // Filled from "application_id", whereas the list after it comes from "guild_applications".
    Bridge::GuildApplicationStatus GuildApplicationStatus;
    Bridge::GuildApplicationList GuildApplicationList;
    Bridge::StaticSkinGroups StaticSkinGroups;
    Bridge::StaticTrophies StaticTrophies;
    Bridge::DivisionLevels DivisionLevels;
    Bridge::PlayerMessages PlayerMessages;
    Bridge::UnreadMessagesCount UnreadMessagesCount;
    Bridge::ChatPinnedMessage ChatPinnedMessage;
    // Filled from "profile".
    Bridge::LatestViewedPlayerProfile LatestViewedPlayerProfile;
    Bridge::StaticTournaments StaticTournaments;
    Bridge::Tournaments Tournaments;
    // Filled from "tournament_list"; the key "tournaments" belongs to the member above.
    Bridge::TournamentBattles TournamentBattles;
    Bridge::StaticTournamentRewards StaticTournamentRewards;

protected:
    // A new member needs both a declaration above and an entry in List. Without the entry it is
    // tied to no key and keeps its initial value.
    void List(Members& members) override;
    void OnUpdate(Change) override;  // ties a roll to the level-up that came with it
};

}  // namespace Velmora::Bridge
