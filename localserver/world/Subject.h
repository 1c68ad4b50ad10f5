// One subject of the game as the server plays it: the inbox, the shop, the chat. It stands in a file of its own and
// joins the world with one object there; no list names it. See "Adding a subject" in docs/local-server.md.
//
//     const Registered registered{{.Data = "Inbox.json",
//                                  .Tasks = {{"logged/messages/markread", MarkRead}},
//                                  .Additions = {{LoginTask, CountUnread}}}};
#pragma once
#include "localserver/wire/Http.h"
#include "localserver/world/World.h"

namespace Server {

struct Call {
    Server::World& World;
    Player* Sender;  // never null for a task that begins with "logged/"
    const Document& Request;
    std::int64_t Now;
};

// The answer has its "req_id" and "ts" already. "error" stops the game, and is for what a sound client never asks. What
// can happen in honest play gets "ysmg".
struct Task {
    std::string_view Name;
    void (*Perform)(const Call& call, Document& answer);
};

// Players read `why` in their language, from the "Refusals" of Languages.json.
inline void Refuse(Document& answer, std::string_view why) { answer["ysmg"] = why; }

// The tasks that many subjects add to.
constexpr std::string_view StaticDataTask = "unlogged/getstaticdata";
constexpr std::string_view LoginTask = "logged/player/init";
constexpr std::string_view RestoreTask = "logged/player/backgroundrestore";
constexpr std::string_view AnyTask = "*";

struct Control {
    std::string_view Usage;  // "tutorial <step>": its first word is its name
    bool (*Perform)(World& world, std::string_view argument, std::int64_t now);  // false for a wrong argument
};

struct HttpCall {
    Server::World& World;
    const HttpRequest& Request;
    std::string Rest;  // what follows HttpPath::Start in the path, as sent, without the query
    std::int64_t Now;
};

struct HttpPath {
    std::string_view Method, Start;  // "GET", "/avatars/"
    HttpResponse (*Answer)(const HttpCall& call);
};

// Subjects take their turns stage by stage, so each can count on the work of the stages before its own.
enum class Stage { Players, Looks, Guilds, Battles, Usual, Last };

struct Subject {
    Server::Stage Stage = Stage::Usual;
    std::string_view Data{};  // a file in localserver/data/ that becomes part of World::Content

    void (*Open)(World& world, std::int64_t now) = nullptr;  // once, when the saved players are there
    void (*Welcome)(World& world, Player& newPlayer, std::int64_t now) = nullptr;
    // Called every second, and before a request in a new second. The clock may leap by years, and may go back.
    void (*Advance)(World& world, std::int64_t now) = nullptr;

    std::vector<Task> Tasks{};
    // Each runs after the task of its name, unless that has failed. Any subject may have that task, or none.
    std::vector<Task> Additions{};
    std::vector<Control> Controls{};
    std::vector<HttpPath> Paths{};
};

struct Registered {
    explicit Registered(Subject subject);
};

const std::vector<Subject>& Subjects();  // in the order of their turns

}  // namespace Server
