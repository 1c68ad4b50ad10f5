// The texts that a client gets from the server, in place of its own or for a language that it lacks.
#include "localserver/world/Subject.h"

namespace Server {

namespace {

void AddTexts(const Call& call, Document& answer) {
    const std::string_view language = TextIn(call.Request, "lang");
    Document& strings = DocumentAt(answer, "static_clientstrings");
    strings = DocumentIn(call.World.StaticData, "static_clientstrings");
    for (const auto& [tag, text] : DocumentIn(DocumentIn(call.World.Content, "ClientStrings"), language))
        DocumentAt(strings, tag)[language] = text;
}

const Registered registered{{.Data = "Languages.json",
                             .Tasks = {{"unlogged/getclientstrings", AddTexts}},
                             .Additions = {{StaticDataTask, AddTexts}}}};

}  // namespace

}  // namespace Server
