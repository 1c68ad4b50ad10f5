/*
 * Keeps the messages of guild, battle, tournament and event rooms in one map ordered by id, and
 * serves them to players in pages. Messages from clients and from the game itself meet in Post,
 * which numbers and stores a message, trims its room and pushes the news to the players who may
 * hear it. A player whose request caused the message is left out of that push and reads it in the
 * answer. Beside the messages stands a noticeboard for a guild, with a cooldown and a pinned copy;
 * callers change the board first and tell it afterwards.
 */
#include "localserver/subjects/chat/Chat.h"

#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/chat/Chatter.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>
#include <ranges>

namespace Server {

namespace {

constexpr std::int64_t PageSize = 20, PinSeconds = Day, NanosecondsPerSecond = 1'000'000'000;
constexpr std::int64_t MostMessages = 200;  // of one room
constexpr std::int64_t OpponentsSeconds = 7 * Day;
constexpr std::string_view ToAll = "/all ";
constexpr std::string_view NoGuild = "You're not in a guild.", NoMessage = "This message is gone.";

struct Message {
    std::int64_t Id = 0;  // its time in nanoseconds
    ChatRoom Room{};
    PlayerId Sender = 0;
    ChatKind Kind = ChatKind::Normal;
    std::string Text{};
    mutable bool IsSaved = false;
};
BOOST_DESCRIBE_STRUCT(Message, (), (Id, Room, Sender, Kind, Text))

// The state of a guild's messages to all.
struct Noticeboard {
    std::int64_t CooldownEnd = 0;
    // A copy, so the pin stays readable after Post has dropped the message itself from a full
    // room.
    Message Pinned;  // its Id is 0 while there is none
    std::int64_t PinTime = 0;
};
BOOST_DESCRIBE_STRUCT(Noticeboard, (), (CooldownEnd, Pinned, PinTime))

struct Chats {
    static constexpr std::string_view Name = "chats";

    std::map<std::int64_t, Message> Messages;  // of all rooms, by id, so the oldest come first
    std::map<GuildId, Noticeboard> Noticeboards;
};
BOOST_DESCRIBE_STRUCT(Chats, (), (Messages, Noticeboards))

// The newest first.
auto MessagesIn(const World& world, const ChatRoom& room) {
    // The room is captured by value because the view is read after this function has returned. The
    // view walks the messages of all rooms and lets one room's through, and it must not outlive
    // the map.
    return world.State<Chats>().Messages | std::views::values | std::views::reverse |
           std::views::filter([room](const Message& message) { return message.Room == room; });
}

std::string KeyOf(const Message& message) { return "_" + Key(message.Id); }

Document Describe(const Message& message, GuildId reader) {
    const ChatRoom& room = message.Room;
    // "g2" is the other guild as the reader sees it. In the room of guilds 3 and 7, guild 3 reads
    // 7 and guild 7 reads 3. In a guild's own room and in an event's room it is 0.
    Document entry{{"p", message.Sender},
                   {"msg", message.Text},
                   {"t", static_cast<int>(message.Kind)},
                   {"g2", room.First == reader ? room.Second : room.First}};
    if (room.Event != 0) entry["be"] = room.Event;
    if (room.IsTournament) entry["it"] = true;
    return entry;
}

// Readers know only the names of their guild mates.
void Introduce(const World& world, PlayerId sender, GuildId reader, std::int64_t now, Document& news) {
    if (GuildOf(world, sender) != reader) AddProfile(world, sender, news, now);
}

// Adds up to `count` messages of a room, skipping the `offset` newest. Offset 20 and count 20 give
// the 21st to the 40th newest. A reader whose guild may not hear the room, or who has no guild,
// gets nothing, so callers need not check that first.
void AddPage(World& world, const ChatRoom& room, GuildId reader, std::int64_t offset, std::int64_t count,
             std::int64_t now, Document& news) {
    if (!room.IsOpenTo(reader)) return;
    std::vector<const Message*> page;
    for (const Message& message :
         MessagesIn(world, room) | std::views::drop(std::max<std::int64_t>(offset, 0)) | std::views::take(count))
        page.push_back(&message);
    // The page was gathered from the newest back. It is turned round here so that the oldest
    // message enters the document first.
    for (const Message* message : std::views::reverse(page)) {
        DocumentAt(news, "chat")[KeyOf(*message)] = Describe(*message, reader);
        Introduce(world, message->Sender, reader, now, news);
    }
}

// Writes the guild's pin and cooldown into the news. The empty "chat_pinned" is sent too, since
// that is how a client learns that a pin has gone. Looking up the board creates a blank one for a
// guild that had none.
void AddNoticeboard(World& world, GuildId guild, std::int64_t now, Document& news) {
    const Noticeboard& board = world.State<Chats>().Noticeboards[guild];
    const bool hasPin = board.Pinned.Id != 0;
    Document pinned;
    if (hasPin) {
        Document entry = Describe(board.Pinned, guild);
        entry["pin"] = board.PinTime;
        pinned[KeyOf(board.Pinned)] = std::move(entry);
        Introduce(world, board.Pinned.Sender, guild, now, news);
    }
    news["chat_pinned"] = std::move(pinned);
    // A player without a guild gets the empty pin list, but no entry among the guilds.
    if (guild == 0) return;
    Add(DocumentAt(DocumentAt(news, "guilds"), Key(guild)), {{"all_msg_ts", board.CooldownEnd},
                                                             {"pin_msg", hasPin ? Key(board.Pinned.Id) : ""},
                                                             {"pin_exp", hasPin ? board.PinTime + PinSeconds : 0}});
}

// `except` has asked, and hears it in the answer.
void TellNoticeboard(World& world, GuildId guild, std::int64_t now, PlayerId except = 0) {
    Document news;
    AddNoticeboard(world, guild, now, news);
    TellGuild(world, guild, news, now, except);
}

// Gives the message's id.
std::int64_t Post(World& world, const ChatRoom& room, Message message, std::int64_t now, PlayerId except) {
    // The ids are collected before the new message is stored, so the front is the newest earlier
    // one and the back is the one to drop from a full room.
    std::vector<std::int64_t> known;  // the newest first
    for (const Message& earlier : MessagesIn(world, room)) known.push_back(earlier.Id);
    auto& messages = world.State<Chats>().Messages;
    // The id must exceed those already in the room, or the message would not come out as its
    // newest. If the newest id is 5'000'000'000 and `now` is 5, the new one becomes 5'000'000'001.
    // The loop below then steps over ids taken by other rooms, as all rooms share the map.
    message.Id = std::max(now * NanosecondsPerSecond, known.empty() ? 0 : known.front() + 1);
    while (messages.contains(message.Id)) ++message.Id;
    message.Room = room;
    const std::int64_t posted = message.Id;
    messages.emplace(posted, std::move(message));
    // `known` does not count the new message. With 200 earlier ones the oldest goes, and the room
    // stays at 200.
    if (std::ssize(known) >= MostMessages) messages.erase(known.back());
    for (const auto& [id, player] : world.Players) {
        if (id == except || !room.IsOpenTo(player.Guild())) continue;
        Document news;
        // A page of one holds exactly the message just posted, because its id is the highest of
        // the room. It is described anew for each player, as "g2" and the profiles depend on the
        // reader's guild.
        AddPage(world, room, player.Guild(), 0, 1, now, news);
        world.Tell(id, news, now);
    }
    return posted;
}

// ---- Tasks

ChatRoom RoomOf(const Call& call, std::string_view guildKey) {
    // The key is a parameter because requests name the other guild differently: getchat sends
    // "guild2Id", addchat and translatechat send "guild2_id". An event outranks the other guild,
    // and without either the room is the sender's own.
    const GuildId own = call.Sender->Guild(), other = NumberIn(call.Request, guildKey);
    if (const BattleId event = NumberIn(call.Request, "boss_event_id")) return ChatRoom::OfEvent(event);
    if (other == 0) return ChatRoom::Of(own);
    return NumberIn(call.Request, "is_tournament") ? ChatRoom::OfTournament(own, other)
                                                   : ChatRoom::OfBattle(own, other);
}

// Looks up the requested message, but gives null unless it stands in the expected room and the
// sender's guild may hear that room. Knowing an id is thus not enough to read a message. The
// pointer leads into the map and holds until the message is erased.
const Message* FindMessage(const Call& call, const ChatRoom& room) {
    const auto& messages = std::as_const(call.World).State<Chats>().Messages;
    const auto found = messages.find(NumberIn(call.Request, "msg_id"));
    const bool isHeard = found != messages.end() && found->second.Room == room && room.IsOpenTo(call.Sender->Guild());
    return isHeard ? &found->second : nullptr;
}

Role RoleOfSender(const Call& call) { return RoleOf(call.World, call.Sender->Guild(), call.Sender->Id()); }

void AddNewest(const Call& call, Document& answer) {
    // Creates the entry even if no room has anything for this player.
    DocumentAt(answer, "chat");
    std::set<ChatRoom> rooms;
    // Rooms have no list of their own, so they are gathered from the messages. AddPage then passes
    // over those closed to the sender, and each of the others adds up to 20 messages.
    for (const auto& [id, message] : std::as_const(call.World).State<Chats>().Messages) rooms.insert(message.Room);
    for (const ChatRoom& room : rooms) AddPage(call.World, room, call.Sender->Guild(), 0, PageSize, call.Now, answer);
    AddNoticeboard(call.World, call.Sender->Guild(), call.Now, answer);
}

void GetChat(const Call& call, Document& answer) {
    if (!call.Request.contains("offset")) return AddNewest(call, answer);
    DocumentAt(answer, "chat");  // even if it stays empty: the client waits for it
    AddPage(call.World, RoomOf(call, "guild2Id"), call.Sender->Guild(), NumberIn(call.Request, "offset"), PageSize,
            call.Now, answer);
}

Message SharedIn(const Document& request) {
    std::string name(TextIn(request, "share_name"));
    // A comma within the name would shift the fields that follow it.
    std::ranges::replace(name, ',', ' ');
    const bool isCrit = TextIn(request, "share_info") == "crit";
    const std::string shields = isCrit ? Key(NumberIn(request, "share_shields")) + "," : "";
    return {
        .Kind = isCrit ? ChatKind::Crit : ChatKind::Line,
        .Text = fmt::format("{},{},{}{},{}", NumberIn(request, "share_battle_id"), NumberIn(request, "share_line_no"),
                            shields, name, NumberIn(request, "share_guild2_id"))};
}

Message WrittenIn(const Call& call, const ChatRoom& room) {
    const std::string_view text = TextIn(call.Request, "msg");
    const Role role = RoleOfSender(call);
    // The prefix counts only for a deputy or higher, and only in the guild's own room. There "/all
    // hi" from the master becomes "hi" of the kind MasterToAll. From anybody else, or in another
    // room, it stays a normal message with the prefix in its text.
    if (!text.starts_with(ToAll) || role < Role::Deputy || room != ChatRoom::Of(call.Sender->Guild()))
        return {.Text = std::string(text)};
    return {.Kind = role == Role::Master ? ChatKind::MasterToAll : ChatKind::DeputyToAll,
            .Text = std::string(text.substr(ToAll.size()))};
}

void AddChat(const Call& call, Document& answer) {
    const GuildId guild = call.Sender->Guild();
    if (guild == 0) return Refuse(answer, NoGuild);
    const ChatRoom room = RoomOf(call, "guild2_id");
    Message message = call.Request.contains("share_info") ? SharedIn(call.Request) : WrittenIn(call, room);
    message.Sender = call.Sender->Id();
    // Counts characters, not bytes: in UTF-8 the continuation bytes have the form 10xxxxxx and are
    // left out, so "é" with its two bytes counts as one. A bare "/all " from the master has lost
    // its prefix by now and is refused as empty.
    const auto length = std::ranges::count_if(message.Text, [](char byte) { return (byte & 0xC0) != 0x80; });
    if (length == 0 || length > call.World.Setup("chat_max_len"))
        return Refuse(answer, "This message is empty or too long.");

    if (message.Kind == ChatKind::MasterToAll || message.Kind == ChatKind::DeputyToAll) {
        // Checked after the length, so a refused text does not start the cooldown. The reference
        // leads into the stored board, and the new end must be set before the two calls below
        // describe that board.
        std::int64_t& cooldownEnd = call.World.State<Chats>().Noticeboards[guild].CooldownEnd;
        if (call.Now < cooldownEnd) return Refuse(answer, "It is too early for another message to all.");
        cooldownEnd = call.Now + call.World.Settings.Figures.at("BroadcastSeconds");
        AddNoticeboard(call.World, guild, call.Now, answer);
        TellNoticeboard(call.World, guild, call.Now, call.Sender->Id());
    }
    Post(call.World, room, std::move(message), call.Now, call.Sender->Id());
    // The sender was left out of the push and reads the message here, as the newest of the room.
    AddPage(call.World, room, guild, 0, 1, call.Now, answer);
}

void PinChat(const Call& call, Document& answer) {
    const GuildId guild = call.Sender->Guild();
    if (RoleOfSender(call) != Role::Master) return Refuse(answer, "Only the guild master can pin a message.");
    Noticeboard& board = call.World.State<Chats>().Noticeboards[guild];
    if (NumberIn(call.Request, "pin")) {
        const Message* message = FindMessage(call, ChatRoom::Of(guild));
        // Only the master's own messages to all can be pinned; those of a deputy have another kind
        // and are refused.
        if (!message || message->Kind != ChatKind::MasterToAll) return Refuse(answer, "This message cannot be pinned.");
        board.Pinned = *message;
        board.PinTime = call.Now;
    } else {
        // A blank message has the id 0, which stands for no pin.
        board.Pinned = {};
    }
    AddNoticeboard(call.World, guild, call.Now, answer);
    TellNoticeboard(call.World, guild, call.Now, call.Sender->Id());
}

// Removes the messages that no player can hear, and those that opponents have exchanged long ago.
void Open(World& world, std::int64_t now) {
    const auto& battles = std::as_const(world).State<League>().Battles;
    std::erase_if(world.State<Chats>().Messages, [&](const auto& entry) {
        const ChatRoom& room = entry.second.Room;
        // An event's messages live as long as its battle is in the league. This has to come first,
        // since an event's room is open to any guild and would pass the last test as long as one
        // player has a guild.
        if (room.Event != 0) return !battles.contains(room.Event);
        // Ids are times in nanoseconds, so the age can be read from the map's key.
        if (room.Second != 0 && entry.first < (now - OpponentsSeconds) * NanosecondsPerSecond) return true;
        return std::ranges::none_of(world.Players, [&](const auto& one) { return room.IsOpenTo(one.second.Guild()); });
    });
}

void TakeDownOldPins(World& world, std::int64_t now) {
    for (const auto& [guild, known] : std::as_const(world).State<Chats>().Noticeboards) {
        if (known.Pinned.Id == 0 || now < known.PinTime + PinSeconds) continue;
        // The key exists already, so this lookup adds nothing to the map that the loop is walking
        // through.
        world.State<Chats>().Noticeboards[guild].Pinned = {};
        TellNoticeboard(world, guild, now);
    }
}

// Gives a message in the player's language.
void TranslateChat(const Call& call, Document& answer) {
    const Message* message = FindMessage(call, RoomOf(call, "guild2_id"));
    if (!message) return Refuse(answer, NoMessage);
    DocumentAt(answer, "translated_chat")[KeyOf(*message)] =
        Document{{"msg", TranslateLine(call.World, message->Text, call.Sender->Language)}};
}

const Registered registered{{.Data = "Chat.json",
                             .Open = Open,
                             .Advance = TakeDownOldPins,
                             .Tasks = {{"logged/guild/getchat", GetChat},
                                       {"logged/guild/addchat", AddChat},
                                       {"logged/guild/pinchat", PinChat},
                                       {"logged/guild/translatechat", TranslateChat}},
                             .Additions = {{LoginTask, AddNewest}, {RestoreTask, AddNewest}}}};

}  // namespace

bool IsSilent(const World& world, const ChatRoom& room) { return MessagesIn(world, room).empty(); }

// `now` becomes the message's time and may lie in the past, as it does when earlier talk is filled
// in. The last argument of Post is 0, so no player is left out of the push.
void Say(World& world, const ChatRoom& room, PlayerId sender, ChatKind kind, std::string text, std::int64_t now) {
    Post(world, room, {.Sender = sender, .Kind = kind, .Text = std::move(text)}, now, 0);
}

void PinForMaster(World& world, GuildId guild, std::string text, std::int64_t now) {
    Chats& chats = world.State<Chats>();
    Noticeboard& board = chats.Noticeboards[guild];
    if (board.Pinned.Id != 0) return;
    const Message message{.Sender = MasterOf(world, guild), .Kind = ChatKind::MasterToAll, .Text = std::move(text)};
    // The stored message is read back because Post has filled in its id and room. The local one
    // still has the id 0 and would count as no pin. The guild's cooldown stays untouched.
    board.Pinned = chats.Messages.at(Post(world, ChatRoom::Of(guild), message, now, 0));
    board.PinTime = now;
    TellNoticeboard(world, guild, now);
}

}  // namespace Server
