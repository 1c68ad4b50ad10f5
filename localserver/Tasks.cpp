/*
 * Carries out what a client asks for: a table pairs task names with functions, and the function
 * found fills in the answer that World::Answer has begun. The tasks under "logged/" use
 * call.Sender without a check, because World::Answer turns away such a request when its token is
 * unknown. A new task that needs a player must therefore have that prefix.
 */
#include "localserver/Tasks.h"

#include <boost/json.hpp>

namespace Server {

namespace {

void Nop(const Call&, Document& answer) {
    answer["staticdata_ts"] = "1";
    answer["assets_ts"] = 0;
}

void CreatePlayer(const Call& call, Document& answer) {
    const Player& player = call.World.AddPlayer(call.Now);
    answer["login"] = {{"id", player.Id}, {"token", player.Token}};
}

void LogIn(const Call& call, Document& answer) {
    answer["player"] = DescribePlayer(*call.Sender);
    answer["gifts"] = DescribeGifts(call.Sender->Inbox);
}

void RefreshPlayer(const Call& call, Document& answer) { answer["player"] = DescribeEnergy(*call.Sender); }

void CollectGift(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    // extract takes the gift out of the inbox as it finds it, so asking twice for one id pays
    // once.
    const std::int64_t id = NumberIn(call.Request, "gift_id");
    // It may have expired on the way. That is a failure, but no "error", which would stop the game.
    if (const auto gift = player.Inbox.extract(id))
        player.Energy += gift.mapped().Energy;
    else
        answer["ysmg"] = "This gift is gone.";
    answer["player"] = DescribeEnergy(player);
    // Sent in both cases, so that the client also drops a gift that had expired here first.
    answer["gifts"].emplace_object()[std::to_string(id)] = Document{{"del", 1}};
}

constexpr std::pair<std::string_view, Task> Tasks[] = {
    {"unlogged/nop", Nop},
    {"unlogged/createplayer", CreatePlayer},
    {"logged/player/init", LogIn},
    {"logged/player/void", RefreshPlayer},
    {"logged/player/collectgift", CollectGift},
};

}  // namespace

Task FindTask(std::string_view name) {
    for (const auto& [known, task] : Tasks)
        if (known == name) return task;
    return nullptr;
}

}  // namespace Server
