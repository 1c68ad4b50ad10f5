// Applications to guilds. A master of the world's own people says yes after a while, if there is room. To a guild that
// a player leads the world's own people apply, and the player decides.
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/guild/Membership.h"
#include "localserver/wire/Texts.h"

#include <algorithm>
#include <utility>

namespace Server {

namespace {

// Keeps waiting applications to guilds in the saved world until each ends, with the applicant
// taken in or the application dropped. File writes an entry, Drop erases it, and TakeIn drops all
// entries of the applicant before the move; the players who may decide hear of both. Requests come
// in through Apply and Handle, passing time through Advance, and the additions registered at the
// end complete the answers of other tasks. The functions work on copies from ApplicationsWhere, so
// entries can be erased while a caller still goes through its list.
constexpr std::int64_t MostWaiting = 3;  // no more of the world's own people apply then
constexpr std::int64_t LongestMessage = 300;

// A copy of a saved entry, without its message, which Describe takes from the save itself. Drop
// still reads the applicant and the guild after erasing the entry, so this must not become a
// reference into the save.
struct Application {
    std::int64_t Id = 0;
    PlayerId Applicant = 0;
    GuildId Guild = 0;
    std::int64_t Time = 0;
};

// Kept by guild and not by player: if another player becomes master of the same guild, the count
// goes on from where it was.
struct Recruiting {
    std::map<GuildId, std::int64_t> Since;  // its last application, or when a player became its master
};

Document& Saved(World& world) { return world.Saved["applications"]; }  // as in "guild_applications"

template <class Test>
std::vector<Application> ApplicationsWhere(World& world, Test test) {
    std::vector<Application> found;
    for (const auto& [id, entry] : Saved(world)) {
        const Document& saved = entry.as_object();
        const Application application{IdOf(id), NumberIn(saved, "p"), NumberIn(saved, "g"), NumberIn(saved, "ts")};
        if (test(application)) found.push_back(application);
    }
    return found;
}

std::vector<Application> ApplicationsTo(World& world, GuildId guild) {
    return ApplicationsWhere(world, [&](const Application& one) { return one.Guild == guild; });
}

std::vector<Application> ApplicationsOf(World& world, PlayerId id) {
    return ApplicationsWhere(world, [&](const Application& one) { return one.Applicant == id; });
}

// Rests on the order of the values of Role: Deputy and whatever ranks above it pass.
bool Decides(const World& world, const Player& player) {
    return RoleOf(world, player.Guild(), player.Id()) >= Role::Deputy;
}

void TellDeciders(World& world, GuildId guild, const Document& news, std::int64_t now) {
    for (const auto& [id, player] : world.Players)
        if (player.Guild() == guild && Decides(world, player)) world.Tell(id, news, now);
}

// Copies the entry out of the save, so it has to run after the entry is written and before it is
// erased. The applicant's profile goes along with it.
void Describe(World& world, const Application& application, Document& news, std::int64_t now) {
    Add(DocumentAt(news, "guild_applications"), Only(Saved(world), {Key(application.Id)}));
    AddProfile(world, application.Applicant, news, now);
}

void MarkSent(GuildId guild, bool isSent, Document& news) {
    DocumentAt(DocumentAt(news, "guilds"), Key(guild))["application_sent"] = isSent ? 1 : 0;
}

// The counter is saved too and goes up before it is used, so an id is not given out again after
// its application has gone. Checks nothing: Apply and SendApplicant do that first.
std::int64_t File(World& world, PlayerId applicant, GuildId guild, std::string_view message, std::int64_t now) {
    const Application application{++world.Saved.Number("application_id"), applicant, guild, now};
    Saved(world)[Key(application.Id)] = {{"p", applicant}, {"g", guild}, {"ts", now}, {"m", message}};
    Document news;
    Describe(world, application, news, now);
    TellDeciders(world, guild, news, now);
    return application.Id;
}

Document DescribeRemoval(std::int64_t id) {
    Document news;
    DocumentAt(news, "guild_applications")[Key(id)] = Document{{"del", 1}};
    return news;
}

// Also clears the applicant's "application_sent" mark for this guild. The world's own people are
// not among world.Players, so they are passed over there.
void Drop(World& world, const Application& application, std::int64_t now) {
    Saved(world).stable_erase(Key(application.Id));
    TellDeciders(world, application.Guild, DescribeRemoval(application.Id), now);
    Document news;
    MarkSent(application.Guild, false, news);
    if (world.Players.contains(application.Applicant)) world.Tell(application.Applicant, news, now);
}

void DropAllOf(World& world, PlayerId applicant, std::int64_t now) {
    for (const Application& application : ApplicationsOf(world, applicant)) Drop(world, application, now);
}

// Returns the news of the move for the caller to use. Handle names its sender as `untold` and puts
// this news in the answer instead; Advance has nobody to answer and ignores it.
Document TakeIn(World& world, const Application& application, std::int64_t now, PlayerId untold = 0) {
    DropAllOf(world, application.Applicant, now);
    Document news = MoveMember(world, application.Applicant, application.Guild, now, untold);
    if (const auto player = world.Players.find(application.Applicant); player != world.Players.end())
        world.Tell(player->first, {{"player", Only(player->second.Wire, {"id", "guild"})}, {"forceinit", 1}}, now);
    return news;
}

// ---- What the world's own people do

void SendApplicant(World& world, GuildId guild, std::int64_t now) {
    // Counts players' applications as well: with two players and one of the world's own people
    // waiting, nobody else is sent. Players themselves are not held back by this limit.
    if (!HasRoom(world, guild) || std::ssize(ApplicationsTo(world, guild)) >= MostWaiting) return;
    // Guild 0 stands for having no guild, so these are the people who are free to join one.
    std::vector<PlayerId> willing = PresentPeopleOf(world, 0);
    std::erase_if(willing, [&](PlayerId id) {
        // Leaves those who reach the guild's required level, are below its level cap and have no
        // application waiting anywhere. The last condition keeps each of them to one application
        // at a time.
        const std::int64_t level = NumberIn(OwnPerson(world, id), "lvl");
        return level < NumberIn(GuildAt(world, guild), "reqlvl") || !IsBelowLevelCap(world, guild, level) ||
               !ApplicationsOf(world, id).empty();
    });
    if (willing.empty()) return;
    const auto& texts = ListIn(world.Content, "ApplicationTexts");
    const PlayerId applicant = willing[world.Draw(willing.size())];
    // The counter still holds the last id given, so the texts come in turn: with 5 texts and a
    // last id of 7, it is the text at index 2. File raises the counter afterwards.
    const Document& text = texts.at(world.Saved.Number("application_id") % texts.size()).as_object();
    File(world, applicant, guild, WordsOf(world, applicant, text), now);
}

// Whoever gets the right to decide, however that comes about, hears of all that wait. Whoever loses it forgets them.
void FollowRights(World& world, std::int64_t now) {
    for (auto& [id, player] : world.Players) {
        const GuildId guild = Decides(world, player) ? player.Guild() : 0;
        // Stores the new guild and yields the one noted before, 0 if the player could not decide.
        // Comparing guilds, not just the right itself, also catches a deputy who moves straight to
        // deciding for another guild.
        const GuildId former = std::exchange(player.Passing.Number("decides_for"), guild);
        if (former == guild) continue;
        // Present even if no application waits, so that the player gets an empty list and not none
        // at all.
        Document news{{"guild_applications", Document()}};
        for (const Application& application : ApplicationsTo(world, former))
            Merge(news, DescribeRemoval(application.Id));
        for (const Application& application : ApplicationsTo(world, guild)) Describe(world, application, news, now);
        world.Tell(id, news, now);
    }
}

// Rights are brought up to date first, so that a new decider has the whole list before the news of
// this pass. Then applications to guilds led by the world's own people are settled, and last,
// guilds led by players may get an applicant.
void Advance(World& world, std::int64_t now) {
    FollowRights(world, now);
    const std::int64_t seconds = world.Settings.Figures.at("ApplicationSeconds");
    // With ApplicationSeconds at 60, an application from 1000 is due from 1060 on. If a player
    // leads the guild it is never due here and waits for Handle.
    const auto isDue = [&](const Application& one) {
        return one.Time + seconds <= now && !world.Players.contains(MasterOf(world, one.Guild));
    };
    // One at a time, since whoever is taken in withdraws their other applications.
    for (auto due = ApplicationsWhere(world, isDue); !due.empty(); due = ApplicationsWhere(world, isDue)) {
        // Either branch erases at least the application at the front, which is what brings the
        // loop to its end.
        if (HasRoom(world, due.front().Guild))
            TakeIn(world, due.front(), now);
        else
            Drop(world, due.front(), now);
    }

    for (const auto& [id, player] : world.Players) {
        if (RoleOf(world, player.Guild(), id) != Role::Master) continue;
        // A guild seen here for the first time starts at `now`, so its first applicant comes after
        // a full interval and not at once.
        std::int64_t& since = world.State<Recruiting>().Since.try_emplace(player.Guild(), now).first->second;
        if (now - since < seconds) continue;
        // Set before the attempt and whatever comes of it: if the guild is full or nobody is
        // willing, the next attempt waits a full interval again.
        since = now;
        SendApplicant(world, player.Guild(), now);
    }
}

// ---- Tasks

void Apply(const Call& call, Document& answer) {
    const GuildId guild = NumberIn(call.Request, "guild_id");
    const std::string_view message = TextIn(call.Request, "message");
    if (const auto objection = ObjectionToCandidate(call.World, *call.Sender, guild, call.Now); !objection.empty())
        return Refuse(answer, objection);
    if (CharactersIn(message) > LongestMessage) return Refuse(answer, "This message is too long.");
    // Comes before the check for a second application, so that even that refusal tells the client
    // that one has been sent.
    MarkSent(guild, true, answer);
    if (std::ranges::count(ApplicationsOf(call.World, call.Sender->Id()), guild, &Application::Guild))
        return Refuse(answer, "You have applied to this guild already.");
    answer["application_id"] = File(call.World, call.Sender->Id(), guild, message, call.Now);
}

// Adds nothing for players who may not decide. It runs at each login, where a refusal would be out
// of place; GetList refuses by itself before calling it.
void AddList(const Call& call, Document& answer) {
    if (!Decides(call.World, *call.Sender)) return;
    answer["guild_applications"] = Document();
    for (const Application& application : ApplicationsTo(call.World, call.Sender->Guild()))
        Describe(call.World, application, answer, call.Now);
}

constexpr std::string_view NotAllowed = "Only the guild master and his deputies see the applications.";

void GetList(const Call& call, Document& answer) {
    if (!Decides(call.World, *call.Sender)) return Refuse(answer, NotAllowed);
    AddList(call, answer);
}

void Handle(const Call& call, Document& answer) {
    World& world = call.World;
    if (!Decides(world, *call.Sender)) return Refuse(answer, NotAllowed);
    const std::int64_t id = NumberIn(call.Request, "application_id");
    // Searching just the applications to the sender's own guild keeps deciders from settling those
    // of another guild by their ids.
    const auto waiting = ApplicationsTo(world, call.Sender->Guild());
    const auto application = std::ranges::find(waiting, id, &Application::Id);
    const bool isAccepted = TextIn(call.Request, "action") == "accept";
    // Stands before anything is removed, so the application goes on waiting and can be accepted
    // once there is room.
    if (application != waiting.end() && isAccepted && !HasRoom(world, application->Guild))
        return Refuse(answer, "Your guild is full.");

    // Given even if the application is no longer there, since the sender's client may still show
    // it.
    Add(answer, DescribeRemoval(id));
    if (application == waiting.end())
        Refuse(answer, "This application is gone.");
    else if (isAccepted)
        Add(answer, TakeIn(world, *application, call.Now, call.Sender->Id()));
    else
        Drop(world, *application, call.Now);
}

void Withdraw(const Call& call, Document&) { DropAllOf(call.World, call.Sender->Id(), call.Now); }

void MarkGuilds(const Call& call, Document& answer) {
    // Marks just the guilds that the answer already describes; otherwise MarkSent would add
    // entries holding nothing but the mark.
    for (const Application& application : ApplicationsOf(call.World, call.Sender->Id()))
        if (DocumentIn(answer, "guilds").contains(Key(application.Guild))) MarkSent(application.Guild, true, answer);
}

const Registered registered{{.Advance = Advance,
                             .Tasks = {{"logged/guild/applicationcreate", Apply},
                                       {"logged/guild/applicationsget", GetList},
                                       {"logged/guild/applicationhandle", Handle}},
                             .Additions = {{LoginTask, AddList},
                                           {"logged/guild/join", Withdraw},
                                           {"logged/guild/takeover", Withdraw},
                                           {"logged/guild/search", MarkGuilds},
                                           {"logged/guild/getotherguild", MarkGuilds}}}};

}  // namespace

}  // namespace Server
