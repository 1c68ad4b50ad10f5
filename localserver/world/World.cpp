#include "localserver/world/World.h"

#include "localserver/world/Content.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>
#include <utility>

namespace Server {

namespace {

constexpr std::string_view PlayersPart = "players", SharedPart = "shared", StatesPart = "states";  // of the record

}  // namespace

World::World(WorldSettings settings, Document record, std::int64_t now)
    : Settings(std::move(settings)),
      Content(GatherContent(Settings.Product)),
      StaticData(DocumentIn(Content, "StaticData")),
      Guilds(DocumentIn(Content, "Guilds")),
      Saved(DocumentIn(record, SharedPart)),
      _chance(static_cast<std::uint32_t>(Settings.Seed)),
      _record(std::move(record)) {
    for (const auto& [id, saved] : DocumentIn(_record, PlayersPart)) {
        Player& player = Players[IdOf(id)] = Player::Saved(saved.as_object());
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

boost::json::value World::UpdateRecord() {
    boost::json::value changes, states;
    NoteChange(changes, PlayersPart, UpdateRecordOf(_record[PlayersPart], Players));
    NoteChange(changes, SharedPart, UpdateRecordOf(_record[SharedPart], Saved));
    for (const auto& [kind, state] : _states)
        if (state.Update && !std::exchange(state.IsSaved, true))
            NoteChange(states, state.Name, state.Update(DocumentAt(_record, StatesPart)[state.Name], state.Content));
    NoteChange(changes, StatesPart, std::move(states));
    return changes;
}

void World::Restore(std::string_view state, const std::function<void(const boost::json::value&)>& read) const {
    const auto* saved = DocumentIn(_record, StatesPart).if_contains(state);
    try {
        if (saved) read(*saved);
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format("The saved \"{}\" cannot be read: {}", state, error.what()));
    }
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
