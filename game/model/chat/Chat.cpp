/*
 * Sorts one pool of messages into conversations, and finds the newest and the unread ones in each.
 * A ChatFilter decides what belongs to a conversation, and the queries share it. After a lost
 * connection, ExpectGap notes where each conversation stopped; OnUpdate later compares that with
 * what the server sends and drops old messages that no longer join up.
 */
#include "game/model/chat/Chat.h"

#include <algorithm>

namespace Velmora {

bool ChatFilter::operator()(const Bridge::ChatEntry& entry) const {
    // Messages of an event are kept out even if the guild matches. Otherwise those with a Guild2Id
    // of 0 would show up in the own guild's chat.
    if (OtherGuildId)
        return entry.Guild2Id.Value == *OtherGuildId && entry.EventId.Value == 0 &&
               entry.IsTournament.Value == IsTournament;
    // Without the check for presence, a filter for event 0 could match messages that name no
    // event.
    return EventId && entry.EventId.Present() && entry.EventId.Value == *EventId;
}

}  // namespace Velmora

namespace Velmora::Bridge {

namespace {

std::uint64_t TimeOf(const std::shared_ptr<ChatEntry>& entry) { return entry->Id.TimestampNano; }

auto RoomOf(const ChatEntry& entry) {
    return std::tuple(entry.Guild2Id.Value, entry.EventId.Value, entry.IsTournament.Value);
}

std::shared_ptr<ChatEntry> Newest(const std::vector<std::shared_ptr<ChatEntry>>& entries) {
    return entries.empty() ? nullptr : *std::ranges::max_element(entries, {}, TimeOf);
}

}  // namespace

std::vector<std::shared_ptr<ChatEntry>> Chat::GetAll(const ChatFilter& conversation) const {
    auto entries = FindAll(conversation);
    // Messages with equal times keep the order in which FindAll gave them.
    std::ranges::stable_sort(entries, {}, TimeOf);
    return entries;
}

std::shared_ptr<ChatEntry> Chat::GetLastMessage(const ChatFilter& conversation) const {
    return Newest(FindAll(conversation));
}

int Chat::GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, const ChatFilter& conversation,
                                 std::int64_t myPlayerId) const {
    int count = 0;
    for (const auto& [key, entry] : *this)
        if (conversation(*entry) && entry->IsUnread(lastMessageTimestamp, myPlayerId)) ++count;
    return count;
}

std::shared_ptr<ChatEntry> Chat::GetAnyLastMessage(OptionalId guildId1, OptionalId guildId2) const {
    // A guild that is not given leaves its filter empty, which matches nothing. An id of 0 only
    // repeats the own guild, and the "or" below takes no message twice.
    const ChatFilter own{.OtherGuildId = 0}, first{.OtherGuildId = guildId1}, second{.OtherGuildId = guildId2};
    return Newest(FindAll([&](const ChatEntry& entry) { return own(entry) || first(entry) || second(entry); }));
}

int Chat::GetAnyUnreadMessagesCount(const ChatReadMarks& lastMessageTimestamps,
                                    const ChatReadMarks& lastEventMessageTimestamps, OptionalId guildId1,
                                    OptionalId guildId2, OptionalId eventId, std::int64_t myPlayerId,
                                    OptionalId tournamentGuild) const {
    // Guilds and events have separate marks, since the same number may name one of each. A
    // conversation without a mark counts from 0, so everything that others wrote there is unread.
    const auto unread = [&](const ChatFilter& conversation) {
        const ChatReadMarks& marks = conversation.EventId ? lastEventMessageTimestamps : lastMessageTimestamps;
        const auto mark = marks.find(conversation.EventId.value_or(conversation.OtherGuildId.value_or(0)));
        return GetUnreadMessagesCount(mark == marks.end() ? 0 : mark->second, conversation, myPlayerId);
    };
    int count = unread({.OtherGuildId = 0});
    // An id of 0 has to be skipped: it would count the own guild's chat again and turn 3 unread
    // messages into 6.
    if (guildId1.value_or(0) != 0) count += unread({.OtherGuildId = guildId1});
    if (guildId2.value_or(0) != 0) count += unread({.OtherGuildId = guildId2});
    if (eventId.value_or(0) != 0) count += unread({.EventId = eventId});
    if (tournamentGuild.value_or(0) != 0) count += unread({.OtherGuildId = tournamentGuild, .IsTournament = true});
    return count;
}

void Chat::ExpectGap() {
    for (const auto& [key, entry] : *this) {
        Gap& gap = _gaps[RoomOf(*entry)];
        // A second loss before anything new has come keeps the later start. Conversations without
        // messages get no gap, as they have nothing to drop.
        gap.Start = std::max(gap.Start, TimeOf(entry));
    }
}

void Chat::OnUpdate(Change change) {
    // Only the server's updates can close a gap; a change by the client says nothing about what
    // was missed.
    if (_gaps.empty() || change == Change::ByClient) return;
    // Finds the oldest message that came with this update in each conversation. If the gap starts
    // at 100 and 150 and 160 arrive, End is 150 and everything up to 100 goes. If 90 and 120
    // arrive, End is 90, the messages overlap and all stay.
    for (const auto& [key, entry] : *this)
        if (const auto gap = _gaps.find(RoomOf(*entry)); gap != _gaps.end() && entry->CameWith(*this))
            gap->second.End = std::min(gap->second.End, TimeOf(entry));
    // Removal waits until the loop has seen all entries, because End may still fall until then.
    RemoveIf([this](const ChatEntry& entry) {
        const auto gap = _gaps.find(RoomOf(entry));
        return gap != _gaps.end() && gap->second.HidesMessages() && entry.Id.TimestampNano <= gap->second.Start;
    });
    // A conversation that got nothing keeps its gap open for a later update.
    std::erase_if(_gaps, [](const auto& gap) { return gap.second.HasEnded(); });
}

std::shared_ptr<ChatEntry> ChatPinnedMessage::Get() const {
    // Newest goes by when the message was written, not by when it was pinned.
    const auto newest = Newest(Values());
    return newest && newest->PinnedTimestamp.Value > 0 ? newest : nullptr;
}

void TranslatedChatEntry::List(Members& members) { members("msg", Message); }

std::shared_ptr<TranslatedChatEntry> TranslatedChat::GetTranslated(const ChatEntry& entry) const {
    // ChatKey has cut off the "_" that the map's keys carry, so it is put back: 17 is looked up as
    // "_17".
    return Find('_' + std::to_string(entry.Id.TimestampNano));
}

}  // namespace Velmora::Bridge
