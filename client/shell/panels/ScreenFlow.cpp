#include "client/shell/panels/ScreenFlow.h"

#include "client/battle/BattleEvents.h"
#include "client/guild/search/GuildSearchPanel.h"
#include "client/hero/LevelUpPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/SocialNetwork.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/panels/ConfirmPanel.h"
#include "client/shell/panels/GameUpdateRequiredPanel.h"
#include "client/shell/panels/ScreenRules.h"
#include "client/shell/rewards/RewardsPopup.h"
#include "client/tutorial/InitialTutorial.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/tutorial/TutorialManager.h"
#include "game/model/DeepLinks.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/GameStates.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"
#include "services/social/ISocialLoginManager.h"

namespace Velmora {
namespace {

std::shared_ptr<Tutorial> GetTutorial() { return std::make_shared<InitialTutorial>(); }

bool TryStartTutorial() {
    const auto tutorials = GameServices::TryGetService<Tessane::TutorialManager>();
    return tutorials && tutorials->StartTutorial(GetTutorial());
}

bool HasToken() { return !GameServices::LocalData()->Token.Get().empty(); }

// A crit's own screen leads to that of the new level.
bool IsShowingLevelUp() {
    const auto isOpen = [](PanelType type) {
        const auto screen = PanelsManager::GetShowedPanel(type);
        return screen && !screen->IsClosed();
    };
    return isOpen(PanelType::CritAttack) || isOpen(PanelType::BossEventCritAttack) || isOpen(PanelType::LevelUp);
}

void ShowLevelUp() {
    PanelsManager::ShowWithoutFail(PanelType::LevelUp,
                                   LevelUpPanel::Config{.Rewards = &GameServices::Data()->LevelUpRewards});
}

void AskToMoveAccount(Callback<bool> onConfirmed) {
    PanelsManager::ShowWithoutFail(
        PanelType::Confirm,
        ConfirmPanel::Config{
            .OnConfirm = onConfirmed, .TranslationTag = "T_ACCOUNT_ALREADY_EXISTS_WARNING", .PrefersNo = true});
}

void TellOfRefusedGift(const Bridge::DeepLinkStatus& status) {
    if (status.IsUsed()) ErrorNotifier::ShowAlert("I_LINK_GIFT_ALREADY_RECEIVED");
    if (status.IsExpired()) ErrorNotifier::ShowAlert("I_LINK_GIFT_EXPIRED");
}

}  // namespace

ScreenFlow::ScreenFlow(PanelsManager& panels) : _panels(panels) {
    Listen(panels.PanelOpenedEvent, [this](const PanelsManager::Panel& panel) {
        if (panel.Type() == _panels.FirstPanel()) _hasShownHome = true;
    });
    Listen<GameStateEventData>(&ScreenFlow::OnGameState);
    Listen<Bridge::Player>(&ScreenFlow::OnPlayer);
    Listen<Bridge::LevelUpRewards>(&ScreenFlow::OnLevelUpRewards);
    Listen<DiceRollEventData>(&ScreenFlow::OnDiceRoll);
    Listen<Bridge::BattleMove>(&ScreenFlow::OnBattleMove);
    Listen<RollResultEventData>(&ScreenFlow::OnRollResult);
    Listen<Bridge::DeepLinkEnergy>(&ScreenFlow::OnDeepLinkEnergy);
    Listen<Bridge::DeepLinkStatus>([](const Bridge::DeepLinkStatus& status) { TellOfRefusedGift(status); });
    // The new connection begins with a login of its own.
    Listen<WebSocketClientRecreateEventData>([this] { _linkAnswer.Stop(); });
    Listen<StopTutorialEventData>(&ScreenFlow::RememberEditedLook);  // a restart's last word before the root is cleared
    Listen<TutorialStoppedEventData>([] {
        if (const auto links = GameServices::TryGetService<DeepLinks>()) links->SendDeepLinks();
    });
}

// ---- Game states

void ScreenFlow::OnGameState(const GameStateEventData& event) {
    if (event.Is<GameStateStartup>()) {
        _hasShownHome = _hasChosenFirstScreen = _wasInGuild = false;
        _panels.Log().Info("closing all panels");
        StartOverWith(PanelType::Loading);
    } else if (event.Is<GameStateCreatePlayer>()) {
        GameServices::Game()->PlayerActions.CreatePlayer();
    } else if (event.Is<GameStatePlayerCreated>()) {
        Run(_linking, LinkAndLogIn(SignedInAccounts()));
    } else if (event.Is<GameStatePlayerLoggedIn>()) {
        const Bridge::Root& data = *GameServices::Data();
        if (data.MaintenanceOn.Value > 0 || !data.VersionRequired.Value.empty()) return;
        KeepEditedLook();
        Run(_entering, EnterGame());
    } else if (event.Is<GameStateUpdateRequired>()) {
        StartOverWith(PanelType::GameUpdateRequired, GameUpdateRequiredPanel::Config{event.Error});
    } else if (event.Is<GameStateMaintenance>()) {
        StartOverWith(PanelType::ServerMaintenance);
    }
}

void ScreenFlow::StartOverWith(PanelType type, PanelConfig config) {
    for (Latest* pending : {&_linking, &_linkQuestion, &_linkAnswer, &_entering, &_preloadReport, &_levelUp})
        pending->Stop();
    for (Latest& gift : std::exchange(_gifts, {})) gift.Stop();
    _openRoll.reset();
    // The tutorial stops first, since its step may wait for one of these screens to close.
    if (const auto tutorials = GameServices::TryGetService<Tessane::TutorialManager>()) tutorials->StopTutorial();
    RememberEditedLook();
    _panels.ForceCloseAllPanels();
    PanelsManager::ShowWithoutFail(type, std::move(config));
}

// ---- The way in

ScreenFlow::PlatformAccounts ScreenFlow::SignedInAccounts() {
    PlatformAccounts accounts;
    if (const auto facebook = SocialNetwork::IfLoggedIn()) {
        accounts.FacebookId = facebook->UserId();
        accounts.FacebookToken = facebook->Token();
    }
    if (const auto games = GameServices::TryGetService<ISocialLoginManager>(); games && games->IsAuthorized())
        (DeviceInfo::Platform == Platform::IOS ? accounts.AppleId : accounts.GooglePlayId) = games->AuthorizedUserId();
    return accounts;
}

Routine ScreenFlow::LinkAndLogIn(PlatformAccounts accounts) {
    co_await Until(HasToken);
    GameServices::Game()->SocialActions.SetPlatformId(
        accounts.FacebookId, accounts.FacebookToken, accounts.AppleId, accounts.GooglePlayId,
        Late(_linkAnswer, [] { GameServices::Game()->GameActions.CreateOrLoginPlayer(); }),
        Late(_linkQuestion, [](Callback<bool> onConfirmed) { AskToMoveAccount(onConfirmed); }));
}

// Heavy screens are made behind the loading screen, where nobody sees the pause.
Routine ScreenFlow::EnterGame() {
    const Bridge::Root& data = *GameServices::Data();
    const auto now = GameServices::GetCurrentTimestamp;
    if (_panels.KeepScreen(PanelType::TrainingPanel) && !GetTutorial()->IsCompleted()) {
        co_await Preload(PanelType::TrainingPanel);
    } else {
        co_await Preload(PanelType::Battle);
        if (!data.BattleLog.GetBossEventsOrder(now()).empty()) co_await Preload(PanelType::BossEvent);
        if (!data.BattleLog.GetTournamentBattlesOrder(data.Player.GuildId.Value, now()).empty())
            co_await Preload(PanelType::TournamentBattle);
    }
    if (!TryStartTutorial()) ShowFirstScreen();
}

Routine ScreenFlow::Preload(PanelType type) {
    if (!_panels.KeepScreen(type)) co_return;
    _isPreloaded = false;
    _panels.PreloadPanel(type, Late(_preloadReport, [this] { _isPreloaded = true; }));
    co_await Until([this] { return _isPreloaded; });
}

void ScreenFlow::ShowFirstScreen() {
    const PanelType screen = FirstScreenOf(GameServices::Data()->Player, _panels.FirstPanel());
    _hasChosenFirstScreen = true;
    _wasInGuild = screen == _panels.FirstPanel();
    if (screen == PanelType::ChooseGuildPanelV2)
        PanelsManager::ShowWithoutFail(screen, GuildSearchPanel::Config{.ShowBottom = true});
    else
        PanelsManager::ShowWithoutFail(screen, {}, _wasInGuild ? _panels.FirstPanelTabIndex() : 0);
}

// ---- The look that the player was editing

// The editor sends the look when it closes. If all screens are closed by force, the look is kept here and sent at the
// next login, perhaps by an updated game.
void ScreenFlow::RememberEditedLook() {
    const Bridge::Player& player = GameServices::Data()->Player;
    if (!player.Present() || !PanelsManager::GetShowedPanel(PanelType::HeroEdit)) return;
    const auto ids = player.Skin.Value.GetRawData();
    GameServices::LocalData()->EditedLook.Set(std::vector(ids.begin(), ids.end()));
}

void ScreenFlow::KeepEditedLook() {
    auto& edited = GameServices::LocalData()->EditedLook;
    if (!edited.Get()) return;
    Bridge::PlayerSkin look;
    look.Load(*edited.Get());
    edited.Set({});
    GameServices::Game()->PlayerActions.KeepLook(look);
}

// ---- News

void ScreenFlow::OnPlayer(const Bridge::Player& player) {
    if (player.GuildId.Value != 0) _wasInGuild = true;
    if (!_wasInGuild || !IsRemovedFromGuild(player) || !HasToken()) return;
    if (PanelsManager::GetShowedPanel(PanelType::Loading) || PanelsManager::GetShowedPanel(PanelType::GuildKicked))
        return;
    _wasInGuild = false;
    _panels.Log().Info("restarting the game because of guild kicked out you");
    GameServices::Game()->GameActions.Restart();
}

void ScreenFlow::OnLevelUpRewards(const Bridge::LevelUpRewards& rewards) {
    // A login sends them again, though the level has not changed.
    const Bridge::Player& player = GameServices::Data()->Player;
    if (rewards.CameWith(player.Level) && player.LevelDiff() == 0) return;
    // In the tutorial the roll itself tells of its new level, even when a login has told of it before.
    if (!rewards.WasBattleMove && !GetTutorial()->IsCompleted()) return;
    LevelUpPanel::WaitForUpdate(rewards.UpdateNumber());  // however long it takes until the screen opens
    if (!rewards.WasBattleMove) Run(_levelUp, ShowLevelUpWhenFree());
}

// It waits for home, and until the chest that has brought the level-up no longer shows what was in it.
Routine ScreenFlow::ShowLevelUpWhenFree() {
    co_await Until([this] { return _hasShownHome && !PanelsManager::GetShowedPanel(PanelType::ChestOpeningPanel); });
    ShowLevelUp();
}

// ---- Rolls

void ScreenFlow::OnDiceRoll(const DiceRollEventData& roll) {
    using enum DiceRollEventData::ActionType;
    if (roll.Action == Left) {
        if (_openRoll) _openRoll->WasLeft = true;
        return ShowLeftRoll();
    }
    // A tutorial opens the screens after a roll itself, and lets nobody leave the dice.
    const bool isOpen = roll.Action == Start && !IsAnyTutorialActive();
    _openRoll = isOpen ? std::optional(OpenRoll()) : std::nullopt;
}

void ScreenFlow::OnBattleMove(const Bridge::BattleMove& move) {
    if (_openRoll) _openRoll->Move = &move;
    ShowLeftRoll();
}

// A player who has left the dice still gets the roll's gift and level-up, whichever screen they are on.
void ScreenFlow::ShowLeftRoll() {
    if (!_openRoll || !_openRoll->WasLeft || !_openRoll->Move) return;
    // The dice are gone because the line has ended. The crit's screen is still open, and leads to the level itself.
    if (_openRoll->Move->Type.Value == RollSlotType::Crit && IsShowingLevelUp()) return;
    const Bridge::BattleMove& move = *std::exchange(_openRoll, {})->Move;
    if (move.Type.Value == RollSlotType::Gift) PanelsManager::ShowWithoutFail(PanelType::GiftSend);
    if (move.WasLevelUp) ShowLevelUp();
}

void ScreenFlow::OnRollResult(const RollResultEventData& roll) {
    // The crit's own screen shows the new level, unless the player leaves it first.
    if (roll.WasLevelUp && roll.RewardType == RollSlotType::Crit) return;
    _openRoll.reset();
    if (!roll.WasLevelUp) return;
    if (roll.ShowLevelUpDelay <= 0) return ShowLevelUp();
    Run(_levelUp, After(roll.ShowLevelUpDelay, ShowLevelUp));
}

void ScreenFlow::OnDeepLinkEnergy(const Bridge::DeepLinkEnergy& energy) {
    Bridge::Root& data = *GameServices::Data();
    const bool isRefused = data.DeepLinkStatus.Present() && !data.DeepLinkStatus.IsCorrect();
    if (IsAnyTutorialActive() || isRefused || energy.Value <= 0) return;

    Run(_gifts.emplace_back(), ShowGiftAfterFirstScreen(energy.Value));
    data.DeepLinkEnergy.Clear();
    data.DeepLinkStatus.Clear();
}

// It does not wait for home alone, since a player who follows a link may have no guild yet.
Routine ScreenFlow::ShowGiftAfterFirstScreen(std::int64_t energy) {
    co_await Until([this] { return _hasChosenFirstScreen || _hasShownHome; });
    const ILocalization* texts = FindLocalization();
    PanelsManager::ShowWithoutFail(PanelType::RewardsPopup,
                                   RewardsPopup::Config{.Rewards = {std::make_shared<EnergyItemConfig>(energy)},
                                                        .Label = texts ? texts->Translate("T_SPECIAL_GIFT") : ""});
}

}  // namespace Velmora
