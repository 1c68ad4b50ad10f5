#include "tests/support/client/RoadTest.h"

#include "client/battle/line/BattlePanel.h"
#include "client/battle/roll/PlayButton.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/base/Names.h"
#include "tests/support/client/FindTagged.h"

#include <fmt/ranges.h>

namespace Velmora {

std::vector<RoadStep> RoadTest::Road() {
    std::vector<RoadStep> road;
    for (const auto& stretch : {WayIn(), Rolls(), Waits(), Interruptions(), EndOfBattle(), SeasonPass(), EndOfSeason()})
        road.insert(road.end(), stretch.begin(), stretch.end());
    for (const auto& [before, stretch] :
         {std::pair("dress the hero", Purchase()), std::pair("energy for gems", Rewards())})
        road.insert(std::ranges::find(road, std::string_view(before), &RoadStep::Name) + 1, stretch.begin(),
                    stretch.end());
    return road;
}

std::vector<RoadStep> RoadTest::SignIn() {
    std::vector<RoadStep> way = WayIn();
    way.erase(std::ranges::find(way, "greetings", &RoadStep::Name) + 1, way.end());
    RoadStep& choice = *std::ranges::find(way, "play as guest", &RoadStep::Name);
    choice.Name = "sign in";
    choice.Do = [this] { TapWhenShown("SocialLogin/GooglePlay"); };
    return way;
}

// ---- The steps

std::vector<RoadStep> RoadTest::WayIn() {
    return {
        {.Name = "first start", .Until = [this] { return IsShown("Panels/Loading") && IsShown("PrivacyPolicy"); }},
        {.Name = "accept the privacy policy",
         .Do = [this] { TapWhenShown("PrivacyPolicy/Accept"); },
         .Until = [this] { return IsShown("SocialLogin"); }},
        {.Name = "play as guest",
         .Do = [this] { TapWhenShown("SocialLogin/PlayAsGuest"); },
         .Until = [this] { return WasRaised("GameStatePlayerLoggedIn") && Game().IsPlayerLoggedIn(); },
         .States = {"GameStateStaticDataDownloading", "GameStateStaticDataDownloaded", "GameStateCreatePlayer",
                    "GameStatePlayerCreated", "GameStatePlayerLoggedIn"}},
        {.Name = "home",
         .Until =
             [this] {
                 const std::string energy =
                     fmt::format("{}/{}", Data().Player.Energy.Value, Data().Setup.EnergyLimit.Value);
                 return IsShown("Panels/Main/Running") && !IsShown("Panels/Loading") &&
                        TextOf("TopMenu/Energy/Amount") == energy;
             }},
        {.Name = "greetings",
         .Do = [this] { TakeGreetings(); },
         .Until = [this] { return IsShown("Panels/Main") && Data().VersionLatest.Present(); }},
        {.Name = "dress the hero",
         .Do =
             [this] {
                 TapWhenShown("BottomMenu/HeroTab");
                 TapWhenShown("Hero/EditLook");
                 TapWhenShown(_product == "kestrow" ? "HeroEdit/BackgroundTab" : "HeroEdit/ArmorTab");
                 Step();
                 Tap(*FindTagged("hero_cosmetic_256").at(0));
                 Tap("HeroEdit/Done");
                 TapWhenShown("BottomMenu/Home");
             },
         .Until =
             [this] {
                 return IsShown("Panels/Main") && !IsShown("Panels/Hero") &&
                        Gameplay().RequestsInProgressCount() == 0 && Data().Player.Skin.Value.ArmorId == 256;
             }},
        {.Name = "league and battles",
         .Do =
             [this] {
                 Gameplay().SeasonActions.GetLeague();
                 Gameplay().BattleActions.GetBattlesList();
             },
         .Until =
             [this] {
                 const std::int64_t guildId = Data().Player.GuildId.Value;
                 return Gameplay().RequestsInProgressCount() == 0 && Data().Guilds.GetGuild(guildId) &&
                        Data().LeagueRanking.GetGuildPlace(guildId) > 0 && !Data().LeaguePreview.GetAllDays().empty() &&
                        Data().BattleLog.GetActiveBattles(guildId, Now()).size() == 3;
             }},
        {.Name = "attack points",
         .Do =
             [this] {
                 OpenLine(0);  // they go to the battle that ends first
                 TapWhenShown("AttackPoints/Open");
                 TapWhenShown("AttackPoints/SeasonPass/Entry");
             },
         .Until =
             [this] { return Battle().Actions().GetFighterAtLine(Data().Player.Id.Value, _line)->Score.Value > 0; }},
        {.Name = "battle line",
         .Do = [this] { OpenLine(1); },  // of the running battles, this one lasts longest
         .Until = [this] { return IsShown("Battle/RollArea") && Battle().WasFullUpdate; }},
    };
}

std::vector<RoadStep> RoadTest::Rolls() {
    const auto gained = [this](const auto Bridge::Player::*value) {
        return [this, value] {
            const auto& member = Data().Player.*value;
            return member.CameWith(Data().BattleMove) && member.Value > member.Previous;
        };
    };
    const auto scored = [this] {
        return Battle().Actions().GetFighterAtLine(Data().Player.Id.Value, _line)->Score.Value > 0;
    };
    return {
        RollStep(RollSlotType::Attack, scored),
        RollStep(RollSlotType::Crit,
                 [this] {
                     const std::int64_t opponentId = Data().BattleMove.CritResult.OpponentId.Value;
                     return opponentId != 0 && Battle().CritAttack.Value.OpponentId == opponentId;
                 }),
        RollStep(RollSlotType::Energy, gained(&Bridge::Player::Energy)),
        RollStep(RollSlotType::Xp, gained(&Bridge::Player::Xp)),
        RollStep(RollSlotType::BigXp, gained(&Bridge::Player::Xp)),
        RollStep(RollSlotType::Shield, [this] { return Data().Player.Shields.Value > 0; }),
        RollStep(RollSlotType::Gift, [this] { return Data().GiftSelect.GetSelection(2) != nullptr; }),
        {.Name = "send the gift",
         .Do =
             [this] {
                 TapWhenShown("GiftSend/Card1/Pick");
                 TapWhenShown("GiftSend/Card1/Send");
             },
         .Until = [this] { return !IsShown("GiftSend") && Gameplay().RequestsInProgressCount() == 0; }},
        {.Name = "level-up",
         .Do =
             [this] {
                 for (int rolls = 0; rolls < 20 && !(Roll(RollSlotType::BigXp) && Data().BattleMove.WasLevelUp);)
                     ++rolls;
                 TapWhenShown("LevelUp/Collect");
             },
         .Until = [this] { return !IsShown("LevelUp") && Data().Player.Level.Value > 1; }},
        {.Name = "spend the last energy",
         .Do =
             [this] {
                 Gameplay().ServerActions.ExecuteServerCommand("energy 1");
                 Settle();
                 _isAnswered = Roll(RollSlotType::Attack) && Data().Player.Energy.Value == 0;
                 FinishRoll();
             },
         .Until = [this] { return _isAnswered; }},
        {.Name = "roll without energy",
         .Do =
             [this] {
                 _before = Data().BattleMove.UpdateNumber();
                 Tap("RollArea/Roll");
                 TapWhenShown("EnergyBattleOffer/CloseButton");
             },
         .Until =
             [this] {
                 return !IsShown("EnergyBattleOffer") && Data().BattleMove.UpdateNumber() == _before &&
                        !Data().ShopPromotions.Empty();
             }},
    };
}

RoadStep RoadTest::RollStep(RollSlotType symbol, std::function<bool()> hasEffect) {
    return {.Name = fmt::format("roll {}", NameOf(symbol)),
            .Do = [this, symbol] { _isAnswered = Roll(symbol); },
            .Until =
                [this, symbol, hasEffect] {
                    const Bridge::BattleMove& move = Data().BattleMove;
                    const auto own = Battle().Actions().GetFighterAtLine(Data().Player.Id.Value, _line);
                    return _isAnswered && move.Type.Value == symbol && move.Slots.Size() == 3 && own &&
                           own->UpdateNumber() >= move.UpdateNumber() && hasEffect();
                }};
}

std::vector<RoadStep> RoadTest::Waits() {
    return {
        {.Name = "opponents score",
         .Do = [this] { _before = OpponentsScore(); },
         .Until = [this] { return OpponentsScore() > _before; },
         .Seconds = 120,
         .Leap = 3},
        {.Name = "energy renews",
         .Do = [this] { _before = Data().Player.Energy.Value; },
         .Until = [this] { return Data().Player.Energy.Value >= _before + 2; },  // the first point plans the second
         .Seconds = 130,
         .Leap = 2},
    };
}

std::vector<RoadStep> RoadTest::Purchase() {
    const auto hasMoreGems = [this] { return Data().Player.Gems.Value > _before; };
    return {
        {.Name = "pay",
         .Do =
             [this] {
                 _before = Data().Player.Gems.Value;
                 TapWhenShown("TopMenu/Gems");
                 TapWhenShown("GemsSlot/Buy");
                 TapWhenShown("PaymentDialog/Pay");
                 TapWhenShown("RewardsPopup/Collect");
             },
         .Until = [this, hasMoreGems] { return hasMoreGems() && !IsShown("RewardsPopup"); }},
        {.Name = "free gems",
         .Do =
             [this] {
                 _before = Data().Player.Gems.Value;
                 ScrollTo("FreeGemsSlot");
                 Tap("FreeGemsSlot/Buy");
             },
         .Until = [this, hasMoreGems] { return hasMoreGems() && IsShown("FreeGemsSlot/Next"); }},
        {.Name = "energy for gems",
         .Do =
             [this] {
                 _before = Data().Player.Energy.Value;
                 TapWhenShown("TopMenu/Energy");
                 TapWhenShown("EnergySlot/Buy");
                 TapWhenShown("BottomMenu/Home");
                 TapWhenShown("GuildRecommendation/Close");  // which follows a purchase for money
             },
         .Until = [this] { return Data().Player.Energy.Value >= _before + 50 && !IsShown("GuildRecommendation"); }},
    };
}

std::vector<RoadStep> RoadTest::Rewards() {
    const auto keys = [this] { return Data().SkinsInventory.GetAmount(Data().StaticSkins, SkinType::ChestKey); };
    return {
        {.Name = "collect a gift",
         .Do =
             [this] {
                 ScrollTo("GiftsButton");
                 TapWhenShown("GiftsButton");
                 ASSERT_TRUE(StepUntilShown("Gift/Skin1/Frame"));  // the one with the tenth key
                 SceneObject& button = *Find("Gift/Skin1/Frame")->Parent()->Parent()->Find("Collect");
                 StepSeconds(0.3);
                 ScrollTo(button);
                 Tap(button);
             },
         .Until = [keys] { return keys() == 10; }},
        {.Name = "ten chests",
         .Do =
             [this] {
                 TapWhenShown("BottomMenu/ShopTab");
                 ASSERT_TRUE(StepUntilShown("ChestSlot"));
                 StepSeconds(0.5);
                 ScrollTo("ChestSlot");
                 Tap("ChestSlot/Look");
                 TapWhenShown("ChestPreview/FreeTen");
                 const auto tapThrough = [this] {
                     for (const char* button : {"GreatFind/Next", "LevelUp/Collect"})
                         if (IsShown(button)) Tap(button);
                     return IsShown("ChestOpening/Continue") && !IsShown("LevelUp");
                 };
                 ASSERT_TRUE(StepUntil(tapThrough, 20));
                 Tap("ChestOpening/Continue");
                 TapWhenShown("ChestPreview/CloseButton");
             },
         .Until = [this, keys] { return keys() == 0 && Data().ChestResult.Size() == 10 && !IsShown("ChestPreview"); }},
        {.Name = "daily reward",
         .Do =
             [this] {
                 Control("nextday");
                 ASSERT_TRUE(StepUntil([this] { return Data().Player.DailyRewardTaken.Present(); }));
                 TapWhenShown("BottomMenu/Home");
                 TapWhenShown("DailyRewards/Claim");
             },
         .Until = [this] { return Data().Player.DailyRewardTaken.Value && !IsShown("DailyRewards"); }},
    };
}

std::vector<RoadStep> RoadTest::Interruptions() {
    const auto isBack = [this] { return WasRaised("RefreshDataEventData") && Game().IsPlayerLoggedIn(); };
    return {
        {.Name = "connection lost",
         .Do = [this] { Control("drop"); },
         .Until = isBack,
         .States = {"GameStateSoftReloadStarted", "GameStateSoftReloadFinished", "GameStateStaticDataDownloaded",
                    "GameStateSoftReloadFinished", "PlayerLoggedInEventData", "RefreshDataEventData"}},
        {.Name = "back from the background",
         .Do =
             [this] {
                 _before = Battle().MessageId.Value;
                 _application->SetPaused(true);
                 Step();
                 _clock->Advance(90);
                 _server.CatchUp();
                 _application->SetPaused(false);
             },
         .Until = [this, isBack] { return isBack() && Battle().MessageId.Value > _before; },
         .States = {"GameStateBackgroundRestoreStarted", "GameStateBackgroundRestoreFinished",
                    "GameStateBackgroundRestoreFinished", "PlayerLoggedInEventData", "GameStateStaticDataDownloaded",
                    "RefreshDataEventData"}},
    };
}

std::vector<RoadStep> RoadTest::EndOfBattle() {
    return {
        {.Name = "a line ends",
         .Do =
             [this] {
                 TapWhenShown("BottomMenu/Home");
                 StepSeconds(0.5);
                 _before = Battle().FinishedLinesCount.Value;
                 PanelsManager::Show(PanelType::Battle,
                                     BattlePanel::Config{.BattleId = _battleId, .Line = static_cast<int>(_before)});
                 ASSERT_TRUE(StepUntilShown("RollArea"));
             },
         .Until = [this] { return Battle().FinishedLinesCount.Value > _before; },
         .Seconds = 130,
         .Leap = 10},
        {.Name = "the line's result",
         .Until =
             [this] {
                 return !IsShown("RollArea") && Battle().ScoreSum1.Value + Battle().ScoreSum2.Value > 0 &&
                        Battle().TotalScore1.Value + Battle().TotalScore2.Value > 0;
             }},
        {.Name = "the battle ends",
         .Until =
             [this] {
                 const auto isItsResult = [this](const auto& gift) {
                     return gift->GuildId1.Value == Battle().Guild1Id.Value &&
                            gift->GuildId2.Value == Battle().Guild2Id.Value &&
                            gift->Score1.Value == Battle().TotalScore1.Value &&
                            gift->Score2.Value == Battle().TotalScore2.Value;
                 };
                 return Battle().FinishedLinesCount.Value == Battle().LinesCount.Value &&
                        std::ranges::any_of(Data().Gifts.GetBattleGifts(), isItsResult);
             },
         .Seconds = 1200,
         .Leap = 30},
        {.Name = "summary",
         .Do =
             [this] {
                 _before = std::ssize(Data().Gifts.GetBattleGifts());
                 TapWhenShown("BottomMenu/Home");
                 TapWhenShown("Main/Results/Claim");
                 TapWhenShown("BattleSummary/Claim");
             },
         .Until = [this] { return std::ssize(Data().Gifts.GetBattleGifts()) < _before && !IsShown("BattleSummary"); }},
    };
}

std::vector<RoadStep> RoadTest::BossEvent() {
    const auto ownScore = [this] {
        return Battle().Actions().GetFighterAtLine(Data().Player.Id.Value, 0)->Score.Value;
    };
    return {
        {.Name = "boss event",
         .Do =
             [this] {
                 _battleId = Data().BattleLog.GetCurrentBossEvent(Now()).value();
                 _line = 0;
                 TapWhenShown("Main/BossIcon");
             },
         .Until = [this] { return IsShown("BossEvent/BossPlace/Trunk") && IsShown("BossEvent/RollArea"); }},
        RollStep(RollSlotType::Attack, [ownScore] { return ownScore() > 0; }),
        RollStep(RollSlotType::Crit, [this] { return Data().BattleMove.CritResult.Score.Value > 0; }),
        {.Name = "the boss event's ranking",
         .Do =
             [this] {
                 FinishRoll();
                 TapWhenShown("BossEvent/ToRanking");
             },
         .Until = [this] { return IsShown("BossEventRanking/IsMine/Outline"); }},
        {.Name = "the boss event ends",
         .Do = [this] { TapWhenShown("BottomMenu/Home"); },
         .Until =
             [this] {
                 // The popup queue rests before each leap: a pass that is under way would announce the next boss first.
                 StepFrames(5);
                 Settle();
                 StepFrames(5);
                 return Data().Gifts.GetFirstHiddenGift(Bridge::Gift::Group::EBattle) != nullptr;
             },
         .Seconds = 2400,
         .Leap = 600},
        {.Name = "the boss event's reward",
         .Do = [this] { TapWhenShown("EventInfoSkirmishReminder/Close"); },  // of the last half hour
         .Until = [this] { return IsShown("BossEventReward"); }},
        {.Name = "claim it",
         .Do =
             [this] {
                 _before = Data().Player.Energy.Value;
                 TapWhenShown("BossEventReward/Claim");
             },
         .Until = [this] { return Data().Player.Energy.Value > _before && !IsShown("BossEventReward"); }},
    };
}

std::vector<RoadStep> RoadTest::TournamentLine() {
    const auto scored = [this] {
        return Battle().Actions().GetFighterAtLine(Data().Player.Id.Value, _line)->Score.Value > 0;
    };
    return {
        {.Name = "tournament battle",
         .Do = [this] { TapWhenShown("Main/TournamentIcon/Open"); },
         .Until = [this] { return IsShown("TournamentPreview/OwnLine") && !IsShown("TournamentPreview/Cover"); }},
        {.Name = "tournament line",
         .Do =
             [this] {
                 _battleId = Data().BattleLog.GetCurrentTournamentBattle(Data().Player.GuildId.Value, Now());
                 _line = Battle().LinesCount.Value - 1;
                 TapWhenShown("TournamentPreview/OwnLine");
             },
         .Until = [this] { return IsShown("TournamentBattle/Backdrop") && IsShown("TournamentBattle/RollArea"); }},
        RollStep(RollSlotType::Attack, scored),
        RollStep(RollSlotType::Crit, [this] { return Data().BattleMove.CritResult.OpponentId.Value != 0; }),
        {.Name = "home from the tournament",
         .Do =
             [this] {
                 FinishRoll();
                 TapWhenShown("BottomMenu/Home");
             },
         .Until = [this] { return IsShown("Main/TournamentSlot") && !IsShown("TournamentBattle"); }},
    };
}

std::vector<RoadStep> RoadTest::SeasonPass() {
    const auto isTaken = [this](bool premium) {
        return [this, premium] {
            return Data().Player.SeasonPassData.IsTaken(2, premium) && Data().Player.Energy.Value >= _before + 10;
        };
    };
    const auto claim = [this](const char* track) {
        return [this, track] {
            _before = Data().Player.Energy.Value;
            StepSeconds(0.5);
            Tap(*Find("SeasonPassPanel/TierRows")->Children().at(2)->Find(track));  // behind the bar's lead
        };
    };
    return {
        {.Name = "buy the season pass",
         .Do =
             [this] {
                 Settle();
                 StepSeconds(2);
                 if (IsShown("LevelUp")) TapWhenShown("LevelUp/Collect");
                 TapWhenShown("TopMenu/Energy");
                 StepSeconds(0.5);
                 ScrollTo("EnergyBanner");
                 Tap("EnergyBanner/GetPass");
                 TapWhenShown("SeasonPassBuyPanel/Buy");
                 TapWhenShown("PaymentDialog/Pay");
             },
         .Until = [this] { return IsShown("SeasonPassPanel/Unlocked"); }},
        {.Name = "claim a tier", .Do = claim("Free"), .Until = isTaken(/*premium=*/false)},
        {.Name = "claim its premium reward", .Do = claim("Premium"), .Until = isTaken(/*premium=*/true)},
    };
}

std::vector<RoadStep> RoadTest::EndOfSeason() {
    // A reward may bring a level, and that a better place among the guilds: their screens come in between.
    const auto tapAway = [this](std::vector<const char*> buttons) {
        buttons.insert(buttons.begin(), {"LevelUp/Collect", "GuildRanking/Ok"});
        bool wasShown = false;
        for (const char* button : buttons)
            if (IsShown(button)) Tap(button), wasShown = true;
        return wasShown;
    };
    const auto claimAll = [this, tapAway] {
        tapAway({"SeasonIndividualTrophyAndRewards/Claim", "SeasonRewardsPopup/Claim"});
        return IsShown("SeasonStartInfo");
    };
    return {
        {.Name = "the season ends",
         .Do =
             [this] {
                 Control("endseason");
                 PassTime(1);
                 TapWhenShown("BottomMenu/Home");
                 TapWhenShown("SeasonGuildTrophyAndRewards/Claim");
             },
         .Until = claimAll},
        {.Name = "the next season",
         .Until =
             [this, tapAway] {
                 return !tapAway({"SeasonStartInfo/Start"}) && IsShown("SeasonBanner") &&
                        TextOf("SeasonBanner/SeasonNumber") == "Season 2" &&
                        IsShown("SeasonBanner/TierWaits");  // the first needs no points
             }},
    };
}

// ---- What they do and look at

// By way of the home screen and the preview, which opens at the player's own line.
void RoadTest::OpenLine(int place) {
    if (!IsShown("Panels/Main")) TapWhenShown("BottomMenu/Home");
    ASSERT_TRUE(StepUntilShown("Main/Battles/Fight"));
    StepSeconds(0.5);
    _battleId = Data().BattleLog.GetActiveBattles(Data().Player.GuildId.Value, Now()).at(place)->Id;
    _line = Battle().LinesCount.Value - 1;
    SceneObject& button = *Find("Main/Battles")->Children().at(place)->Find("Fight");
    ScrollTo(button);
    Tap(button);
    TapWhenShown("BattlePreview/OwnLine");
    ASSERT_TRUE(StepUntilShown("Battle/Battlefield"));
    Settle();
}

bool RoadTest::Roll(RollSlotType symbol) {
    Control("symbol " + NameOf(symbol));
    FinishRoll();
    const int before = Data().BattleMove.UpdateNumber();
    TapWhenShown("RollArea/Roll");
    Settle();
    return Data().BattleMove.UpdateNumber() > before;
}

void RoadTest::FinishRoll() {
    const auto isFree = [this] {
        for (const char* button : {"CritAttack/Top", "CritAttack/Collect", "BossEventCritAttack/Top",
                                   "BossEventCritAttack/Collect", "LevelUp/Collect", "GuildRanking/Ok"})
            if (IsShown(button)) Tap(button);
        return IsShown("RollArea/Roll") && Find("RollArea/Roll")->Get<PlayButton>()->IsFree();
    };
    if (!StepUntil(isFree)) throw std::runtime_error("the roll button does not come free");
}

const Bridge::Battle& RoadTest::Battle() {
    const auto battle = Data().BattleLog.GetBattle(_battleId);
    return battle ? *battle : throw std::runtime_error("the open battle is not in the root");
}

std::int64_t RoadTest::OpponentsScore() {
    std::int64_t score = 0;
    for (const auto& battle : Data().BattleLog.GetAllBattles())
        for (int line = 0; line < battle->LinesCount.Value; ++line)
            for (const auto& fighter : battle->Actions().GetLineFighters(Data().Player.GuildId.Value, line).Team2)
                score += fighter->Score.Value;
    return score;
}

// ---- Playing

testing::AssertionResult RoadTest::Play(const std::vector<RoadStep>& steps) {
    for (const RoadStep& step : steps) {
        Services::Log("ROAD").Info(step.Name);
        const auto failure = [&](std::string_view why) {
            return testing::AssertionFailure() << fmt::format(R"(step "{}": {})", step.Name, why);
        };
        try {
            _isAnswered = false;
            if (step.Do) step.Do();
            const bool isDone = Await(step);
            const std::vector<std::string> states = TakeStates();
            if (!isDone) return failure(fmt::format("not done within {} s; states {}", step.Seconds, states));
            if (states != step.States) return failure(fmt::format("states {} in place of {}", states, step.States));
        } catch (const std::exception& error) {
            return failure(error.what());
        }
    }
    return testing::AssertionSuccess();
}

bool RoadTest::Await(const RoadStep& step) {
    if (step.Leap == 0) return StepUntil(step.Until, step.Seconds);
    for (int passed = 0; passed < step.Seconds && !step.Until(); passed += step.Leap) PassTime(step.Leap);
    return step.Until();
}

void RoadTest::PassTime(int seconds) {
    Settle();  // an open request would count as overdue
    _clock->Advance(seconds);
    _server.CatchUp();
    Client().SendMessage(UnLoggedMessage("nop"));  // its answer comes behind the pushes
    Settle();
}

}  // namespace Velmora
