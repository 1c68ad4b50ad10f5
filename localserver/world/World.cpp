#include "localserver/world/World.h"

#include "localserver/world/Content.h"
#include "localserver/world/Subject.h"

#include <utility>

namespace Server {

World::World(WorldSettings settings, SavedGame game, std::int64_t now)
    : Settings(std::move(settings)),
      Content(GatherContent(Settings.Product)),
      StaticData(DocumentIn(Content, "StaticData")),
      Guilds(DocumentIn(Content, "Guilds")),
      Players(std::move(game.Players)),
      Saved(std::move(game.Saved)),
      _chance(static_cast<std::uint32_t>(Settings.Seed)) {
    for (auto& [id, player] : Players) {
        player.Own.AddMissing(DocumentIn(Content, "Belongings"));
        KeepLevel(player);
    }
    for (const Subject& subject : Subjects())
        if (subject.Open) subject.Open(*this, now);
    Advance(now);
    _pushes.clear();  // nobody is connected yet
}

void World::Advance(std::int64_t now) {
    for (const Subject& subject : Subjects())
        if (subject.Advance) subject.Advance(*this, now);
}

Document World::Answer(const Document& request, std::int64_t now) {
    Document answer = EmptyAnswerTo(request, now);
    const std::string_view name = TextIn(request, "task");
    const Call call{*this, SenderOf(request), request, now};
    if (name.starts_with("logged/") && !call.Sender) {
        answer["error"] = "unknown token";
        return answer;
    }
    for (const Subject& subject : Subjects())
        for (const Task& task : subject.Tasks)
            if (task.Name == name) task.Perform(call, answer);
    const std::string_view language = TextIn(request, "lang");
    Translate(answer, language.empty() && call.Sender ? call.Sender->Language : language);
    if (answer.contains("error") || answer.contains("ysmg")) return answer;
    for (const Subject& subject : Subjects())
        for (const Task& addition : subject.Additions)
            if (addition.Name == name || addition.Name == AnyTask) addition.Perform(call, answer);
    return answer;
}

std::vector<Push> World::TakePushes() { return std::exchange(_pushes, {}); }

Player& World::AddPlayer(std::int64_t now) {
    const PlayerId id = Players.empty() ? FirstPlayerId : Players.rbegin()->first + 1;
    Player& player = Players[id] = NewPlayer(*this, id, now);
    for (const Subject& subject : Subjects())
        if (subject.Welcome) subject.Welcome(*this, player, now);
    return player;
}

Player* World::SenderOf(const Document& request) {
    const std::string_view token = TextIn(request, "token");
    for (auto& [id, player] : Players)
        if (!token.empty() && player.Token == token) return &player;
    return nullptr;
}

void World::Tell(PlayerId player, const Document& news, std::int64_t now) {
    Document push{{"ts", now}};
    Add(push, news);
    if (const auto reader = Players.find(player); reader != Players.end()) Translate(push, reader->second.Language);
    _pushes.push_back({player, serialize(push)});
}

// The subjects say in English why something is refused.
void World::Translate(Document& message, std::string_view language) const {
    for (const char* member : {"ysmg", "checkname", "invitation_status", "friend_code_status"}) {
        const Document& translations = DocumentIn(DocumentIn(Content, "Refusals"), TextIn(message, member));
        if (translations.contains(language)) message[member] = TextIn(translations, language);
    }
}

}  // namespace Server
