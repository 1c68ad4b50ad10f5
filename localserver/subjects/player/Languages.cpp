// The player's language, and the texts that replace or complete those of the client.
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

void NoteLanguage(const Call& call, Document&) { call.Sender->Language = TextIn(call.Request, "player_lang"); }

// Only a player who has just chosen another language asks for its texts alone.
void NoteChosenLanguage(const Call& call, Document&) {
    if (call.Sender) call.Sender->Language = TextIn(call.Request, "lang");
}

const Registered registered{
    {.Data = "Languages.json",
     .Tasks = {{"unlogged/getclientstrings", AddTexts}},
     .Additions = {
         {StaticDataTask, AddTexts}, {LoginTask, NoteLanguage}, {"unlogged/getclientstrings", NoteChosenLanguage}}}};

}  // namespace

}  // namespace Server
