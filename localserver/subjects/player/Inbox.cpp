// The messages of the game's team, and their pictures.
#include "localserver/subjects/player/Rewards.h"
#include "localserver/world/Content.h"
#include "localserver/world/Subject.h"

namespace Server {

namespace {

constexpr std::string_view PicturesPath = "/messages/";
constexpr std::int64_t LifeSeconds = 30 * Day;

// The first of the list is the oldest.
void Welcome(World& world, Player& player, std::int64_t now) {
    const boost::json::array& letters = ListIn(world.Content, "FirstMessages");
    for (std::int64_t i = 0; i < std::ssize(letters); ++i) {
        Document message = letters[i].as_object();
        Add(message, {{"ts", now - (std::ssize(letters) - i) * Hour}, {"exp", now + LifeSeconds}, {"rd", 0}});
        if (message.contains("reward")) message["tkn"] = 0;
        player.Own["player_messages"][Key(i + 1)] = std::move(message);
    }
}

void DropExpired(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) EraseExpired(player.Own["player_messages"], "exp", now);
}

// `change` gets the message of "msg_id", and the answer tells what has become of it.
void ChangeMessage(const Call& call, Document& answer, const auto& change) {
    Document& messages = call.Sender->Own["player_messages"];
    const std::string id = Key(NumberIn(call.Request, "msg_id"));
    if (!messages.contains(id)) return Refuse(answer, "This message is gone.");
    change(DocumentAt(messages, id));
    answer["player_messages"] = Only(messages, {id});
}

void MarkRead(const Call& call, Document& answer) {
    ChangeMessage(call, answer, [](Document& message) { message["rd"] = 1; });
}

void Collect(const Call& call, Document& answer) {
    ChangeMessage(call, answer, [&](Document& message) {
        if (!message.contains("reward") || NumberIn(message, "tkn"))
            return Refuse(answer, "There is nothing to claim.");
        message["tkn"] = 1;
        GrantReward(*call.Sender, DocumentIn(message, "reward"), answer);
    });
}

void CountUnread(const Call& call, Document& answer) {
    std::int64_t unread = 0;
    for (const auto& message : call.Sender->Own["player_messages"])
        unread += !NumberIn(message.value().as_object(), "rd");
    answer["unread_messages"] = unread;
}

void AddAddress(const Call& call, Document& answer) {
    DocumentAt(answer, "setup")["messages_assets_url"] = call.World.Url + std::string(PicturesPath);
}

HttpResponse ServePicture(const HttpCall& call) {
    auto picture = ReadServedFile(ContentFolder() / "messages", call.Rest);
    return picture ? HttpResponse{200, std::move(*picture), "image/png"} : NotFound();
}

const Registered registered{{.Data = "Inbox.json",
                             .Welcome = Welcome,
                             .Advance = DropExpired,
                             .Tasks = {{"logged/messages/markread", MarkRead}, {"logged/messages/collect", Collect}},
                             .Additions = {{StaticDataTask, AddAddress},
                                           {LoginTask, CountUnread},
                                           {RestoreTask, CountUnread},
                                           {"logged/messages/markread", CountUnread}},
                             .Paths = {{"GET", PicturesPath, ServePicture}}}};

}  // namespace

}  // namespace Server
