// What a new player in a guild finds among their gifts: one of each kind.
#include "localserver/subjects/gifts/Gifts.h"
#include "localserver/world/Subject.h"

namespace Server {

namespace {

void Welcome(World& world, Player& player, std::int64_t now) {
    if (player.Guild() == 0) return;
    std::int64_t arrival = now;
    for (const auto& entry : DocumentIn(world.Content, "FirstGifts")) {
        const std::int64_t days = NumberIn(DocumentIn(world.Content, "FirstGiftDays"), entry.key());
        Document gift{{"ts", arrival -= 4 * 60},
                      {"expts", now + (days ? days * Day : GiftLifeSeconds)},
                      {"g1", 0},
                      {"g2", 0},
                      {"r1", 0},
                      {"r2", 0}};
        Add(gift, entry.value().as_object());
        player.Own["gifts"][entry.key()] = gift;
    }
}

const Registered registered{{.Stage = Stage::Last, .Data = "FirstGifts.json", .Welcome = Welcome}};

}  // namespace

}  // namespace Server
