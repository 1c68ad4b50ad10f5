/*
 * Answers questions about one conversation from the model and keeps its marks (read, opened,
 * greeted) in the local settings. The conversation's kind picks the setting and KeyOf picks the
 * entry in it, after HasMarks has made sure that there is something to mark.
 * Conversations::Current builds the set for the tabs from the battle log, and the Forget methods
 * drop marks of conversations outside that set.
 */
#include "client/guild/chat/Conversation.h"

#include "client/shell/GameServices.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

using GameServices::Data;
using GameServices::LocalData;

namespace {

// The key under which its marks are stored.
std::int64_t KeyOf(const Conversation& conversation) {
    // An event's id comes first, then the other guild's, and the own guild has 0. A battle and a
    // tournament against guild 77 both give 77. Their openings and greetings lie in separate
    // settings, while their read marks share one.
    return conversation.EventId.value_or(conversation.OtherGuildId.value_or(0));
}

// The helpers below that pick a setting use LocalData() untested, so their callers check this
// first.
bool HasMarks(const Conversation& conversation) { return conversation.Exists() && LocalData(); }

auto& ReadMarksOf(const Conversation& conversation) {
    return conversation.EventId ? LocalData()->ChatLastReadEventMessages : LocalData()->ChatLastReadMessages;
}

auto& OpeningsOf(const Conversation& conversation) {
    if (conversation.EventId) return LocalData()->SeenEventChatWelcome;
    return conversation.IsTournament ? LocalData()->SeenTournamentChatWelcome : LocalData()->SeenGuildChatWelcome;
}

auto& GreetingsOf(const Conversation& conversation) {
    if (conversation.EventId) return LocalData()->SaidEventChatHello;
    return conversation.IsTournament ? LocalData()->SaidTournamentChatHello : LocalData()->SaidGuildChatHello;
}

template <class Value>
Value EntryOf(const std::map<std::int64_t, Value>& entries, std::int64_t key) {
    const auto entry = entries.find(key);
    return entry == entries.end() ? Value{} : entry->second;
}

std::int64_t KeyIn(std::int64_t id) { return id; }
std::int64_t KeyIn(const std::pair<const std::int64_t, bool>& entry) { return entry.first; }

void KeepOnly(auto& setting, const std::vector<Conversation>& kept) {
    // Marks whose key no kept conversation has are dropped: with 77 and 88 kept, a stored 55 goes.
    // The check before Modify leaves the setting untouched when there is nothing to drop.
    const auto isFormer = [&](const auto& mark) { return std::ranges::count(kept, KeyIn(mark), KeyOf) == 0; };
    if (std::ranges::any_of(setting.Get(), isFormer))
        setting.Modify([&](auto& marks) { std::erase_if(marks, isFormer); });
}

}  // namespace

bool Conversation::operator==(const Conversation& other) const {
    // A missing id and the id 0 compare as different, so a conversation that does not exist never
    // equals the own guild's.
    return OtherGuildId == other.OtherGuildId && EventId == other.EventId && IsTournament == other.IsTournament;
}

std::vector<ChatMessage> Conversation::Messages() const {
    return Data() ? Data()->Chat.GetAll(*this) : std::vector<ChatMessage>();
}

ChatMessage Conversation::LastMessage() const { return Data() ? Data()->Chat.GetLastMessage(*this) : nullptr; }

int Conversation::UnreadCount() const {
    return Data() ? Data()->Chat.GetUnreadMessagesCount(LastRead(), *this, Data()->Player.Id.Value) : 0;
}

std::uint64_t Conversation::LastRead() const {
    return HasMarks(*this) ? EntryOf(ReadMarksOf(*this).Get(), KeyOf(*this)) : 0;
}

void Conversation::MarkRead(std::uint64_t message) const {
    if (HasMarks(*this)) ReadMarksOf(*this).Modify([&](auto& marks) { marks[KeyOf(*this)] = message; });
}

bool Conversation::WasOpened() const {
    return IsOwn() || !HasMarks(*this) || std::ranges::count(OpeningsOf(*this).Get(), KeyOf(*this)) > 0;
}

void Conversation::MarkOpened() const {
    // The check keeps an id from being listed twice and rules out missing settings.
    if (!WasOpened()) OpeningsOf(*this).Modify([this](auto& ids) { ids.push_back(KeyOf(*this)); });
}

bool Conversation::HasGreeted() const {
    const bool hasListeners = Data() && Data()->Player.GuildId.Value != 0;
    if (!HasMarks(*this) || !hasListeners) return true;
    return IsOwn() ? LocalData()->SaidMyChatHello.Get() : EntryOf(GreetingsOf(*this).Get(), KeyOf(*this));
}

void Conversation::MarkGreeted(bool hasGreeted) const {
    // Without a guild HasGreeted() is true, so marking as greeted stores nothing then.
    if (!HasMarks(*this) || HasGreeted() == hasGreeted) return;
    if (IsOwn()) return LocalData()->SaidMyChatHello.Set(hasGreeted);
    GreetingsOf(*this).Modify([&](auto& greetings) { greetings[KeyOf(*this)] = hasGreeted; });
}

// ---- All five

Conversations Conversations::Current() {
    Conversations current;
    if (!Data()) return current;
    const Bridge::BattleLog& battles = Data()->BattleLog;
    const std::int64_t guildId = Data()->Player.GuildId.Value, now = GameServices::GetCurrentTimestamp();
    // A missing optional compares as less than a number, so missing, zero and negative ids alike
    // become none. A 0 let through would mean the own guild.
    const auto unlessZero = [](std::optional<std::int64_t> id) { return id > 0 ? id : std::nullopt; };
    const auto with = [&](std::optional<std::int64_t> guild, bool isTournament) {
        return Conversation{{.OtherGuildId = unlessZero(guild), .IsTournament = isTournament}};
    };
    // The order must match ChatTabType, whose values index this array.
    current._byTab = {Conversation::Own(), with(battles.GetGuildIdForChatTab(guildId, 1, now), false),
                      with(battles.GetGuildIdForChatTab(guildId, 2, now), false),
                      Conversation{{.EventId = unlessZero(battles.GetEventIdForChatTab(now))}},
                      with(battles.GetTournamentGuildIdForChatTab(guildId, now), true)};
    return current;
}

bool Conversations::IsAnyNew() const { return !std::ranges::all_of(_byTab, &Conversation::WasOpened); }

int Conversations::UnreadCount() const {
    if (!Data() || !LocalData()) return 0;
    using enum ChatTabType;
    const Conversations& tabs = *this;
    return Data()->Chat.GetAnyUnreadMessagesCount(
        LocalData()->ChatLastReadMessages.Get(), LocalData()->ChatLastReadEventMessages.Get(),
        tabs[Guild1Chat].OtherGuildId, tabs[Guild2Chat].OtherGuildId, tabs[EventChat].EventId, Data()->Player.Id.Value,
        tabs[TournamentChat].OtherGuildId);
}

// Groups the conversations that share their settings. A group in which one is missing is left out.
std::vector<std::vector<Conversation>> Conversations::WholeKinds() const {
    using enum ChatTabType;
    const Conversations& tabs = *this;
    std::vector<std::vector<Conversation>> kinds{
        {tabs[Guild1Chat], tabs[Guild2Chat]}, {tabs[EventChat]}, {tabs[TournamentChat]}};
    // With just one opponent known the pair is left out, so the other's marks survive. Without
    // local settings HasMarks fails for each kind, and the Forget methods touch nothing.
    std::erase_if(kinds, [](const auto& kind) { return !std::ranges::all_of(kind, HasMarks); });
    return kinds;
}

void Conversations::ForgetFormerGreetings() const {
    // The first conversation picks the setting that its kind shares, but the whole kind is kept.
    // Passing one opponent alone would erase the other's greeting.
    for (const auto& kind : WholeKinds()) KeepOnly(GreetingsOf(kind.front()), kind);
}

void Conversations::ForgetFormerOpenings() const {
    for (const auto& kind : WholeKinds()) KeepOnly(OpeningsOf(kind.front()), kind);
}

}  // namespace Velmora
