#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora {

// GmAll and DeputyAll go to all members; LineInfo and CritInfo share a battle line and a critical attack.
enum class ChatMessageType { Normal, Special, GmAll, LineInfo, CritInfo, DeputyAll };
constexpr std::string_view NamesOf(ChatMessageType) { return "Normal Special GmAll LineInfo CritInfo DeputyAll"; }

// A message is known by its time: its key is "_" and the nanoseconds since 1970.
struct ChatKey {
    ChatKey() = default;
    explicit ChatKey(std::string_view key);

    std::int64_t TimestampSeconds() const { return static_cast<std::int64_t>(TimestampNano / 1'000'000'000); }

    std::string Key;                  // without the "_" in front
    std::uint64_t TimestampNano = 0;  // 0 if the key holds no number
};

// What the text of a shared line or attack says. A number that is missing or unreadable is 0.
struct ChatShareInfo {
    bool operator==(const ChatShareInfo&) const = default;

    std::int64_t BattleId = 0;
    int LineIndex = 0;
    int ShieldsCount = 0;
    std::optional<std::string> SharedName = std::nullopt;
    std::int64_t OtherGuildId = 0;
};

}  // namespace Velmora

namespace Velmora::Bridge {

class ChatEntry : public Entity {
public:
    void SetKey(std::string_view key) { Id = ChatKey(key); }  // for an entry that no map has made

    // These read Message, whatever Type says.
    ChatShareInfo GetShareInfoMessage() const;      // "battle,line", with which both forms start
    ChatShareInfo GetLineShareInfoMessage() const;  // "battle,line,name,other guild"
    ChatShareInfo GetCritShareInfoMessage() const;  // "battle,line,shields,name,other guild"

    // `lastRead` is the TimestampNano of the last message that the player has read.
    bool IsUnread(std::uint64_t lastRead, std::int64_t myPlayerId) const {
        return Id.TimestampNano > lastRead && SenderId.Value != myPlayerId;
    }

    ChatKey Id;
    Primitive<std::int64_t> SenderId;
    Primitive<std::string> Message;
    Primitive<ChatMessageType> Type;
    Primitive<std::int64_t> Guild2Id;         // the opponent; 0 in the own guild's chat
    Primitive<std::int64_t> PinnedTimestamp;  // above 0 while it is pinned
    Primitive<std::int64_t> EventId;
    Primitive<bool> IsTournament;

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
