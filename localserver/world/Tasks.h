// What the world does for each task of the client.
#pragma once
#include "localserver/world/World.h"

namespace Server {

struct Call {
    Server::World& World;
    Player* Sender;  // never null for a task that begins with "logged/"
    const Document& Request;
    std::int64_t Now;
};

using Task = void (*)(const Call& call, Document& answer);  // the answer has its "req_id" and "ts" already

Task FindTask(std::string_view name);  // null when it has no answer of its own

}  // namespace Server
