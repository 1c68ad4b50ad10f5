/*
 * Builds the battle requests: each constructor names the server's path and adds the parameters
 * that go with it. The three kinds of roll, for battles, boss events and tournaments, differ only
 * in their path and share one protected constructor, so a parameter added there reaches all of
 * them.
 */
#include "game/runtime/messages/BattleMessages.h"

namespace Velmora::Messages {

BattleGetBattleMessage::BattleGetBattleMessage(std::int64_t battleId, bool addObserver)
    : LoggedMessage("battle/getbattle") {
    Add("battle_id", std::to_string(battleId));
    // Left out when false, not sent as 0.
    if (addObserver) Add("add_observer", 1);
}

BattleGetLineMessage::BattleGetLineMessage(std::int64_t battleId, int lineNo) : LoggedMessage("battle/getline") {
    Add("battle_id", std::to_string(battleId));
    Add("line_no", std::to_string(lineNo));
}

// The leading string picks the protected constructor below.
BattleMoveMessage::BattleMoveMessage(int multiplier, int line, std::int64_t battleId, RollSlotType forced, bool isAuto)
    : BattleMoveMessage("battle/move", multiplier, line, battleId, forced, isAuto) {}

BattleMoveMessage::BattleMoveMessage(std::string name, int multiplier, int line, std::int64_t battleId,
                                     RollSlotType forced, bool isAuto)
    : LoggedMessage(std::move(name)) {
    Add("multiplier", multiplier);
    Add("line", line);
    Add("battle_id", battleId);
    // Without a forced symbol the parameter is missing altogether; the name of None is never sent.
    if (forced != RollSlotType::None) Add("dev_force_move", NameOf(forced));
    // The braces turn the bool into 1 or 0 for the server.
    Add("is_auto", int{isAuto});
}

// Names no battle: the tutorial and its step take the place of the battle and line that other
// rolls send.
TrainingMoveMessage::TrainingMoveMessage(int multiplier, std::int64_t tutorialNo, int stepNo)
    : LoggedMessage("battle/tutorial") {
    Add("multiplier", multiplier);
    Add("tutorial_no", tutorialNo);
    Add("step_no", stepNo);
}

// Ends what BattleGetBattleMessage began with `add_observer`, so it needs the same battle id.
DeleteBattleObserverMessage::DeleteBattleObserverMessage(std::int64_t battleId) : LoggedMessage("battle/delobserver") {
    Add("battle_id", battleId);
}

UseEmojiMessage::UseEmojiMessage(std::int64_t battleId, int lineNo, std::uint64_t skinId)
    : LoggedMessage("battle/setemoji") {
    Add("battle_id", battleId);
    Add("line_no", lineNo);
    Add("skin_id", skinId);
}

// Same parameters as a normal roll, `dev_force_move` included.
BossEventMoveMessage::BossEventMoveMessage(int multiplier, int line, std::int64_t battleId, RollSlotType forced,
                                           bool isAuto)
    : BattleMoveMessage("bossevent/move", multiplier, line, battleId, forced, isAuto) {}

ClaimBossEventSkirmishEnergyMessage::ClaimBossEventSkirmishEnergyMessage(std::int64_t battleId)
    : LoggedMessage("bossevent/claimenergy") {
    Add("battle_id", battleId);
}

// Takes the id of the boss event, while the claim above takes that of a battle.
GetBossEventPlayersProfileMessage::GetBossEventPlayersProfileMessage(std::int64_t bossEventId)
    : LoggedMessage("bossevent/getplayers") {
    Add("boss_event_id", bossEventId);
}

TournamentBattleMoveMessage::TournamentBattleMoveMessage(int multiplier, int line, std::int64_t battleId,
                                                         RollSlotType forced, bool isAuto)
    : BattleMoveMessage("tournament/move", multiplier, line, battleId, forced, isAuto) {}

ClaimTournamentSkirmishEnergyMessage::ClaimTournamentSkirmishEnergyMessage(std::int64_t battleId)
    : LoggedMessage("tournament/claimskirmishenergy") {
    Add("battle_id", battleId);
}

}  // namespace Velmora::Messages
