// What has brought a player to the game: attribution ids, and links with a gift.
#include "localserver/world/Subject.h"

#include <algorithm>
#include <sstream>

namespace Server {

namespace {

// Both the name of the list in the player's Own and the key in the answer.
constexpr std::string_view AttributionIds = "appsflyer_ids";
constexpr std::int64_t EnergyPerLink = 25;

// Gives true only if the text was added; empty texts and those already in the list change nothing.
bool AddIfNew(boost::json::array& texts, std::string_view text) {
    if (text.empty() || std::ranges::count(texts, boost::json::value(text)) > 0) return false;
    texts.emplace_back(text);
    return true;
}

void TellAttributionIds(const Call& call, Document& answer) {
    answer[AttributionIds] = call.Sender->Own.List(AttributionIds);
}

void TakeAttributionId(const Call& call, Document&) {
    AddIfNew(call.Sender->Own.List(AttributionIds), TextIn(call.Request, "appsflyer_id"));
}

void UseLinks(const Call& call, Document& answer) {
    std::int64_t energy = 0;
    std::istringstream links{std::string(TextIn(call.Request, "code"))};
    // Each link pays once per player, also within one request: "a;b;a" brings 50, and the same
    // text sent again brings 0 and the status "used". An empty code ends as "used" too.
    for (std::string link; std::getline(links, link, ';');)
        if (AddIfNew(call.Sender->Own.List("used_links"), link)) energy += EnergyPerLink;

    answer["deeplink_status"] = energy > 0 ? "ok" : "used";
    if (energy == 0) return;
    // Comes before DescribeValues, so that "player" already shows the gift that "deep_energy"
    // names.
    AddEnergy(call.World, *call.Sender, energy, call.Now);
    answer["deep_energy"] = energy;
    answer["player"] = DescribeValues(*call.Sender);
}

const Registered registered{
    {.Tasks = {{"logged/player/sendappsflyerdata", TakeAttributionId}, {"logged/player/usedeeplink", UseLinks}},
     .Additions = {{LoginTask, TellAttributionIds}}}};

}  // namespace

}  // namespace Server
