/*
 * Plays the guild chat through the requests that a client sends and checks what the writer gets
 * back, what others are pushed and how lines are translated. The writer finds the own message in
 * the answer, while other receivers get a push, which Heard collects and clears. A request can
 * speak for another player by that player's token. A test that looks at the pushes of a single
 * step has to empty the queue with Heard first. The last tests let the clock run and watch what
 * the mates say by themselves.
 */
#include "localserver/subjects/chat/Chat.h"

#include "localserver/subjects/battle/Battles.h"
#include "localserver/subjects/chat/Chatter.h"
#include "tests/framework/localserver/WorldTest.h"

namespace Server {
namespace {

struct ChatServerTest : WorldTest {
    Player& AddPlayerOf(GuildId guild) {
        Player& player = Game.AddPlayer(Now);
        player.Wire["guild"] = guild;
        return player;
    }

    // The messages that were pushed since the last call, by receiver.
    std::map<PlayerId, std::vector<Document>> Heard() {
        std::map<PlayerId, std::vector<Document>> heard;
        for (const Push& push : Game.TakePushes()) {
            const Document news = *ParseDocument(push.Text);
            // A receiver gets an entry here as soon as there is a chat message for them, so a
            // missing key means that they heard nothing, even if other news was pushed to them.
            for (const auto& message : DocumentIn(news, "chat")) heard[push.To].push_back(message.value().as_object());
        }
        return heard;
    }
};

TEST_F(ChatServerTest, PagesGoBackToTheBeginningAndThenAreEmpty) {
    // The login brings the newest 20 of 50 messages; offsets 20 and 40 give the next 20 and the
    // last 10, and offset 50 lies just past the end.
    std::vector<Document> pages{Ask("logged/player/init").at("chat").as_object()};
    for (const int offset : {20, 40, 50})
        pages.push_back(Ask("logged/guild/getchat", {{"offset", offset}, {"guild2Id", 0}}).at("chat").as_object());
    EXPECT_THAT(pages, ElementsAre(SizeIs(20), SizeIs(20), SizeIs(10), IsEmpty()));
    // An older page holds smaller keys: the last of the second page comes before the first of the
    // newest. The keys are compared as text.
    EXPECT_LT((pages[1].end() - 1)->key(), pages[0].begin()->key());
}

TEST_F(ChatServerTest, AMessageReachesThoseWhomItConcernsAsEachSeesIt) {
    const PlayerId mate = AddPlayerOf(10).Id(), opponent = AddPlayerOf(20).Id(), stranger = AddPlayerOf(30).Id();
    const auto write = [&](Document request) {
        request["msg"] = "Hello";
        EXPECT_THAT(Ask("logged/guild/addchat", request).at("chat").as_object(), SizeIs(1));
        return Heard();
    };
    EXPECT_THAT(write({}), ElementsAre(testing::Key(mate)));
    // A message on a boss event goes beyond the guild: even the stranger in guild 30 hears it.
    EXPECT_THAT(write({{"boss_event_id", 7}})[stranger].at(0).at("be"), 7);

    // In a talk between two guilds "g2" is the other side from the reader's view, so the mate in
    // guild 10 reads 20 and the opponent in guild 20 reads 10.
    auto heard = write({{"guild2_id", 20}, {"is_tournament", 1}});
    EXPECT_FALSE(heard.contains(stranger));
    EXPECT_EQ(Only(heard[mate].at(0), {"g2", "it"}), (Document{{"g2", 20}, {"it", true}}));
    EXPECT_EQ(heard[opponent].at(0).at("g2"), 10);
    // The token makes this the opponent's request, hence the other guild is 10 here.
    const Document page =
        Ask("logged/guild/getchat",
            {{"offset", 0}, {"guild2Id", 10}, {"is_tournament", 1}, {"token", Game.Players.at(opponent).Token}});
    EXPECT_TRUE(DocumentIn(page, "pinfo").contains(Server::Key(Me.Id())));

    // The server packs the shared line into one text as battle, line, shields, name and guild.
    // Commas part these fields, so the one in "A,B" has to become a space.
    Ask("logged/guild/addchat", {{"share_info", "crit"},
                                 {"share_battle_id", 101},
                                 {"share_guild2_id", 20},
                                 {"share_line_no", 3},
                                 {"share_name", "A,B"},
                                 {"share_shields", 2}});
    EXPECT_EQ(Only(Heard()[mate].at(0), {"msg", "t"}), (Document{{"msg", "101,3,2,A B,20"}, {"t", 4}}));
}

TEST_F(ChatServerTest, ATranslationIsInThePlayersLanguage) {
    Me.Wire["name"] = "Sir Rolls";
    // A language without a text of its own, here "sv", falls back to English. An address with the
    // player's name stays in front of the translated rest, whereas an unknown beginning such as
    // "Tell me, " leaves the whole line as it was said.
    const struct {
        const char *Said, *Language, *Expected;
    } cases[] = {
        {"Powodzenia wszystkim!", "en", "Good luck, everyone!"},
        {"Powodzenia wszystkim!", "de", "Viel Glück euch allen!"},
        {"Powodzenia wszystkim!", "sv", "Good luck, everyone!"},
        {"@Sir Rolls do you have some energy left?", "de", "@Sir Rolls hast du noch Energie übrig?"},
        {"Tell me, do you have some energy left?", "de", "Tell me, do you have some energy left?"},
    };
    for (const auto& c : cases) {
        const Document said = Ask("logged/guild/addchat", {{"msg", c.Said}}).at("chat").as_object();
        // The key of a message is its id behind one leading character, which "msg_id" leaves out.
        const std::string id = said.begin()->key();
        Ask("logged/player/init", {{"player_lang", c.Language}});
        const Document answer = Ask("logged/guild/translatechat", {{"msg_id", id.substr(1)}});
        EXPECT_EQ(answer.at("translated_chat").at(id).at("msg"), c.Expected) << c.Language;
    }
}

TEST_F(ChatServerTest, ATranslationFollowsALanguageThatIsChosenDuringTheGame) {
    const Document said = Ask("logged/guild/addchat", {{"msg", "Powodzenia wszystkim!"}}).at("chat").as_object();
    const std::string id = said.begin()->key();
    Ask("logged/player/init", {{"player_lang", "en"}});
    // The login said "en", but the strings that are fetched later decide, so the translation has
    // to be German.
    Ask("unlogged/getclientstrings", {{"lang", "de"}});
    const Document answer = Ask("logged/guild/translatechat", {{"msg_id", id.substr(1)}});
    EXPECT_EQ(answer.at("translated_chat").at(id).at("msg"), "Viel Glück euch allen!");
}

TEST_F(ChatServerTest, MatesWriteInTheLanguageOfTheirFlag) {
    std::map<PlayerId, std::vector<std::string>> said;
    for (const int offset : {0, 20, 40}) {
        const Document page = Ask("logged/guild/getchat", {{"offset", offset}, {"guild2Id", 0}});
        for (const auto& message : DocumentIn(page, "chat"))
            said[NumberIn(message.value().as_object(), "p")].emplace_back(TextIn(message.value().as_object(), "msg"));
    }
    for (const auto& [mate, language] : {std::pair(103, "de"), std::pair(104, "en")}) {
        // Without this the loop below would pass for a mate who said nothing.
        EXPECT_THAT(said[mate], SizeIs(testing::Ge(2u)));
        // A line that is already in the language comes back unchanged, which shows what the mate
        // wrote in.
        for (const std::string& text : said[mate]) EXPECT_EQ(TranslateLine(Game, text, language), text);
    }
}

TEST(ChatLinesTest, EachIsFoundByAnyOfItsTextsAndKeepsItsLinks) {
    // Without a link find gives npos, and substr would throw beyond the end; the minimum turns
    // that into an empty rest.
    const auto linksIn = [](std::string_view text) { return text.substr(std::min(text.find("http"), text.size())); };
    for (const char* product : {"velmora", "kestrow"}) {
        const World world(LoadWorldSettings(product), {}, 1'700'000'000);
        for (const auto& list : DocumentIn(world.Content, "Chatter"))
            for (const value& line : list.value().as_array())
                for (const auto& known : line.as_object())
                    for (const char* language : {"en", "de", "fr"}) {
                        // The text in any language of the line serves as the source once, so two
                        // lines that share a text but differ in a translation would fail here.
                        const std::string_view text = known.value().as_string();
                        const std::string translated = TranslateLine(world, text, language);
                        EXPECT_EQ(translated, TextIn(line.as_object(), language)) << product << ": " << text;
                        EXPECT_EQ(linksIn(translated), linksIn(text));
                        // The length counts bytes, so a letter outside ASCII takes more than one
                        // in UTF-8.
                        EXPECT_LE(std::ssize(translated), world.Setup("chat_max_len"));
                    }
    }
}

TEST_F(ChatServerTest, OnlyLeadersWriteToAllAndOnlyTheMasterPins) {
    const auto toAll = [&] { return Ask("logged/guild/addchat", {{"msg", "/all Listen"}}); };
    // This copies the message, since the answer is gone at the end of the statement. Further down
    // the answer is kept in a variable because the message there is a reference into it.
    const auto plain = *toAll().at("chat").as_object().begin();
    // From a plain member "/all" is no refusal: the message is accepted with the ordinary type 0.
    EXPECT_EQ(At(plain.value(), "/t"), 0);
    EXPECT_TRUE(Ask("logged/guild/pinchat", {{"msg_id", plain.key().substr(1)}, {"pin", 1}}).contains("ysmg"));

    // The rest needs the rank that this brings, so the test stops if the takeover fails.
    ASSERT_FALSE(Ask("logged/guild/takeover", {{"name", "Lanterns"}, {"banner_csv", "1,2,0,3,4,5"}}).contains("ysmg"));
    const Document first = toAll();
    const auto& message = *first.at("chat").as_object().begin();
    EXPECT_EQ(Only(message.value().as_object(), {"msg", "t"}), (Document{{"msg", "Listen"}, {"t", 2}}));
    // The second message to all comes too soon and is refused; after 60 seconds one passes again.
    EXPECT_TRUE(toAll().contains("ysmg"));
    Now += 60;
    EXPECT_FALSE(toAll().contains("ysmg"));

    Ask("logged/guild/pinchat", {{"msg_id", message.key().substr(1)}, {"pin", 1}});
    EXPECT_TRUE(Ask("logged/player/init").at("chat_pinned").as_object().contains(message.key()));
    EXPECT_THAT(Ask("logged/guild/pinchat", {{"pin", 0}}).at("chat_pinned").as_object(), IsEmpty());

    const Player& deputy = AddPlayerOf(Me.Guild());
    Ask("logged/guild/makedeputy", {{"member_id", deputy.Id()}});
    Now += 60;
    // Drops the pushes so far, so that the first one below is the deputy's message. Its type is 5,
    // where the master's own was 2.
    Heard();
    Ask("logged/guild/addchat", {{"msg", "/all Me too"}, {"token", deputy.Token}});
    EXPECT_EQ(Heard()[Me.Id()].at(0).at("t"), 5);
    EXPECT_TRUE(Ask("logged/guild/pinchat", {{"pin", 0}, {"token", deputy.Token}}).contains("ysmg"));
}

TEST_F(ChatServerTest, MatesAndOpponentsTalkWhileAPlayerListens) {
    Me.IsConnected = true;
    std::vector<std::string> heard;
    for (int turn = 0; turn < 20; ++turn)
        for (const Document& push : Wait(20))
            if (push.contains("chat")) heard.push_back(serialize(push.at("chat")));
    // Twenty turns of 20 seconds bring 20 pushes with chat, among them an address, a link, both
    // special types and a talk with another guild.
    EXPECT_THAT(heard, AllOf(SizeIs(20), Contains(HasSubstr("\"@")), Contains(HasSubstr("https:")),
                             Contains(HasSubstr(R"("t":3)")), Contains(HasSubstr(R"("t":2)")),
                             Contains(Not(HasSubstr(R"("g2":0)")))));
}

TEST_F(ChatServerTest, MatesSpeakOfWhatHasJustHappened) {
    Me.IsConnected = true;
    const auto standing = [this] { return Game.State<League>().Standings.at(10); };
    std::vector<Document> heard;
    // Looks at what was heard in the latest turn, because it refers to the variable that the loop
    // refills. The texts are compared in English, whatever language the mate wrote in, and by
    // their end, since an address may stand in front.
    const auto isSaid = [&](std::string_view list) {
        return std::ranges::any_of(ListIn(DocumentIn(Game.Content, "Chatter"), list), [&](const value& line) {
            return std::ranges::any_of(heard, [&](const auto& said) {
                return TranslateLine(Game, TextIn(said, "msg"), "en").ends_with(TextIn(line.as_object(), "en"));
            });
        });
    };
    Wait(20);
    int praises = 0, welcomes = 0, linesWon = 0, battlesWon = 0;
    for (int turn = 0; turn < 120; ++turn) {
        const bool rolls = turn < 40;
        if (rolls) Roll("Attack");
        // A copy from after the roll, so that the differences below come from the advance alone.
        const Standing before = standing();
        // Throws away what the roll and earlier steps have pushed; otherwise it would be taken for
        // talk of this turn.
        Heard();
        Game.Advance(Now += 20);
        heard = Heard()[Me.Id()];
        const bool hasWon = standing().BattlesWon > before.BattlesWon;
        const bool hasEnded = standing().BattlesDone > before.BattlesDone;
        EXPECT_EQ(isSaid("BattleWon"), hasWon);
        EXPECT_EQ(isSaid("BattleNotWon"), hasEnded && !hasWon);
        // A turn that also ends a battle is spoken of as the battle's end, not as a line won.
        EXPECT_EQ(isSaid("LineWon"), !hasEnded && standing().LinesWon > before.LinesWon);
        EXPECT_TRUE(rolls || !isSaid("Praise"));
        praises += isSaid("Praise");
        welcomes += isSaid("Welcome");
        linesWon += isSaid("LineWon");
        battlesWon += hasWon;
    }
    EXPECT_EQ(welcomes, 1);
    EXPECT_TRUE(praises > 0 && linesWon > 0 && battlesWon > 0);
}

}  // namespace
}  // namespace Server
