#include "localserver/subjects/chat/Chat.h"

#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/Subject.h"

#include <deque>
#include <fmt/format.h>

namespace Server {

namespace {

constexpr std::int64_t PageSize = 20, PinSeconds = Day, NanosecondsPerSecond = 1'000'000'000;
constexpr std::size_t MostMessages = 1000;  // of one room
constexpr std::string_view ToAll = "/all ";
constexpr std::string_view NoGuild = "You're not in a guild.", NoMessage = "This message is gone.";

struct Message {
    std::int64_t Id = 0;  // its time in nanoseconds
    PlayerId Sender = 0;
    ChatKind Kind = ChatKind::Normal;
    std::string Text{};
};

// Of a guild's messages to all.
struct Noticeboard {
    std::int64_t CooldownEnd = 0;
    std::optional<Message> Pinned;
    std::int64_t PinTime = 0;
};

struct Chats {
    std::map<ChatRoom, std::deque<Message>> Rooms;  // the oldest message first
    std::map<GuildId, Noticeboard> Noticeboards;
    std::int64_t LastId = 0;
};

std::string KeyOf(const Message& message) { return "_" + Key(message.Id); }

Document Describe(const Message& message, const ChatRoom& room, GuildId reader) {
    Document entry{{"p", message.Sender},
                   {"msg", message.Text},
                   {"t", static_cast<int>(message.Kind)},
                   {"g2", room.First == reader ? room.Second : room.First}};
    if (room.Event != 0) entry["be"] = room.Event;
    if (room.IsTournament) entry["it"] = true;
    return entry;
}

// The reader knows the names of his guild mates only.
void Introduce(const World& world, PlayerId sender, GuildId reader, std::int64_t now, Document& news) {
    if (GuildOf(world, sender) != reader) AddProfile(world, sender, news, now);
}

void AddPage(World& world, const ChatRoom& room, GuildId reader, std::int64_t offset, std::int64_t count,
             std::int64_t now, Document& news) {
    const auto& rooms = world.State<Chats>().Rooms;
    const auto found = rooms.find(room);
    if (found == rooms.end() || !room.IsOpenTo(reader)) return;
    const std::deque<Message>& messages = found->second;
    const std::int64_t end = std::ssize(messages) - std::max<std::int64_t>(offset, 0);
    for (std::int64_t i = std::max<std::int64_t>(end - count, 0); i < end; ++i) {
        DocumentAt(news, "chat")[KeyOf(messages[i])] = Describe(messages[i], room, reader);
        Introduce(world, messages[i].Sender, reader, now, news);
    }
}

void AddNoticeboard(World& world, GuildId guild, std::int64_t now, Document& news) {
    const Noticeboard& board = world.State<Chats>().Noticeboards[guild];
    Document pinned;
    if (board.Pinned) {
        Document entry = Describe(*board.Pinned, ChatRoom::Of(guild), guild);
        entry["pin"] = board.PinTime;
        pinned[KeyOf(*board.Pinned)] = std::move(entry);
        Introduce(world, board.Pinned->Sender, guild, now, news);
    }
    news["chat_pinned"] = std::move(pinned);
    if (guild == 0) return;
    Add(DocumentAt(DocumentAt(news, "guilds"), Key(guild)),
        {{"all_msg_ts", board.CooldownEnd},
         {"pin_msg", board.Pinned ? Key(board.Pinned->Id) : ""},
         {"pin_exp", board.Pinned ? board.PinTime + PinSeconds : 0}});
}

// He who has asked hears it in his answer.
void TellNoticeboard(World& world, GuildId guild, std::int64_t now, PlayerId except = 0) {
    Document news;
    AddNoticeboard(world, guild, now, news);
    TellGuild(world, guild, news, now, except);
}

void Post(World& world, const ChatRoom& room, Message message, std::int64_t now, PlayerId except) {
    Chats& chats = world.State<Chats>();
    message.Id = chats.LastId = std::max(chats.LastId + 1, now * NanosecondsPerSecond);
    std::deque<Message>& messages = chats.Rooms[room];
    messages.push_back(std::move(message));
    if (messages.size() > MostMessages) messages.pop_front();
    for (const auto& [id, player] : world.Players) {
        if (id == except || !room.IsOpenTo(player.Guild())) continue;
        Document news;
        AddPage(world, room, player.Guild(), 0, 1, now, news);
        world.Tell(id, news, now);
    }
}

// ---- Tasks

ChatRoom RoomOf(const Call& call, std::string_view guildKey) {
    const GuildId own = call.Sender->Guild(), other = NumberIn(call.Request, guildKey);
    if (const BattleId event = NumberIn(call.Request, "boss_event_id")) return ChatRoom::OfEvent(event);
    if (other == 0) return ChatRoom::Of(own);
    return NumberIn(call.Request, "is_tournament") ? ChatRoom::OfTournament(own, other)
                                                   : ChatRoom::OfBattle(own, other);
}

const Message* FindMessage(const Call& call, const ChatRoom& room) {
    const auto& rooms = call.World.State<Chats>().Rooms;
    const auto found = rooms.find(room);
    if (found == rooms.end() || !room.IsOpenTo(call.Sender->Guild())) return nullptr;
    const auto message = std::ranges::find(found->second, NumberIn(call.Request, "msg_id"), &Message::Id);
    return message == found->second.end() ? nullptr : &*message;
}

Role RoleOfSender(const Call& call) { return RoleOf(call.World, call.Sender->Guild(), call.Sender->Id()); }

void AddNewest(const Call& call, Document& answer) {
    DocumentAt(answer, "chat");
    for (const auto& [room, messages] : call.World.State<Chats>().Rooms)
        AddPage(call.World, room, call.Sender->Guild(), 0, PageSize, call.Now, answer);
    AddNoticeboard(call.World, call.Sender->Guild(), call.Now, answer);
}

void GetChat(const Call& call, Document& answer) {
    if (!call.Request.contains("offset")) return AddNewest(call, answer);
    DocumentAt(answer, "chat");  // also an empty one: the client waits for it
    AddPage(call.World, RoomOf(call, "guild2Id"), call.Sender->Guild(), NumberIn(call.Request, "offset"), PageSize,
            call.Now, answer);
}

Message SharedIn(const Document& request) {
    std::string name(TextIn(request, "share_name"));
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
    const auto length = std::ranges::count_if(message.Text, [](char byte) { return (byte & 0xC0) != 0x80; });
    if (length == 0 || length > call.World.Setup("chat_max_len"))
        return Refuse(answer, "This message is empty or too long.");

    if (message.Kind == ChatKind::MasterToAll || message.Kind == ChatKind::DeputyToAll) {
        std::int64_t& cooldownEnd = call.World.State<Chats>().Noticeboards[guild].CooldownEnd;
        if (call.Now < cooldownEnd) return Refuse(answer, "It is too early for another message to all.");
        cooldownEnd = call.Now + call.World.Settings.Figures.at("BroadcastSeconds");
        AddNoticeboard(call.World, guild, call.Now, answer);
        TellNoticeboard(call.World, guild, call.Now, call.Sender->Id());
    }
    Post(call.World, room, std::move(message), call.Now, call.Sender->Id());
    AddPage(call.World, room, guild, 0, 1, call.Now, answer);
}

void PinChat(const Call& call, Document& answer) {
    const GuildId guild = call.Sender->Guild();
    if (RoleOfSender(call) != Role::Master) return Refuse(answer, "Only the guild master can pin a message.");
    Noticeboard& board = call.World.State<Chats>().Noticeboards[guild];
    if (NumberIn(call.Request, "pin")) {
        const Message* message = FindMessage(call, ChatRoom::Of(guild));
        if (!message || message->Kind != ChatKind::MasterToAll) return Refuse(answer, "This message cannot be pinned.");
        board.Pinned = *message;
        board.PinTime = call.Now;
    } else {
        board.Pinned.reset();
    }
    AddNoticeboard(call.World, guild, call.Now, answer);
    TellNoticeboard(call.World, guild, call.Now, call.Sender->Id());
}

void TakeDownOldPins(World& world, std::int64_t now) {
    for (auto& [guild, board] : world.State<Chats>().Noticeboards) {
        if (!board.Pinned || now < board.PinTime + PinSeconds) continue;
        board.Pinned.reset();
        TellNoticeboard(world, guild, now);
    }
}

// Into his language. It knows what the world's own people say in foreign tongues; all else comes back as it is.
void TranslateChat(const Call& call, Document& answer) {
    const Message* message = FindMessage(call, RoomOf(call, "guild2_id"));
    if (!message) return Refuse(answer, NoMessage);
    const Document& translations = DocumentIn(DocumentIn(call.World.Content, "ChatTranslations"), message->Text);
    const std::string_view known =
        TextIn(translations, translations.contains(call.Sender->Language) ? call.Sender->Language : "en");
    DocumentAt(answer, "translated_chat")[KeyOf(*message)] =
        Document{{"msg", known.empty() ? std::string_view(message->Text) : known}};
}

const Registered registered{{.Data = "Chat.json",
                             .Advance = TakeDownOldPins,
                             .Tasks = {{"logged/guild/getchat", GetChat},
                                       {"logged/guild/addchat", AddChat},
                                       {"logged/guild/pinchat", PinChat},
                                       {"logged/guild/translatechat", TranslateChat}},
                             .Additions = {{LoginTask, AddNewest}, {RestoreTask, AddNewest}}}};

}  // namespace

void Say(World& world, const ChatRoom& room, PlayerId sender, ChatKind kind, std::string text, std::int64_t now) {
    Post(world, room, {.Sender = sender, .Kind = kind, .Text = std::move(text)}, now, 0);
}

void PinForMaster(World& world, GuildId guild, std::string text, std::int64_t now) {
    Chats& chats = world.State<Chats>();
    Noticeboard& board = chats.Noticeboards[guild];
    if (board.Pinned) return;
    Say(world, ChatRoom::Of(guild), MasterOf(world, guild), ChatKind::MasterToAll, std::move(text), now);
    board.Pinned = chats.Rooms[ChatRoom::Of(guild)].back();
    board.PinTime = now;
    TellNoticeboard(world, guild, now);
}

}  // namespace Server
