#pragma once
#include "game/model/chat/Chat.h"

#include <array>

namespace Velmora {

// The chat screen's tabs, by their index.
enum class ChatTabType { MyGuildChat, Guild1Chat, Guild2Chat, EventChat, TournamentChat };

using ChatMessage = std::shared_ptr<Bridge::ChatEntry>;  // null: none

// Whom one talks to, for the model's questions and for requests. Only this class knows which stored setting holds a
// conversation's marks. One that does not exist has no messages, nothing to open or to greet, and stores nothing.
struct Conversation : ChatFilter {
    static Conversation Own() { return {{.OtherGuildId = 0}}; }

    bool operator==(const Conversation& other) const;
    bool Exists() const { return OtherGuildId || EventId; }
    bool IsOwn() const { return OtherGuildId == 0; }

    std::vector<ChatMessage> Messages() const;  // the oldest first
    ChatMessage LastMessage() const;
    int UnreadCount() const;

    std::uint64_t LastRead() const;
    void MarkRead(std::uint64_t message) const;
    bool WasOpened() const;  // the own guild's always was
    void MarkOpened() const;
    bool HasGreeted() const;  // or there is nobody to greet: without a guild nobody hears the player
    void MarkGreeted(bool hasGreeted = true) const;
};

// The conversation of each tab.
class Conversations {
public:
    static Conversations Current();  // by the player's guild, its battles and the server's time

    bool operator==(const Conversations&) const = default;
    const Conversation& operator[](ChatTabType tab) const { return _byTab.at(static_cast<std::size_t>(tab)); }
    bool IsAnyNew() const;  // never opened
    int UnreadCount() const;

    // These drop the marks of former partners: of opponents only while there are two, and of events and tournaments
    // while there is one. So a model that is still being filled costs no mark.
    void ForgetFormerGreetings() const;
    void ForgetFormerOpenings() const;

private:
    std::vector<std::vector<Conversation>> WholeKinds() const;

    std::array<Conversation, 5> _byTab{Conversation::Own()};
};

}  // namespace Velmora
