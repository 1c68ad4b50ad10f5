#pragma once
#include "framework/ui/panels/PanelType.h"

#include <algorithm>

// Every screen of the game; each is made from the template Panels/<name>. The server knows the numbers (click reports)
// and the names (keep lists): change neither.
enum class Tessane::PanelType : std::int32_t {
    None = 0,
    Loading = 1,
    ChangePlayerName = 2,
    Battle = 3,
    LevelUp = 4,
    BattlePreview = 5,
    GiftSend = 6,
    GuildChat = 7,
    Gifts = 8,
    Main = 9,
    GuildSearch = 10,
    GuildCreate = 11,
    GuildJoin = 12,
    Confirm = 13,
    CritAttack = 14,
    HeroEdit = 15,
    BattleRewards = 16,
    SeasonBattles = 17,
    Guild = 18,
    Hero = 19,
    GuildAssign = 20,
    GuildPreview = 21,
    Shop = 22,
    HeroHistory = 23,
    HeroPreview = 24,
    GuildBannerEdit = 25,
    ChestPreviewPanel = 26,
    ChestRewardsPreview = 27,
    ChestOpeningPanel = 28,
    SeasonPanel = 29,
    SeasonPassPanel = 30,
    SeasonPassBuyPanel = 31,
    FriendCode = 32,
    ChooseGuildPanel = 33,
    TrainingPanel = 34,
    FriendsPanel = 35,
    SocialLogin = 36,
    FacebookConnectPanel = 37,
    Settings = 38,
    AccountManagement = 39,
    EnergyBattleOffer = 40,
    ChainOfferPanel = 41,
    PrivacyPolicy = 42,
    GameUpdateRequired = 43,
    ServerMaintenance = 44,
    EditPlayer = 45,
    ChatSearchGuildMember = 46,
    BattleSummary = 47,
    GuildEdit = 48,
    GuildBannerCreate = 49,
    GuildKicked = 50,
    UpdateAvailable = 51,
    GuildMasterTips = 52,
    ChooseGuildPanelV2 = 53,
    DailyRewards = 54,
    GuildRankingPositionChangedPanel = 55,
    RewardsPopup = 56,
    GuildMasterChatTips = 57,
    GuildMasterPinMessageTips = 58,
    SeasonIndividualReward = 59,
    SeasonGuildReward = 60,
    SeasonIndividualTrophy = 61,
    SeasonGuildTrophy = 62,
    SeasonStartInfo = 63,
    LanguagePanel = 64,
    SeasonRewardsPopup = 65,
    TrainingPreview = 66,
    RateUsPopup = 67,
    SeasonPassBuyEnergyPanel = 68,
    FlashOfferPopup = 69,
    GuildRecommendation = 70,
    QmarkPanel = 71,
    BossEvent = 72,
    BossEventRanking = 73,
    BossEventCritAttack = 74,
    BossEventReward = 75,
    UseAttackPointsPanel = 76,
    EventInfo = 77,
    GuildApplications = 78,
    EventInfoSkirmishReminder = 79,
    OfferInfoPopup = 80,
    SeasonPanelOld = 81,
    ConfirmLowerDivisionTransfer = 82,
    PlayerMessagePopup = 83,
    GuildRecommendationV2 = 84,
    ConfirmMountChangePanel = 85,
    PlayerInvitationMessagePanel = 86,
    GuildApplicationMessagePanel = 87,
    ChooseMountPopup = 88,
    SeasonIndividualTrophyAndRewards = 89,
    SeasonGuildTrophyAndRewards = 90,
    TournamentBattle = 91,
    TournamentBattlePreview = 92,
    TournamentBattlesCalendar = 93,
    TournamentPromotion = 94,
    TournamentDefeat = 95,
    TournamentFinishedRewards = 96,
    TournamentRewards = 97,
    TournamentBattleSummary = 98,
};

namespace Velmora {

inline const PanelTypeNames panelTypeNames{
    "None Loading ChangePlayerName Battle LevelUp BattlePreview GiftSend GuildChat Gifts Main GuildSearch "
    "GuildCreate GuildJoin Confirm CritAttack HeroEdit BattleRewards SeasonBattles Guild Hero GuildAssign "
    "GuildPreview Shop HeroHistory HeroPreview GuildBannerEdit ChestPreviewPanel ChestRewardsPreview "
    "ChestOpeningPanel SeasonPanel SeasonPassPanel SeasonPassBuyPanel FriendCode ChooseGuildPanel "
    "TrainingPanel FriendsPanel SocialLogin FacebookConnectPanel Settings AccountManagement EnergyBattleOffer "
    "ChainOfferPanel PrivacyPolicy GameUpdateRequired ServerMaintenance EditPlayer ChatSearchGuildMember "
    "BattleSummary GuildEdit GuildBannerCreate GuildKicked UpdateAvailable GuildMasterTips ChooseGuildPanelV2 "
    "DailyRewards GuildRankingPositionChangedPanel RewardsPopup GuildMasterChatTips GuildMasterPinMessageTips "
    "SeasonIndividualReward SeasonGuildReward SeasonIndividualTrophy SeasonGuildTrophy SeasonStartInfo "
    "LanguagePanel SeasonRewardsPopup TrainingPreview RateUsPopup SeasonPassBuyEnergyPanel FlashOfferPopup "
    "GuildRecommendation QmarkPanel BossEvent BossEventRanking BossEventCritAttack BossEventReward "
    "UseAttackPointsPanel EventInfo GuildApplications EventInfoSkirmishReminder OfferInfoPopup SeasonPanelOld "
    "ConfirmLowerDivisionTransfer PlayerMessagePopup GuildRecommendationV2 ConfirmMountChangePanel "
    "PlayerInvitationMessagePanel GuildApplicationMessagePanel ChooseMountPopup "
    "SeasonIndividualTrophyAndRewards SeasonGuildTrophyAndRewards TournamentBattle TournamentBattlePreview "
    "TournamentBattlesCalendar TournamentPromotion TournamentDefeat TournamentFinishedRewards "
    "TournamentRewards TournamentBattleSummary"};

inline PanelType LastPanelType() {
    const std::string_view names = NamesOf(PanelType::None);
    return static_cast<PanelType>(std::count(names.begin(), names.end(), ' '));  // std::ranges takes long to compile
}

}  // namespace Velmora
