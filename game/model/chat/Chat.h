// The messages of all conversations, the pinned one, and translations. Queries give null for "none".
#pragma once
#include "game/model/chat/ChatEntry.h"

#include <map>

namespace Velmora {

// Picks the messages of one conversation. The event counts only if no guild is given. Without either it picks nothing.
//
//     {.OtherGuildId = 0}                           the own guild
//     {.OtherGuildId = 20}                          with the opponent of a battle
//     {.OtherGuildId = 20, .IsTournament = true}    with the opponent in a tournament
//     {.EventId = 5}                                a boss event
struct ChatFilter {
    bool operator()(const Bridge::ChatEntry& entry) const;

    std::optional<std::int64_t> OtherGuildId = std::nullopt;
    std::optional<std::int64_t> EventId = std::nullopt;
    bool IsTournament = false;
};

// The TimestampNano of the last message that the player has read, by other guild (0 is the own one) or by event.
using ChatReadMarks = std::map<std::int64_t, std::uint64_t>;

}  // namespace Velmora

namespace Velmora::Bridge {

class Chat : public Map<std::string, ChatEntry> {
public:
    using OptionalId = std::optional<std::int64_t>;

    static ChatFilter GetValidMessageFunc(OptionalId otherGuildId, OptionalId eventId, bool isTournament) {
        return {otherGuildId, eventId, isTournament};
    }

    std::vector<std::shared_ptr<ChatEntry>> GetAll(const ChatFilter& conversation) const;  // the oldest first
    std::shared_ptr<ChatEntry> GetLastMessage(const ChatFilter& conversation) const;
    // What others have written after `lastMessageTimestamp`, in nanoseconds.
    int GetUnreadMessagesCount(std::uint64_t lastMessageTimestamp, const ChatFilter& conversation,
                               std::int64_t myPlayerId) const;

    // These two look through the own guild's chat and the conversations that are named. An id of 0 names none.
    std::shared_ptr<ChatEntry> GetAnyLastMessage(OptionalId guildId1, OptionalId guildId2) const;
    int GetAnyUnreadMessagesCount(const ChatReadMarks& lastMessageTimestamps,
                                  const ChatReadMarks& lastEventMessageTimestamps, OptionalId guildId1,
                                  OptionalId guildId2, OptionalId eventId, std::int64_t myPlayerId,
                                  OptionalId tournamentGuild) const;

    // Call this when the connection is lost, since what is written meanwhile never arrives. The next messages of a
    // conversation then replace the old ones, unless they reach back to them. So no conversation has a gap in it.
    void ExpectGap();

protected:
    void OnUpdate(Change) override;

private:
    struct Gap {
        bool HasEnded() const { return End != StillOpen; }
        bool HidesMessages() const { return HasEnded() && Start < End; }

        static constexpr std::uint64_t StillOpen = ~0ull;
        std::uint64_t Start = 0, End = StillOpen;  // the last message before it, and the first one that came after it
    };
    std::map<std::tuple<std::int64_t, std::int64_t, bool>, Gap> _gaps;  // by other guild, event and tournament
};

// The server never says that a message is no longer pinned: it leaves it out. So each update is the whole list.
class ChatPinnedMessage : public Map<std::string, ChatEntry> {
public:
    std::shared_ptr<ChatEntry> Get() const;  // the newest, if that one is still pinned

protected:
    void OnUpdate(Change) override { ClearWhenKeysAreDifferentOnce = true; }
};

class TranslatedChatEntry : public Entity {
public:
    Primitive<std::string> Message;

protected:
    void List(Members& members) override;
};

// By the key of the message that was translated.
class TranslatedChat : public Map<std::string, TranslatedChatEntry> {
public:
    std::shared_ptr<TranslatedChatEntry> GetTranslated(const ChatEntry& entry) const;
};

}  // namespace Velmora::Bridge
