// The battle and guild actions, from the call to what the caller hears.
#include "framework/net/connection/ConnectionEvents.h"
#include "game/model/battle/BattleData.h"
#include "game/model/battle/RollSlotType.h"
#include "game/runtime/GameStates.h"
#include "tests/support/game/GameTest.h"

#include <fmt/ranges.h>

namespace Velmora {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

using namespace std::string_literals;
using Texts = std::vector<std::string>;
constexpr auto None = std::nullopt;
// The questions an action sends after a refusal, as they stand in the request log without
// "logged/". Guild 10 is the player's own.
constexpr auto AsksForPlayer = "player/void {}", AsksForGifts = "player/getgifts {}",
               AsksForApplications = "guild/applicationsget {}",
               AsksForGuild = R"(guild/getotherguild {"guild_id":10})";
// Six different numbers, so that two swapped fields would change the text "3,1,6,2,5,4".
constexpr Bridge::GuildBannerLook Banner{3, 1, 6, 2, 5, 4};

// Runs actions on a usual root and watches them from three sides: model events go to _events, the
// words of callbacks and return values to _heard, and requests are taken from the client. The
// tables hold calls as lambdas, which must not run before Reset has prepared the root, because a
// row may run more than once.
class ActionsTest : public GameTest {
protected:
    // One action that passes its checks. Check runs it twice, with an accepting and a refusing
    // answer. AtOnce lists the changed facts first and the events after them; an empty text means
    // that the caller hears nothing.
    struct Sent {
        std::function<void()> Call;
        std::string Request;  // without "logged/"
        Texts AtOnce{};
        std::string AfterSuccess{}, AfterError{};
        std::string AskedAfterError{};  // the question about what the action has changed
    };
    // One action that its own checks stop. An empty Logged demands that no problem is logged.
    struct Refused {
        std::string Change;  // a document for the usual root; without one, the root is empty
        std::function<void()> Call;
        std::string Logged{};
        std::string Heard{};
    };

    // Listening starts after the login, and Reset comes last to put the usual root in place of
    // what the login has left. The four tasks get plain answers here because a refused action may
    // ask them as a follow-up, and that question must not add a problem of its own.
    ActionsTest() {
        LogIn();
        _screen.Listen<Bridge::Player>([this] { _events.push_back("Player"); });
        _screen.Listen<Bridge::Guilds>([this] { _events.push_back("Guilds"); });
        _screen.Listen<Bridge::Gifts>([this] { _events.push_back("Gifts"); });
        _screen.Listen<Bridge::GuildSearchResult>([this] { _events.push_back("GuildSearchResult"); });
        _screen.Listen<MessageEventData>([this](const MessageEventData& event) {
            if (event.Block) _events.push_back("blocks");
        });
        for (const char* task : {"player/void", "player/getgifts", "guild/getotherguild", "guild/applicationsget"})
            Answer("logged/"s + task);
        Reset();
    }

    // Player 42 has 3 energy and leads guild 10. Line 4 of the battles 12 and 14 has just ended; 13 is a boss event.
    void Reset() {
        const std::int64_t now = _clock->GetUnixTimeSeconds();
        // Updates merge, so the members or gifts that the last case has changed would otherwise
        // stay.
        Data().Clear();
        Data().Update(fmt::format(R"({{"ts": {0}, "battle_log": {{
            "12": {{"guild1": 10, "guild2": 20, "livets": {1}, "linesec": 120, "linescnt": 10}},
            "13": {{"typ": "event", "guild1": 10, "livets": {1}, "endts": {2}}},
            "14": {{"typ": "tournament", "guild1": 10, "guild2": 30, "livets": {1}, "linesec": 120, "linescnt": 10}}}},
            "gifts": {{"5": {{"ts": {1}, "expts": {2}, "layout": 1}}, "6": {{"ts": {1}, "expts": {2}, "layout": 1}}}}}})",
                                  now, now - 600, now + 3600));
        Data().Update(R"({"player": {"id": 42, "guild": 10, "en": 3, "en_skir": 1, "en_be": 1, "en_tour": 1},
            "guilds": {"10": {"members": {"42": {"gm": true}, "43": {}}}, "20": {"members": {"51": {"gm": true}}}},
            "guild_search_ids": [20], "showjoinpopup": 1})");
        // The observed battles live in the local data and not in the root, so they have to be put
        // back by hand.
        LocalData().ObservedBattles = {7};
        // The notes are cleared last, so that events raised by filling the root are not taken for
        // effects of the action.
        _events.clear();
        _heard.clear();
    }

    // All that an action may change by itself.
    Texts Facts() {
        // The state is written as one text per fact, which lets EffectsOf find changes by
        // comparing texts. Members of both guilds share one text, with a star for a guild master:
        // "members 42* 43 51*".
        const Bridge::Root& root = Data();
        const Bridge::Player& player = root.Player;
        Texts members, gifts;
        for (const auto& guild : root.Guilds.GetAll())
            for (const auto& [id, member] : guild->Members)
                members.push_back(std::to_string(id) + (member->GuildMaster.Value ? "*" : ""));
        for (const auto& gift : root.Gifts.GetGifts()) gifts.push_back(std::to_string(gift->Id));
        // The recommendation has to stay the last entry, since the test about joining a guild
        // reads it with back().
        return {fmt::format("energy {} from {}", player.Energy.Value, player.Energy.Previous),
                fmt::format("claims {} {} {}", player.EnergySkirmishCanBeClaimed.Value,
                            player.BossEventEnergySkirmishCanBeClaimed.Value,
                            player.EnergyTournamentSkirmishCanBeClaimed.Value),
                fmt::format("members {}", fmt::join(members, " ")),
                fmt::format("gifts {}", fmt::join(gifts, " ")),
                fmt::format("observed {}", LocalData().ObservedBattles),
                fmt::format("found {}{}", root.GuildSearchResult.Size(),
                            root.GuildSearchResult.ManualClear ? ", searching" : ""),
                fmt::format("recommendation {}", root.GuildRecommendationStatus.Value)};
    }

    // The facts that the call has changed by the time it returns, and then the events up to the answer.
    Texts EffectsOf(const std::function<void()>& call) {
        const Texts before = Facts();
        call();
        const Texts atOnce = Facts();
        Settle();
        // A refusal does not undo the change either. The action asks the server for the true state
        // instead, and the empty answers used here leave the model as it is.
        EXPECT_EQ(Facts(), atOnce) << "an answer without data changes nothing, and takes nothing back";

        Texts effects;
        // Keeps the new wording of a fact whose text was not there before, in the order of Facts.
        std::ranges::copy_if(atOnce, std::back_inserter(effects),
                             [&](const std::string& fact) { return std::ranges::count(before, fact) == 0; });
        // Repeats of an event in a row are merged, so the effects tell which events came and in
        // what order, but not how often.
        std::ranges::unique_copy(_events, std::back_inserter(effects));
        return effects;
    }

    void Check(const std::vector<Sent>& cases) {
        for (const Sent& c : cases)
            for (const bool success : {true, false}) {
                SCOPED_TRACE(c.Request + (success ? ", accepted" : ", refused"));
                // The task to answer is the part of the request before the first space:
                // "battle/move" for a roll.
                Answer("logged/" + c.Request.substr(0, c.Request.find(' ')), success ? "{}" : R"({"error": "no"})");
                Reset();
                EXPECT_EQ(EffectsOf(c.Call), c.AtOnce);
                Texts requests{"logged/" + c.Request};
                // The follow-up question is expected after a refusal alone; a success must send
                // the request and nothing else.
                if (!success && !c.AskedAfterError.empty()) requests.push_back("logged/" + c.AskedAfterError);
                EXPECT_EQ(TakeRequests(), requests);
                EXPECT_EQ(_heard, success ? c.AfterSuccess : c.AfterError);
                // A refusal is logged as one problem, a success as none.
                EXPECT_EQ(Problems().size(), success ? 0 : 1);
            }
    }

    GameActions::BattleActions& Battle() { return Gameplay().BattleActions; }
    GuildActions& Guild() { return Gameplay().GuildActions; }

    // Words are appended, so a callback that runs twice would show as "okok", and one that comes
    // too early would stand before its neighbours.
    Callback<> Say(std::string word) {
        return _screen.Late([this, word] { _heard += word; });
    }
    Callback<> Ok() { return Say("ok"); }
    Callback<> Error() { return Say("error"); }
    Callback<Velmora::Verdict> Flag() {
        return _screen.Late([this](bool success) { _heard += success ? "true" : "false"; });
    }
    // "sent " ends in a space because the word of a callback may follow it. The tables rely on
    // this spelling.
    void Returns(bool sent) { _heard += sent ? "sent " : "not sent"; }

    bool Roll(int multiplier, int line, std::int64_t battleId, bool forEnergyOffer = false) {
        return Battle().BattleRollDices(
            {.BattleId = battleId, .Line = line, .Multiplier = multiplier, .ForEnergyOffer = forEnergyOffer}, Ok(),
            Error());
    }

    Texts _events;
    std::string _heard;
    TestOwner _screen;  // last: it stops listening before the notes above are gone
};

TEST_F(ActionsTest, RollsArePaidAtOnce) {
    // The multiplier is the price. A triple roll takes energy from 3 to 0 before the answer, and a
    // refusal leads to a question about the player, whose energy may now be wrong. The roll for an
    // offer has changed nothing, so it asks nothing.
    Check({
        {[&] { Returns(Roll(3, 5, 12)); },
         R"(battle/move {"multiplier":3,"line":5,"battle_id":12,"is_auto":0})",
         {"energy 0 from 3", "Player"},
         "sent ok",
         "sent error",
         AsksForPlayer},
        // For an energy offer nothing is checked or paid, however much energy there is.
        {[&] { Returns(Roll(5, 5, 12, true)); },
         R"(battle/move {"multiplier":5,"line":5,"battle_id":12,"is_auto":0})",
         {},
         "sent ok",
         "sent error"},
        // A line takes rolls even if others end before it.
        {[&] {
             // Without a multiplier the roll counts as 1 and costs one energy. A forced move
             // travels by the name of its slot, and the key is absent from the other requests.
             Returns(Battle().TournamentBattleRollDices(
                 {.BattleId = 14, .Line = 9, .IsAuto = true, .ForcedMove = RollSlotType::Crit}, Ok(), Error()));
         },
         R"(tournament/move {"multiplier":1,"line":9,"battle_id":14,"dev_force_move":"Crit","is_auto":1})",
         {"energy 2 from 3", "Player"},
         "sent ok",
         "sent error",
         AsksForPlayer},
        {[&] {
             Returns(Battle().BossEventRollDices({.BattleId = 13, .Multiplier = 2, .IsAuto = true}, Ok(), Error()));
         },
         R"(bossevent/move {"multiplier":2,"line":0,"battle_id":13,"is_auto":1})",
         {"energy 1 from 3", "Player"},
         "sent ok",
         "sent error",
         AsksForPlayer},
        {[&] { Returns(Battle().TrainingRollDices(2, 1, 4, Ok(), Error())); },
         R"(battle/tutorial {"multiplier":2,"tutorial_no":1,"step_no":4})",
         {"energy 1 from 3", "Player"},
         "sent ok",
         "sent error",
         AsksForPlayer},
    });
}

TEST_F(ActionsTest, BattlesAreFetchedObservedAndClaimedFrom) {
    // Observing battle 12 adds it to the list, while 7 is in it already and changes nothing,
    // though its request still goes out. The id is a text in getbattle and getline and a number
    // elsewhere, so the spelling has to match per task. The callback of GetLineState runs after a
    // refusal too. A claim turns off its own flag of the three and leaves the others.
    Check({
        {[&] { Battle().GetBattle(12, false, Flag()); }, R"(battle/getbattle {"battle_id":"12"})", {}, "true", "false"},
        {[&] { Battle().GetBattle(12, true); },
         R"(battle/getbattle {"battle_id":"12","add_observer":1})",
         {"observed [7, 12]"}},
        {[&] { Battle().GetBattle(7, true); }, R"(battle/getbattle {"battle_id":"7","add_observer":1})"},
        {[&] { Battle().DeleteBattleObserver(7); }, R"(battle/delobserver {"battle_id":7})", {"observed []"}},
        {[&] { Battle().GetLineState(12, 4, Ok()); },
         R"(battle/getline {"battle_id":"12","line_no":"4"})",
         {},
         "ok",
         "ok"},
        {[&] { Battle().ClaimSkirmishEnergy(); },
         "battle/claimskirmishenergy {}",
         {"claims 0 1 1"},
         "",
         "",
         AsksForPlayer},
        {[&] { Battle().ClaimBossEventSkirmishEnergy(13); },
         R"(bossevent/claimenergy {"battle_id":13})",
         {"claims 1 0 1"},
         "",
         "",
         AsksForPlayer},
        {[&] { Battle().ClaimTournamentSkirmishEnergy(14); },
         R"(tournament/claimskirmishenergy {"battle_id":14})",
         {"claims 1 1 0"},
         "",
         "",
         AsksForPlayer},
        {[&] { Battle().UseEmoji(12, 5, 523); }, R"(battle/setemoji {"battle_id":12,"line_no":5,"skin_id":523})"},
    });
}

TEST_F(ActionsTest, ChatRequestsNameTheirChat) {
    // An optional argument without a value is left out of the request, while a given false or a
    // zero is sent as 0. The second guild is spelled guild2Id in one task and guild2_id in
    // another. Sharing a line or a hit uses the same task as a message, with an empty text.
    Check({
        {[&] { Guild().GetGuildChat(30, 20, None, true); },
         R"(guild/getchat {"offset":30,"guild2Id":20,"is_tournament":1})"},
        {[&] { Guild().SendGuildChat("hi", None, 13, false); },
         R"(guild/addchat {"msg":"hi","boss_event_id":13,"is_tournament":0})"},
        {[&] { Guild().TranslateGuildChat(99, 20, None, None); },
         R"(guild/translatechat {"msg_id":"99","guild2_id":20})"},
        {[&] { Guild().ShareBattleLine(12, 20, 5); },
         R"(guild/addchat {"msg":"","share_info":"line","share_battle_id":12,"share_guild2_id":20,"share_line_no":5})"},
        {[&] { Guild().ShareCritAttack(12, 20, 5, "Corvin", 0); },
         R"(guild/addchat {"msg":"","share_info":"crit","share_battle_id":12,"share_guild2_id":20,"share_line_no":5,)"
         R"("share_name":"Corvin","share_shields":0})"},
    });
}

TEST_F(ActionsTest, GuildsAndGiftsChangeBeforeTheAnswer) {
    // Removing a member, handing over the guild and changing the banner touch the model first, so
    // a refusal makes them ask for guild 10 again. Member 51 belongs to guild 20, hence no fact
    // changes for him, yet the event and the request still come. Changes of deputies wait for the
    // server and have no effect here.
    Check({
        {[&] { Guild().RemoveGuildMember(43, Flag()); },
         R"(guild/removemember {"member_id":43})",
         {"members 42* 51*", "Guilds"},
         "true",
         "false",
         AsksForGuild},
        {[&] { Guild().RemoveGuildMember(51); },
         R"(guild/removemember {"member_id":51})",
         {"Guilds"},
         "",
         "",
         AsksForGuild},
        {[&] { Guild().MakeGuildMaster(43); },
         R"(guild/giveowner {"member_id":43})",
         {"members 42 43 51*", "Guilds"},
         "",
         "",
         AsksForGuild},
        {[&] { Guild().SetGuildBannerLook(Banner); },
         R"(guild/setbanner {"banner_csv":"3,1,6,2,5,4"})",
         {"Guilds"},
         "",
         "",
         AsksForGuild},
        {[&] { Guild().MakeDeputy(43); }, R"(guild/makedeputy {"member_id":43})"},
        {[&] { Guild().DemoteDeputy(43); }, R"(guild/demotedeputy {"member_id":43})"},
        {[&] { Guild().EditGuild("Owls", "At dusk", 5, true, Flag()); },
         R"(guild/edit {"name":"Owls","country":"","desc":"At dusk","is_open":1,"req_level":5})",
         {},
         "true",
         "false"},
        {[&] { Guild().GetGuildInfo(20, Ok()); }, R"(guild/getotherguild {"guild_id":20})", {}, "ok", ""},
        {[&] { Guild().GetGuildsLeft(Ok()); }, "guild/leftlist {}", {}, "ok", ""},
        {[&] { Guild().InviteToGuild(51, "Come", Flag()); },
         R"(player/invitetoguild {"player_id":"51","message":"Come"})",
         {},
         "true",
         "false"},
        {[&] { Guild().ConfirmGuildApplication(8); },
         R"(guild/applicationhandle {"application_id":8,"action":"accept"})",
         {},
         "",
         "",
         AsksForApplications},
        {[&] { Guild().RejectGuildApplication(8); },
         R"(guild/applicationhandle {"application_id":8,"action":"reject"})",
         {},
         "",
         "",
         AsksForApplications},
        {[&] { Returns(Guild().SendBattleGift(1)); }, R"(battle/sendgift {"gift_no":1})", {}, "sent ", "sent "},
        {[&] {
             // While the first gift is awaited the second call sends nothing and its callback is
             // dropped. The notes therefore hold both return values but a single "true" or
             // "false".
             Returns(Guild().SendBattleGift(3, Flag()));
             Returns(Guild().SendBattleGift(3, Flag()));  // a second tap
         },
         R"(battle/sendgift {"gift_no":3})",
         {},
         "sent not senttrue",
         "sent not sentfalse"},
        {[&] { Guild().CollectGift(5, Ok()); },
         R"(player/collectgift {"gift_id":5})",
         {"gifts 6", "blocks"},
         "ok",
         "",
         AsksForGifts},
    });
}

TEST_F(ActionsTest, AnApplicationIsNotedWhenTheServerHasTakenIt) {
    // The refusal has to come first. Nothing is reset between the rounds, so an "ok", an event or
    // a noted application from the accepted round would spoil the other.
    for (const bool isTaken : {false, true}) {
        Answer("logged/guild/applicationcreate", isTaken ? "{}" : R"({"ysmg": "no"})");
        Guild().ApplyToGuild(20, "Me", Ok());
        Settle();
        EXPECT_THAT(TakeRequests(), ElementsAre(R"(logged/guild/applicationcreate {"guild_id":20,"message":"Me"})"));
        EXPECT_EQ(Data().Guilds.GetGuild(20)->ApplicationSent.Value, isTaken);
        EXPECT_EQ(_heard, isTaken ? "ok" : "");
        EXPECT_EQ(std::ranges::count(_events, "Guilds"), isTaken);
    }
}

TEST_F(ActionsTest, AGuildThatIsAskedForAgainLosesThoseWhoHaveLeft) {
    // The rows build on each other. The first answer makes the members 51, 52 and 53, and the
    // second drops 52. The refused question replaces nothing, so the news adds 54 to 51 and 53,
    // which makes three. The last answer leaves 53 alone, and the news after it adds 54 again.
    const struct {
        const char *Answer, *News;
        std::size_t Members;
    } cases[] = {
        {R"({"guilds": {"20": {"members": {"51": {}, "52": {}, "53": {}}}}})", "", 3},
        {R"({"guilds": {"20": {"members": {"51": {}, "53": {}}}}})", "", 2},
        {R"({"ysmg": "no"})", R"({"guilds": {"20": {"members": {"54": {}}}}})", 3},
        {R"({"guilds": {"20": {"members": {"53": {}}}}})", R"({"guilds": {"20": {"members": {"54": {}}}}})", 2}};
    for (const auto& c : cases) {
        Answer("logged/guild/getotherguild", c.Answer);
        Guild().GetGuildInfo(20);
        Settle();
        // News comes without a question, so it adds members instead of replacing them, even right
        // after a refused question.
        if (*c.News) Fill(c.News);
        EXPECT_EQ(Data().Guilds.GetGuild(20)->Members.Size(), c.Members) << c.Answer << c.News;
    }
}

TEST_F(ActionsTest, OnlyTheAnswerItselfReplacesAList) {
    Data().Update(R"({"guild_applications": {"1": {}, "2": {}}})");
    Answer("logged/guild/applicationsget", R"({"guild_applications": {"2": {}, "3": {}}})");
    Answer("logged/guild/getotherguild", R"({"guilds": {"20": {"members": {"52": {}, "53": {}}}}})");
    // Lists the ids of the applications first and those of the members of guild 20 after them, so
    // one comparison covers both lists.
    const auto known = [this] {
        Texts ids;
        for (const auto& [id, application] : Data().GuildApplicationList) ids.push_back(std::to_string(id));
        for (const auto& [id, member] : Data().Guilds.GetGuild(20)->Members) ids.push_back(std::to_string(id));
        return ids;
    };
    // Keeps both answers on their way while the news below comes in.
    Client().DelayMilliseconds = 100;
    Guild().GetApplicationList();
    Guild().GetGuildInfo(20);
    // Both lists are being asked for at this moment, yet this document is not the answer, so 3 and
    // 52 join the old entries. The answers then replace the lists, which removes 1 and 51, and
    // later news adds to them again.
    Fill(R"({"guild_applications": {"3": {}}, "guilds": {"20": {"members": {"52": {}}}}})");
    EXPECT_THAT(known(), ElementsAre("1", "2", "3", "51", "52")) << "news of one, ahead of the answer";
    Settle();
    EXPECT_THAT(known(), ElementsAre("2", "3", "52", "53"));
    Fill(R"({"guild_applications": {"4": {}}, "guilds": {"20": {"members": {"54": {}}}}})");
    EXPECT_THAT(known(), ElementsAre("2", "3", "4", "52", "53", "54"));
}

TEST_F(ActionsTest, WhatTheModelLacksIsAskedForOnceInAConnection) {
    // Asks for a guild and a profile per id and returns the names of the tasks that went out,
    // without their arguments.
    const auto asked = [this](std::initializer_list<std::int64_t> ids) {
        for (const std::int64_t id : ids) {
            Guild().GetMissingGuild(id);
            Gameplay().PlayerActions.GetMissingProfile(id);
        }
        Settle();
        return TakeTasks();
    };
    const auto both = testing::UnorderedElementsAre("logged/guild/getotherguild", "logged/player/getprofile");
    for (const char* answer : {"{}", R"({"ysmg": "no"})"}) {
        Answer("logged/guild/getotherguild", answer);
        Answer("logged/player/getprofile", answer);
        // The repeated 60 is asked for once and 0 not at all, which leaves one question of either
        // kind.
        EXPECT_THAT(asked({60, 60, 0}), both);
        EXPECT_THAT(asked({60}), IsEmpty()) << answer;
        // A new connection forgets what has been asked, so the next round starts afresh.
        Client().RecreateClient("test");
        Settle();
    }
    // Direct questions count as well: after them the search for what is lacking adds none for the
    // same id.
    Guild().GetGuildInfo(60);
    Gameplay().PlayerActions.GetPlayerProfile(60);
    EXPECT_THAT(asked({60}), both) << "the two questions alone";
}

TEST_F(ActionsTest, AFailedCheckSendsAndChangesNothing) {
    const std::string noEnergy = "cannot roll, not enough energy", notMaster = "you are not GM right now";
    // Takes the lead of guild 10 from player 42 and gives it to 43, so the player is still a
    // member but may not manage the guild.
    const std::string deposed = R"({"guilds": {"10": {"members": {"42": {"gm": false}, "43": {"gm": true}}}}})";
    const Refused cases[] = {
        {"", [&] { Returns(Roll(1, 5, 12, true)); }, "", "not sent"},
        {"{}", [&] { Returns(Roll(4, 5, 12)); }, noEnergy, "not sent"},
        {"{}", [&] { Returns(Roll(1, 5, 99)); }, "missing battle", "not sent"},
        {"{}", [&] { Returns(Roll(5, 4, 12, true)); }, "cannot execute battle move, line finished", "not sent"},
        {"", [&] { Returns(Battle().TrainingRollDices(1, 1, 1, Ok(), Error())); }, "", "not sent"},
        {"{}", [&] { Returns(Battle().TrainingRollDices(4, 1, 1, Ok(), Error())); }, noEnergy, "not sent"},
        {"{}", [&] { Battle().DeleteBattleObserver(12); }},
        {"{}", [&] { Guild().SendGuildChat("", None, None, false); }},
        {"{}", [&] { Guild().GetGuildInfo(0, Ok()); }},
        {"{}", [&] { Guild().GetGuildHistory(-1); }},
        {"{}", [&] { Guild().CreateGuild("", "", Banner, 1, true); }, "incorrect guild name to create: "},
        {"", [&] { Guild().CreateGuild("Owls", "", Banner, 1, true); }, "cannot get player"},
        {"{}", [&] { Guild().EditGuild("", "", 1, true, Flag()); }, "incorrect guild name to create: "},
        {"{}", [&] { Guild().JoinGuild(0, None, false, Flag(), true); }, "cannot join guild with id: 0", "false"},
        {"", [&] { Guild().JoinGuild(20, None, false, Flag(), true); }, "cannot get player", "false"},
        {"{}", [&] { Guild().RemoveGuildMember(0, Flag()); }, "cannot remove guild member with id 0"},
        {"{}", [&] { Guild().MakeGuildMaster(0); }, "wrong member id 0"},
        {"", [&] { Guild().MakeDeputy(43); }, "cannot get player"},
        {deposed, [&] { Guild().MakeGuildMaster(43); }, notMaster},
        {deposed, [&] { Guild().MakeDeputy(43); }, notMaster},
        {R"({"player": {"guild": 0}})", [&] { Guild().DemoteDeputy(43); }, notMaster},
        {"{}", [&] { Returns(Guild().SendBattleGift(0)); }, "wrong gift number", "not sent"},
        {"{}", [&] { Returns(Guild().SendBattleGift(4)); }, "wrong gift number", "not sent"},
        {"{}", [&] { Returns(Guild().CollectGift(99, Ok())); }, "", "not sent"},
    };
    for (const Refused& c : cases) {
        SCOPED_TRACE(&c - cases);
        Reset();
        // Comes before EffectsOf takes its first snapshot, so the change itself is not counted as
        // an effect.
        c.Change.empty() ? Data().Clear() : Data().Update(c.Change);
        EXPECT_THAT(EffectsOf(c.Call), IsEmpty());
        EXPECT_THAT(TakeRequests(), IsEmpty());
        EXPECT_EQ(_heard, c.Heard);
        // Where a text is expected, one matching problem is enough; where none is, the list has to
        // be empty.
        if (c.Logged.empty())
            EXPECT_THAT(Problems(), IsEmpty());
        else
            EXPECT_THAT(Problems(), Contains(testing::EndsWith("[GAME] [ACTIONS] " + c.Logged)));
    }
}

TEST_F(ActionsTest, ALineTakesRollsUntilItsLastSecondOnTheServersClock) {
    _clock->Advance(119);
    EXPECT_TRUE(Roll(1, 5, 12));
    // Moves the server's time on by that last second while the device's clock stands still. Two
    // energy are left, so the second roll fails because of the line and not of its price.
    Data().ServerTimestamp.Set(Data().ServerTimestamp.GetCurrentTimestamp() + 1);
    EXPECT_FALSE(Roll(1, 5, 12));
    EXPECT_THAT(Problems(), testing::Not(IsEmpty()));
}

// After a lost connection, callers hear what has become of their requests. The steps of the way in are silent, since
// the new connection takes them again.
TEST_F(ActionsTest, WhoLosesAnAnswerHearsBehindTheNextLoginWhatTheServerHasDone) {
    // Three ways back: a reload, a return from the background and a restart. The first two name
    // the task whose answer brings the player's state; a restart has none, because nobody logs in
    // by himself afterwards.
    const std::pair<const char*, std::function<void()>> waysBack[] = {
        {"logged/player/init", [this] { Game().Reload(); }},
        {"logged/player/backgroundrestore",
         [this] {
             for (const bool paused : {true, false}) Core().ApplicationController.NotifyApplicationPaused(paused);
         }},
        {"", [this] { Game().Restart(); }},
    };
    for (const auto& [task, comeBack] : waysBack) {
        SCOPED_TRACE(task);
        Reset();
        _heard.clear();
        // The server reports the name Ysolde, so the first change of name below turns out to have
        // been carried out although its answer was lost.
        if (*task) Answer(task, R"({"player": {"name": "Ysolde"}})");
        Control("silence on");
        // A callback that throws is logged as a problem and must not keep the callers behind it
        // from being heard.
        Guild().InviteToGuild(43, "", Late([](bool) { throw std::runtime_error("one that fails"); }));
        Roll(1, 5, 12);
        Guild().RemoveGuildMember(43, Flag());
        Battle().GetLineState(12, 4, Ok());
        Gameplay().PlayerActions.ChangePlayerName("Ysolde", Flag());
        Gameplay().PlayerActions.ChangePlayerName("Rowena", Flag());
        Gameplay().ServerActions.DownloadStaticData(Say("login"));
        // Lets the requests go out before the connection is lost, and the next line drops them
        // from the record. What is counted further down can then only be a second sending.
        Step();
        TakeTasks();
        comeBack();
        Control("silence off");
        // Nobody may hear anything yet: the answers are gone, but what the server has done is not
        // known before the next login.
        EXPECT_EQ(_heard, "");
        Settle();
        // The callers are heard in the order of their calls: the roll fails, the removal is false,
        // the line says "ok" in either case, Ysolde is true and Rowena false. After a restart no
        // name has been reported, so Ysolde is false too. The word "login" must not appear.
        EXPECT_EQ(_heard, *task ? "errorfalseoktruefalse" : "errorfalseokfalsefalse");
        const Texts tasks = TakeTasks();
        // A lost roll or change of name is not sent again, because the server may have carried it
        // out already.
        for (const char* lost : {"logged/battle/move", "logged/player/changename"})
            EXPECT_EQ(std::ranges::count(tasks, lost), 0) << lost;
        EXPECT_FALSE(Gameplay().IsAnyoneWaiting());
        EXPECT_THAT(Problems(), ElementsAre(testing::HasSubstr("one that fails")));
    }
}

TEST_F(ActionsTest, ALostChoiceGoesOutBehindTheNextLoginOfThePlayerWhoHasMadeIt) {
    // The order matters twice: it is that of the calls below and also the one in which they must
    // go out again.
    const Texts choices{"logged/player/setskin", "logged/player/setinfo", "logged/guild/setbanner",
                        "logged/player/rejectinvitationtoguild", "logged/messages/markread"};
    for (const std::string& choice : choices) Answer(choice);
    const auto logIn = [this] {
        Gameplay().PlayerActions.CreateOrLoginPlayer();
        Settle();
        Texts tasks = TakeTasks();
        std::erase(tasks, "logged/player/console");  // of a developer build
        return tasks;
    };
    // Reset makes the player 42 in both rounds, so the choices are his. The login then comes back
    // as 42, who gets them sent, or as 43, for whom they must not be sent.
    for (const int player : {42, 43}) {
        Answer("logged/player/init", fmt::format(R"({{"player": {{"id": {}}}}})", player));
        Reset();
        Data().Update(R"({"player_messages": {"5": {}}})");
        Control("silence on");
        Gameplay().PlayerActions.SetPlayerLook({7});
        Gameplay().PlayerActions.SetPlayerInfoMessage("Hi");
        Guild().SetGuildBannerLook(Banner);
        Guild().RejectInvitationToGuild(8);
        Gameplay().PlayerActions.MarkMessageAsRead(5);
        // Sends the requests into the silence, and the next line forgets them, so what shows up
        // after the login has been sent anew.
        Step();
        TakeTasks();
        Game().Restart();
        Control("silence off");
        Settle();
        EXPECT_THAT(TakeTasks(), IsEmpty()) << "nobody is logged in";

        Texts expected{"logged/player/init"};
        if (player == 42) expected.insert(expected.end(), choices.begin(), choices.end());
        EXPECT_EQ(logIn(), expected) << player;
        // A second login sends nothing more, so the choices are let go after the first, whoever
        // has logged in.
        EXPECT_THAT(logIn(), ElementsAre("logged/player/init")) << "once";
    }
}

TEST_F(ActionsTest, TheWatchedLineKnowsWhenARollAwaitsItsAnswer) {
    // Notes ForceUpdate per event; it is true when no roll is waiting for its answer.
    std::vector<bool> noRollAwaited;
    _screen.Listen<BattleActionEventData>(
        [&](const BattleActionEventData& event) { noRollAwaited.push_back(event.ForceUpdate); });
    // Has player 51 of the other team score on the watched line, as news without a question.
    const auto opponentScores = [&] {
        Fill(R"({"battle_log": {"12": {"fighters": {"5": [{"id": 51, "tm": 2, "sc": 9}]}}}})");
    };
    Answer("logged/battle/move");
    Battle().ListenToBattle(12, 5);

    // The four notes in order: true before a roll, false after an accepted one whose answer held
    // no data, true once the request is cleared by hand, and true again after a refused roll.
    opponentScores();
    Roll(1, 5, 12);
    Settle();
    opponentScores();
    Battle().ClearPreviousMoveRequestId();
    opponentScores();

    Answer("logged/battle/move", R"({"ysmg": "no"})");
    Roll(1, 5, 12);
    Settle();
    opponentScores();
    EXPECT_THAT(noRollAwaited, ElementsAre(true, false, true, true)) << "a refused roll has no answer to come";

    Answer("logged/tournament/move");
    // The answer for battle/move is still a refusal. It arrives after the tournament roll has
    // taken over as the awaited one, so it must not clear the mark of that later roll. The offer
    // costs nothing, which leaves the last of the 3 energy for the tournament.
    Roll(1, 5, 12, /*forEnergyOffer=*/true);
    Battle().TournamentBattleRollDices({.BattleId = 14, .Line = 9});
    Settle();
    opponentScores();
    EXPECT_FALSE(noRollAwaited.back()) << "the one that was refused late is not the one that is awaited";
}

TEST_F(ActionsTest, ASearchEmptiesTheLastResultUntilItsOwnComes) {
    const auto search = [&] { Guild().GuildsSearch("Owl", "PL"); };
    // The search is refused first, which shows that the old result is emptied by the call itself
    // and not by an answer.
    Answer("logged/guild/search", R"({"ysmg": "no"})");
    EXPECT_THAT(EffectsOf(search), ElementsAre("found 0, searching", "GuildSearchResult"));
    EXPECT_THAT(TakeRequests(), ElementsAre("logged/guild/leftlist {}",
                                            StartsWith(R"(logged/guild/search {"query":"Owl","country":"PL",)")));
    // The comparison is with the whole text, so "found 2" also proves that the mark ", searching"
    // is gone.
    Fill(R"({"guild_search_ids": [10, 20]})");
    EXPECT_THAT(Facts(), Contains("found 2"));

    Answer("logged/guild/search", "{}");
    // An accepted search without a list ends the searching as well; otherwise the text would be
    // "found 0, searching".
    search();
    Settle();
    EXPECT_THAT(Facts(), Contains("found 0")) << "a yes without a list";
}

TEST_F(ActionsTest, AGiftThatTheClientMadeAsksNoServer) {
    // OnUse looks for its own gift when it runs, which proves that the gift is removed first. The
    // given callback stays silent, and no blocking message is raised.
    Data().Gifts.Get(5)->OnUse = [this] { _heard += Data().Gifts.Contains(5) ? "used" : "taken out, used"; };
    EXPECT_THAT(EffectsOf([&] { Guild().CollectGift(5, Ok()); }), ElementsAre("gifts 6"));
    EXPECT_EQ(_heard, "taken out, used");
    EXPECT_THAT(TakeRequests(), IsEmpty());
}

TEST_F(ActionsTest, OnlyANewGuildRestartsTheGame) {
    // The return to the startup state is noted as a word in _heard, which fixes its place behind
    // the callback.
    _screen.Listen<GameStateEventData>([this](const GameStateEventData& event) {
        if (event.Is<GameStateStartup>()) _heard += ", restart";
    });
    const auto join = [&](std::optional<std::int64_t> invitation, bool tutorial, bool welcome) {
        // The callback reads the recommendation and the player at the moment it runs. Both must
        // still be readable, so it has to come before the restart clears the model.
        Guild().JoinGuild(20, invitation, tutorial, _screen.Late([this](bool joined) {
            _heard += fmt::format("{}, {}", joined, Facts().back());
            EXPECT_TRUE(Data().Player.Present());
        }),
                          welcome);
    };
    // Creating a guild takes no callback, so a refusal leaves the notes empty. For joining, the
    // tutorial flag picks the join type, and the invitation is left out when there is none.
    const Sent cases[] = {
        {[&] { Guild().CreateGuild("Owls", "At dusk", Banner, 5, false); },
         R"(guild/takeover {"name":"Owls","country":"","desc":"At dusk","banner_csv":"3,1,6,2,5,4","is_open":0,"req_level":5})",
         {},
         ", restart",
         ""},
        {[&] { join(8, false, false); },
         R"(guild/join {"guild_id":20,"invitation_id":8,"bi_join_type":"search"})",
         {},
         "true, recommendation 0, restart",
         "false, recommendation 1"},
        {[&] { join(None, true, true); },
         R"(guild/join {"guild_id":20,"bi_join_type":"tutorial"})",
         {},
         "true, recommendation 0, restart, welcome",
         "false, recommendation 1"},
    };
    // These rows do not go through Check, because its rule that an answer changes nothing cannot
    // hold where a success restarts the game.
    for (const Sent& c : cases)
        for (const bool success : {false, true}) {
            SCOPED_TRACE(c.Request + (success ? ", accepted" : ", refused"));
            Answer("logged/" + c.Request.substr(0, c.Request.find(' ')), success ? "{}" : R"({"ysmg": "no"})");
            Reset();
            c.Call();
            Settle();
            // Reset leaves this flag alone, so the row that turns it on has to stay the last one,
            // with its refusal before its success.
            if (LocalData().ShowWelcomeInGuildAnimation) _heard += ", welcome";
            EXPECT_EQ(_heard, success ? c.AfterSuccess : c.AfterError);
            EXPECT_THAT(_events, Contains("blocks"));
            EXPECT_THAT(TakeRequests(), ElementsAre("logged/" + c.Request));
        }
}

}  // namespace
}  // namespace Velmora
