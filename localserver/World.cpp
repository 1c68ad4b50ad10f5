/*
 * Moves all players on with time and answers requests. Advance has to come before Answer for the
 * same `now`, because the tasks describe energy and gifts as they stand and do not renew them.
 * What players are to hear unasked gathers in _pushes until TakePushes hands it over and leaves
 * the list empty.
 */
#include "localserver/World.h"

#include "localserver/Tasks.h"

#include <boost/json.hpp>
#include <utility>

namespace Server {

void World::Advance(std::int64_t now) {
    for (auto& [id, player] : Players) {
        RenewEnergy(player, Settings, now);
        const Gifts added = RenewGifts(player, Settings, now);
        if (!added.empty()) Tell(id, {{"ts", now}, {"gifts", DescribeGifts(added)}});
    }
}

Document World::Answer(const Document& request, std::int64_t now) {
    Document answer = EmptyAnswerTo(request, now);
    const std::string_view task = TextIn(request, "task");
    Player* const sender = SenderOf(request);
    if (task.starts_with("logged/") && !sender)
        answer["error"] = "unknown token";
    else if (const Task perform = FindTask(task))
        perform({*this, sender, request, now}, answer);
    return answer;
}

std::vector<Push> World::TakePushes() { return std::exchange(_pushes, {}); }

// The reference stays good when further players are added, since a map does not move its entries.
Player& World::AddPlayer(std::int64_t now) {
    const PlayerId id = _nextPlayerId++;
    return Players[id] = NewPlayer(id, now);
}

Player* World::SenderOf(const Document& request) {
    const std::string_view token = TextIn(request, "token");
    // The check for an empty token keeps a request without one from matching a player whose Token
    // is not set.
    for (auto& [id, player] : Players)
        if (!token.empty() && player.Token == token) return &player;
    return nullptr;
}

void World::Tell(PlayerId player, const Document& news) { _pushes.push_back({player, serialize(news)}); }

}  // namespace Server
