// A world without sockets and with one new player, for the tests of the subjects.
#pragma once
#include "localserver/world/SaveFiles.h"
#include "tests/support/engine/TemporaryFolder.h"

#include <gmock/gmock.h>

namespace Server {

using namespace testing;
using boost::json::array;
using boost::json::parse;
using boost::json::value;

// The tests count from this fixed time, so their results don't depend on the clock of the machine.
constexpr std::int64_t Start = 1'700'000'000;
// At the start: the first guild's battles at line 5, at line 0 and to come, and one of two other guilds.
constexpr BattleId Older = 101, Younger = 103, Coming = 105, Foreign = 102;

// Throws if nothing is at the pointer or if it is no number, so a missing field fails the test and
// can't pass for 0.
inline std::int64_t At(const value& document, const std::string& pointer) {
    return document.at_pointer(pointer).to_number<std::int64_t>();
}

// What holds for every document, wherever in it.
inline void ExpectWellFormed(const value& part, std::string_view key = "") {
    // Holds at every depth, since the function calls itself for all members and elements.
    EXPECT_FALSE(part.is_null()) << key;
    if (part.is_array())
        for (const value& element : part.get_array()) ExpectWellFormed(element);
    if (!part.is_object()) return;
    // The key is the name under which this object lies, so its members are the entries: under
    // "fighters" each member is a line with an array, under "battle_log" each is a battle. An
    // entry with "del" only announces its removal and needs no other fields.
    for (const auto& member : part.get_object()) {
        ExpectWellFormed(member.value(), member.key());
        const auto expectKeys = [](const value& entry, std::initializer_list<std::string_view> keys) {
            // Only leaves out what is missing, so equal sizes mean that all the keys are there.
            // Further keys are allowed.
            EXPECT_EQ(Only(entry.as_object(), keys).size(), keys.size()) << entry;
        };
        if (key == "fighters")
            for (const value& fighter : member.value().as_array())
                if (!fighter.as_object().contains("del"))
                    expectKeys(fighter, {"id", "nm", "tm", "ow", "sc", "skin", "horse"});
        if ((key == "members" || key == "pinfo") && !member.value().as_object().contains("del")) {
            EXPECT_EQ(member.value().at("skin").as_array().size(), 7u);
            expectKeys(member.value(), {"horse"});
        }
        if (key == "battle_log" && !member.value().as_object().contains("del"))
            expectKeys(member.value(), {"fighters", "msgidx"});
        if (key == "gifts" && !member.value().as_object().contains("del"))
            expectKeys(member.value(), {"ts", "expts", "g1", "g2", "r1", "r2"});
    }
}

// A world with one player whose clock moves only when a test changes Now. A derived fixture can
// pass its own settings.
struct WorldTest : Test {
    explicit WorldTest(WorldSettings settings = LoadWorldSettings()) : Game(std::move(settings), {}, Now) {
        // The player has been added by now, so the pushes this caused are dropped and a test sees
        // only its own.
        Game.TakePushes();
    }

    Document Ask(std::string_view task, Document request = {}) {
        request["task"] = task;
        // Leaves a token that the request already has, so a test can speak for somebody else or
        // send a wrong one.
        request.emplace("token", Me.Token);
        // Brings the world up to Now first, so a test may simply change Now between two calls.
        Game.Advance(Now);
        const Document answer = Game.Answer(request, Now);
        ExpectWellFormed(answer);
        // A refusal has to be one of the listed texts. This is checked only for players without a
        // language of their own.
        if (answer.contains("ysmg") && Me.Language.empty()) {
            const std::string_view refusal = TextIn(answer, "ysmg");
            EXPECT_TRUE(DocumentIn(Game.Content, "Refusals").contains(refusal)) << refusal;
        }
        return answer;
    }

    // Rolls on the last line of the older battle, which stays open longest, and forces the symbol
    // so that chance plays no part in it.
    Document Roll(std::string_view symbol, std::int64_t multiplier = 1) {
        return Ask("logged/battle/move",
                   {{"battle_id", Older}, {"line", 9}, {"multiplier", multiplier}, {"dev_force_move", symbol}});
    }

    // Gives what is pushed to the player until then.
    std::vector<Document> Wait(std::int64_t seconds) {
        Game.Advance(Now += seconds);
        std::vector<Document> pushes;
        // Taking the pushes empties the queue, so those for other players are lost to the test
        // from here on.
        for (const Push& push : Game.TakePushes()) {
            if (push.To != Me.Id()) continue;
            ExpectWellFormed(pushes.emplace_back(*ParseDocument(push.Text)));
            // A push carries the present time and, as it answers nothing, no request id.
            EXPECT_EQ(Only(pushes.back(), {"ts", "req_id"}), (Document{{"ts", Now}}));
        }
        return pushes;
    }

    // Saves the game, and gives a world that has read it.
    World Restarted() {
        const Engine::TemporaryFolder folder;
        SaveFiles(folder.Path()).Save(Game);
        // The files are read before the folder goes away at the end of this function, so the new
        // world no longer needs them. Game itself stays as it was.
        return World(Game.Settings, SaveFiles(folder.Path()).Load(), Now);
    }

    // The order of these members matters: the world is built with the time, and the player is
    // added to the world.
    std::int64_t Now = Start;
    World Game;
    // Tests add further players while they use this reference, so the world must not move its
    // players in memory.
    Player& Me = Game.AddPlayer(Now);
};

}  // namespace Server
