// The messages of the game's team, and their pictures.
#include "localserver/subjects/player/Rewards.h"
#include "localserver/subjects/season/Seasons.h"
#include "localserver/world/Content.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

constexpr std::string_view PicturesPath = "/messages/";
constexpr std::int64_t LifeSeconds = 30 * Day;  // longer than a season
// The letter about the season after season 7 has the id 107, so it cannot meet the welcome letter.
constexpr std::int64_t WelcomeId = 1, FirstSeasonsId = 100;

// Copies the letter from the content and adds what belongs to this player: when it came, when it
// goes, and that it is unread. "tkn" marks whether a reward has been claimed, so letters without a
// reward lack it. A letter with the same id is replaced.
void Write(const World& world, Player& player, std::string_view letter, const std::string& id, std::int64_t now) {
    Document message = DocumentIn(DocumentIn(world.Content, "Letters"), letter);
    Add(message, {{"ts", now}, {"exp", now + LifeSeconds}, {"rd", 0}});
    if (message.contains("reward")) message["tkn"] = 0;
    player.Own["player_messages"][id] = std::move(message);
}

std::int64_t UnreadOf(Player& player) {
    return std::ranges::count_if(player.Own["player_messages"],
                                 [](const auto& message) { return NumberIn(message.value().as_object(), "rd") == 0; });
}

void Welcome(World& world, Player& player, std::int64_t now) { Write(world, player, "Welcome", Key(WelcomeId), now); }

// On the last day of each season.
void TellOfNextSeason(World& world, Player& player, std::int64_t now) {
    const std::string id = Key(FirstSeasonsId + SeasonNumber(world));
    // Advance comes here again and again during the last day, and the letter's id is what stops a
    // second one. That works because a letter lives 30 days, far beyond the end of the season. The
    // end itself is already outside the span.
    if (now < SeasonEnd(world) - Day || now >= SeasonEnd(world) || player.Own["player_messages"].contains(id)) return;
    Write(world, player, "NextSeason", id, now);
    // Sends the new letter alone, not the whole inbox. It must come after Write, so that the
    // unread count includes it.
    world.Tell(player.Id(),
               {{"player_messages", Only(player.Own["player_messages"], {id})}, {"unread_messages", UnreadOf(player)}},
               now);
}

void Advance(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) {
        // Expired letters go first, so the count sent with a new letter leaves them out.
        EraseExpired(player.Own["player_messages"], "exp", now);
        TellOfNextSeason(world, player, now);
    }
}

// `change` gets the message of "msg_id", and the answer tells what has become of it.
void ChangeMessage(const Call& call, Document& answer, const auto& change) {
    Document& messages = call.Sender->Own["player_messages"];
    const std::string id = Key(NumberIn(call.Request, "msg_id"));
    if (!messages.contains(id)) return Refuse(answer, "This letter is gone.");
    // The change works on the stored letter itself, and the answer copies it afterwards, so the
    // client gets the new state. If the change refuses, the letter is sent as it was.
    change(DocumentAt(messages, id));
    answer["player_messages"] = Only(messages, {id});
}

void MarkRead(const Call& call, Document& answer) {
    ChangeMessage(call, answer, [](Document& message) { message["rd"] = 1; });
}

void Collect(const Call& call, Document& answer) {
    ChangeMessage(call, answer, [&](Document& message) {
        // A letter pays once: "tkn" is 0 until the first claim sets it to 1, and any later claim
        // ends here.
        if (!message.contains("reward") || NumberIn(message, "tkn"))
            return Refuse(answer, "There is nothing to claim.");
        message["tkn"] = 1;
        GrantReward(call.World, *call.Sender, DocumentIn(message, "reward"), answer);
    });
}

// Used as an addition to other tasks, so that the client's count is right after a login, a restore
// and each letter read. Claiming has no need of it, as it leaves "rd" alone.
void CountUnread(const Call& call, Document& answer) { answer["unread_messages"] = UnreadOf(*call.Sender); }

void AddAddress(const Call& call, Document& answer) {
    // Ends with a slash, so a file name can follow directly; ServePicture gets that name as the
    // rest of the path.
    DocumentAt(answer, "setup")["messages_assets_url"] = call.World.Url + std::string(PicturesPath);
}

HttpResponse ServePicture(const HttpCall& call) {
    auto picture = ReadServedFile(ContentFolder() / "messages", call.Rest);
    return picture ? HttpResponse{200, std::move(*picture), "image/png"} : NotFound();
}

const Registered registered{{.Data = "Inbox.json",
                             .Welcome = Welcome,
                             .Advance = Advance,
                             .Tasks = {{"logged/messages/markread", MarkRead}, {"logged/messages/collect", Collect}},
                             .Additions = {{StaticDataTask, AddAddress},
                                           {LoginTask, CountUnread},
                                           {RestoreTask, CountUnread},
                                           {"logged/messages/markread", CountUnread}},
                             .Paths = {{"GET", PicturesPath, ServePicture}}}};

}  // namespace

}  // namespace Server
