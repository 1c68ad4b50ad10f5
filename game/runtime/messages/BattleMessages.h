// Requests about battles, boss events, tournaments and the league.
#pragma once
#include "framework/net/messages/NetworkMessage.h"
#include "game/model/battle/RollSlotType.h"

namespace Velmora::Messages {

// ---- Battles

// An observer gets the battle's pushes until DeleteBattleObserverMessage.
struct BattleGetBattleMessage : LoggedMessage {
    // With `addObserver` false the battle is only fetched, and the request carries nothing but its
    // id.
    BattleGetBattleMessage(std::int64_t battleId, bool addObserver);
};

// Takes no battle id, unlike the request above, so the caller cannot narrow it to one battle.
struct BattleGetBattlesInfoMessage : LoggedMessage {
    BattleGetBattlesInfoMessage() : LoggedMessage("battle/getbattlesinfo") {}
};

struct BattleGetLineMessage : LoggedMessage {
    BattleGetLineMessage(std::int64_t battleId, int lineNo);
};

// A roll. `forced` asks for a symbol; None leaves it to the server.
struct BattleMoveMessage : LoggedMessage {
    // For normal battles; the path is fixed to "battle/move".
    BattleMoveMessage(int multiplier, int line, std::int64_t battleId, RollSlotType forced, bool isAuto);

protected:
    // For derived rolls that go to another path with the same parameters. The name is taken by
    // value because it is moved on to the base.
    BattleMoveMessage(std::string name, int multiplier, int line, std::int64_t battleId, RollSlotType forced,
                      bool isAuto);
};

// While a tutorial step applies, its number is sent in place of `stepNo`.
struct TrainingMoveMessage : LoggedMessage {
    TrainingMoveMessage(int multiplier, std::int64_t tutorialNo, int stepNo);
};

// A gift is chosen by its number alone; neither the battle nor a receiver is part of the request.
struct BattleSendGiftMessage : LoggedMessage {
    explicit BattleSendGiftMessage(int giftNo) : LoggedMessage("battle/sendgift") { Add("gift_no", giftNo); }
};

// Carries no battle id, whereas the claims for boss events and tournaments must name their battle.
struct ClaimSkirmishEnergyMessage : LoggedMessage {
    ClaimSkirmishEnergyMessage() : LoggedMessage("battle/claimskirmishenergy") {}
};

struct DeleteBattleObserverMessage : LoggedMessage {
    explicit DeleteBattleObserverMessage(std::int64_t battleId);
};

struct UseEmojiMessage : LoggedMessage {
    // Needs both battle and line, as the skin is set for one line of one battle.
    UseEmojiMessage(std::int64_t battleId, int lineNo, std::uint64_t skinId);
};

// ---- Boss events

struct BossEventMoveMessage : BattleMoveMessage {
    // Being a BattleMoveMessage, it can be passed by reference wherever a roll is expected.
    BossEventMoveMessage(int multiplier, int line, std::int64_t battleId, RollSlotType forced, bool isAuto);
};

struct ClaimBossEventSkirmishEnergyMessage : LoggedMessage {
    explicit ClaimBossEventSkirmishEnergyMessage(std::int64_t battleId);
};

struct GetBossEventPlayersProfileMessage : LoggedMessage {
    // Expects the event's own id, not that of one of its battles.
    explicit GetBossEventPlayersProfileMessage(std::int64_t bossEventId);
};

// ---- Tournaments

struct TournamentBattleMoveMessage : BattleMoveMessage {
    // `battleId` is sent as "battle_id" here too; the path alone tells the server that it is a
    // tournament's.
    TournamentBattleMoveMessage(int multiplier, int line, std::int64_t battleId, RollSlotType forced, bool isAuto);
};

struct ClaimTournamentSkirmishEnergyMessage : LoggedMessage {
    explicit ClaimTournamentSkirmishEnergyMessage(std::int64_t battleId);
};

struct GetTournamentBattlesMessage : LoggedMessage {
    GetTournamentBattlesMessage() : LoggedMessage("tournament/getlist") {}
};

// ---- The league

struct BattleGetLeagueMessage : LoggedMessage {
    // The league requests have no parameters, so the caller cannot ask for another league than the
    // one the server picks.
    BattleGetLeagueMessage() : LoggedMessage("battle/getleague") {}
};

struct BattleGetLeagueRankingMessage : LoggedMessage {
    BattleGetLeagueRankingMessage() : LoggedMessage("battle/getleagueranking") {}
};

struct BattleGetLeagueStatsMessage : LoggedMessage {
    BattleGetLeagueStatsMessage() : LoggedMessage("battle/getleaguestats") {}
};

}  // namespace Velmora::Messages
