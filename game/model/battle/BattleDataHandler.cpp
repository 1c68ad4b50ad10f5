/*
 * Works out what a server document is about to change and raises it as an event, so it has to run
 * while the root still holds the old values. OnDataUpdate picks the battle, drops what is not
 * watched, and lets AddPlayer and AddBattle fill one BattleData by reading the document into
 * copies of the stored player and lines. Two request ids, shared by the methods that follow a
 * roll, decide whether the event asks for an immediate update; while they are equal, no roll is
 * awaited.
 */
#include "game/model/battle/BattleDataHandler.h"

#include "framework/core/events/EventsHub.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleData.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

// A known battle, and what a document says about it.
struct BattleUpdate {
    // Refers to a battle that the log owns, so it must not be used after the log drops that
    // battle.
    const Bridge::Battle& Stored;
    JsonView Json;
    std::vector<int> LineIndices;  // at least one
};

// Nothing if the document's first battle is unknown or comes without lines.
std::optional<BattleUpdate> FirstBattleOf(const JsonView& battles, const Bridge::BattleLog& log) {
    std::optional<std::int64_t> id;
    JsonView json;
    battles.ForEachMember([&](std::string_view key, const JsonView& value) {
        // Members that are not objects are passed over, and so are those whose key is not a
        // number. With the keys "x", "7" and "9", all holding objects, battle 7 is taken. If the
        // log does not know 7, battle 9 is not tried.
        if (id || !value.IsObject()) return;
        id = Converter::FromText<std::int64_t>(key);
        json = value;
    });
    const auto stored = id ? log.GetBattle(*id) : nullptr;
    if (!stored) return std::nullopt;

    std::vector<int> indices;
    json["fighters"].ForEachMember([&](std::string_view key, const JsonView&) {
        if (const auto index = Converter::FromText<int>(key)) indices.push_back(*index);
    });
    // Callers take the front of the indices unchecked, so an empty list must not get out.
    if (indices.empty()) return std::nullopt;
    return BattleUpdate{*stored, json, std::move(indices)};
}

// The battle as it will be after the update: only the lines that this carries, and what tells their sides apart.
Bridge::Battle Preview(const BattleUpdate& update, int updateNumber) {
    Bridge::Battle after;
    after.SetType(update.Stored);
    after.Guild2Id = update.Stored.Guild2Id;
    for (const int index : update.LineIndices) {
        const auto line = after.Lines.Add(index);
        // The stored line goes in first, so that fighters whom the document leaves out are still
        // there to compare. A line that the log does not have yet stays as Add made it.
        if (const auto stored = update.Stored.Lines.Find(index)) *line = *stored;
    }
    after.Lines.Read(update.Json["fighters"], updateNumber);
    return after;
}

// Each side starts from the stored line's score, which need not be the sum of its fighters.
BattleData::Line CompareLine(const Bridge::Battle& before, const Bridge::Battle& after, int index,
                             std::optional<std::int64_t> guildId) {
    // Adds the scores of all who are there now and takes off the scores of all who were there
    // before. With a stored line score of 100, old fighters at 30 and 50 and new ones at 30 and
    // 70, the result is 100 + 100 - 80 = 120. The 20 points that belong to no fighter are kept.
    const auto compareTeam = [&](const FighterList& was, const FighterList& is, BattleData::Team& changed,
                                 BattleData::Team& full, std::int64_t& score) {
        for (const auto& log : is) {
            // The id comes from the battle before the update because Preview sets none on its
            // copy.
            auto& fighter = full.emplace_back(BattleData::Fighter::CreateFrom(before.Id, index, *log));
            score += fighter.CurrentScore;
            if (!log->CameWith(after.Lines)) continue;
            // Looked up on the whole line, not just in this team. For a newcomer the previous
            // score is 0, so the entire score counts as gained. The fighter is a reference into
            // the full team, which therefore gets the previous score too.
            const auto stored = before.Actions().GetFighterAtLine(fighter.Id, index);
            fighter.PreviousScore = stored ? stored->Score.Value : 0;
            changed.push_back(fighter);
        }
        for (const auto& log : was) {
            score -= log->Score.Value;
            // Someone who left with 40 points gets a current score of 0 and a previous one of 40,
            // a difference of -40. A fighter who is still on the line, on either side, is not
            // listed as gone.
            if (!after.Actions().GetFighterAtLine(log->Id.Value, index))
                changed.emplace_back(BattleData::Fighter::CreateFrom(before.Id, index, *log)).CurrentScore = 0;
        }
    };

    const auto [score1, score2] = before.Actions().GetLineScore(guildId, index);
    // Without stored teams both old sides are empty, so nothing is subtracted and nobody counts as
    // removed.
    const Teams was = before.Actions().GetTeams(guildId, index).value_or(Teams{});
    const Teams is = after.Actions().GetLineFighters(guildId, index);
    BattleData::Line line{.LineIndex = index,
                          .PrevScoreTeam1 = score1,
                          .PrevScoreTeam2 = score2,
                          .CurrentScoreTeam1 = score1,
                          .CurrentScoreTeam2 = score2};
    compareTeam(was.Team1, is.Team1, line.FightersTeam1, line.FullTeam1, line.CurrentScoreTeam1);
    compareTeam(was.Team2, is.Team2, line.FightersTeam2, line.FullTeam2, line.CurrentScoreTeam2);
    return line;
}

void AddBattle(BattleData& diff, const BattleUpdate& update, const Bridge::Player& player, int updateNumber) {
    diff.BattleId = update.Stored.Id;
    diff.LineIndex = update.LineIndices.front();
    // Read from the document rather than from the stored battle, so that an earlier crit is not
    // reported again.
    const auto crit = update.Json["critrel"].As<Bridge::CritAttack>();
    diff.CritAttackerId = crit.AttackerId;
    diff.CritOpponentId = crit.OpponentId;

    const auto guildId = player.GuildId.Present() ? std::optional(player.GuildId.Value) : std::nullopt;
    const Bridge::Battle after = Preview(update, updateNumber);
    for (const auto& [index, fighters] : after.Lines) {
        diff.Lines.push_back(CompareLine(update.Stored, after, index, guildId));
        if (player.Id.Present() && diff.Lines.back().FindChanged(player.Id.Value)) diff.PlayerId = player.Id.Value;
    }
}

void AddPlayer(BattleData& diff, const JsonView& json, const Bridge::Player& before, int updateNumber) {
    // Reading into a copy leaves the root's player untouched. A value that the document lacks is
    // then the same before and after, which shows as no change.
    Bridge::Player after = before;
    after.Read(json, updateNumber);
    // The copy has the stored id even if the document brought none; only the update number tells
    // the two cases apart.
    if (after.Id.UpdateNumber() == updateNumber) diff.PlayerId = after.Id.Value;
    diff.PlayerPreviousXp = before.Xp.Value;
    diff.PlayerCurrentXp = after.Xp.Value;
    diff.PlayerPreviousEnergy = before.Energy.Value;
    diff.PlayerCurrentEnergy = after.Energy.Value;
}

}  // namespace

BattleDataHandler::BattleDataHandler(const ILogger* logger, EventsHub* eventsHub)
    : _logger(logger, "BATTLE_DATA"), _eventsHub(eventsHub) {}

void BattleDataHandler::ListenToBattle(std::int64_t battleId, int lineIndex) {
    _battleId = battleId;
    _lineIndex = lineIndex;
    _logger.Info(fmt::format("listening to battle id: {} line: {}", battleId, lineIndex));
}

void BattleDataHandler::ListenToBattleAllLines(std::int64_t battleId) {
    _battleId = battleId;
    _lineIndex.reset();
    _logger.Info(fmt::format("listening to battle id: {} line: all", battleId));
}

void BattleDataHandler::BattleMoveSent(int requestId) {
    _battleMoveRequestId = requestId;
    LogRequestIds("battle move sent");
}

void BattleDataHandler::BattleMoveFailed(int requestId) {
    if (requestId == _battleMoveRequestId) ClearPreviousMoveRequestId();
}

// The ids are made equal, not set to 0, because OnDataUpdate takes a difference between them as a
// roll in progress.
void BattleDataHandler::ClearPreviousMoveRequestId() {
    _prevBattleMoveRequestId = _battleMoveRequestId;
    LogRequestIds("clear previous move request id");
}

void BattleDataHandler::OnDataUpdate(const Document& updatedData, const Tessane::Model::Root& originalData) {
    if (_battleId == 0) return;
    // Throws std::bad_cast if the root is of another type.
    const auto& root = dynamic_cast<const Bridge::Root&>(originalData);
    const JsonView battles = updatedData.Root()["battle_log"], player = updatedData.Root()["player"];

    const std::optional<BattleUpdate> battle = FirstBattleOf(battles, root.BattleLog);
    const bool hasPlayer = player.IsObject() && root.Player.Present();
    if (!battle && !hasPlayer) return;
    if (battle && (battle->Stored.Id != _battleId || (_lineIndex && battle->LineIndices.front() != *_lineIndex)))
        return;

    // One above the root's number, so that what is read from this document can be told from what
    // was stored earlier.
    const int updateNumber = root.UpdateNumber() + 1;
    BattleData diff(updateNumber, _battleMoveRequestId);
    if (hasPlayer) AddPlayer(diff, player, root.Player, updateNumber);
    if (battle) AddBattle(diff, *battle, root.Player, updateNumber);
    // An absent PlayerId equals no value, so an update without the player gives false.
    diff.IsMyPlayerData = diff.PlayerId == root.Player.Id.Value;
    _logger.Info(diff.ToString());

    const int request = updatedData.Root()["req_id"].As<int>();  // 0 for what the server sends by itself
    const bool answersAnother = request != 0 && request != _battleMoveRequestId;
    // Looks at the raw member, not at the battle found: an answer ends the wait even if its battle
    // is unknown or has no lines. It is worked out here because the diff is moved away below.
    const bool answersRoll = battles.IsObject() && diff.IsMyPlayerData && !answersAnother;
    // Say roll 7 was sent and 6 was the last one answered. An update with request id 0 or 7 finds
    // the roll awaited and is not forced. One with id 5 answers another request, so it is forced
    // if a single line is watched, and 7 is still awaited afterwards.
    const bool isRollAwaited = _battleMoveRequestId != _prevBattleMoveRequestId && !answersAnother;
    const bool forceUpdate = battle && _lineIndex && !isRollAwaited;
    if (_eventsHub) _eventsHub->Rise(BattleActionEventData{std::move(diff), forceUpdate});
    if (answersRoll) {
        _prevBattleMoveRequestId = _battleMoveRequestId;
        LogRequestIds("battle data update");
    }
}

void BattleDataHandler::LogRequestIds(std::string_view occasion) const {
    _logger.Info(fmt::format("{} - battle move id: {}, previous battle move id: {}", occasion, _battleMoveRequestId,
                             _prevBattleMoveRequestId));
}

}  // namespace Velmora
