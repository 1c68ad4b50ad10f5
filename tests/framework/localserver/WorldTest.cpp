#include "localserver/World.h"

#include <boost/json.hpp>
#include <gmock/gmock.h>

namespace Server {
namespace {

using namespace testing;
using boost::json::parse;

struct WorldTest : Test {
    Document Ask(std::string_view task, std::int64_t now, Document request = {}) {
        request["task"] = task;
        request.emplace("token", Login.at("token"));
        Game.Advance(now);
        return Game.Answer(request, now);
    }

    World Game{{.EnergySeconds = 20, .GiftSeconds = 180}};
    Document Login = Game.Answer({{"task", "unlogged/createplayer"}}, 1000).at("login").as_object();
};

TEST_F(WorldTest, AnswersEachTask) {
    const struct {
        const char *Task, *Request, *Answer;
    } cases[] = {
        {"unlogged/nop", R"({"req_id":7})", R"({"req_id":7,"ts":1005,"staticdata_ts":"1","assets_ts":0})"},
        {"unheard/of", R"({"req_id":"x"})", R"({"req_id":"x","ts":1005})"},
        {"logged/unheard/of", "{}", R"({"ts":1005})"},
        {"logged/player/init", "{}",
         R"({"ts":1005,"gifts":{},
             "player":{"id":1001,"name":"Player1001","kicked_from_guild":0,"en":50,"en_ts":1000,"gems":50}})"},
        {"logged/player/init", R"({"req_id":8,"token":"old"})", R"({"req_id":8,"ts":1005,"error":"unknown token"})"},
        {"logged/player/void", R"({"token":""})", R"({"ts":1005,"error":"unknown token"})"},
        {"logged/unheard/of", R"({"token":1001})", R"({"ts":1005,"error":"unknown token"})"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Ask(c.Task, 1005, parse(c.Request).as_object()), parse(c.Answer)) << c.Task << c.Request;
}

TEST_F(WorldTest, ATokenFitsOnePlayerOfOneWorld) {
    const auto second = Ask("unlogged/createplayer", 1000).at("login");
    EXPECT_NE(second.at("id"), Login.at("id"));
    EXPECT_EQ(Ask("logged/player/void", 1000, {{"token", second.at("token")}}).at("player").at("id"), second.at("id"));

    World next(Game.Settings);
    next.AddPlayer(1000);
    EXPECT_EQ(next.SenderOf(Login), nullptr);
}

TEST_F(WorldTest, EnergyGrowsPointByPointUntilItIsFull) {
    const struct {
        std::int64_t Now, Energy, LastPoint;
    } steps[] = {{1019, 50, 1000}, {1020, 51, 1020},  {1075, 53, 1060}, {900, 53, 1060},
                 {1080, 54, 1080}, {5000, 100, 2000}, {6000, 100, 2000}};
    for (const auto& step : steps)
        EXPECT_EQ(Ask("logged/player/void", step.Now).at("player"),
                  (Document{{"id", 1001}, {"en", step.Energy}, {"en_ts", step.LastPoint}}))
            << step.Now;
}

TEST_F(WorldTest, AGiftIsPushedOnceAndPaysOnce) {
    Game.Advance(1179);
    EXPECT_THAT(Game.TakePushes(), IsEmpty());
    Game.Advance(1181);
    Game.Advance(1182);
    const auto pushes = Game.TakePushes();
    ASSERT_THAT(pushes, ElementsAre(Field(&Push::To, 1001)));
    const auto gifts = parse(R"({"1":{"ts":1180,"expts":4780,"sender":1,"type":2,"cnt":5,"layout":1}})");
    EXPECT_EQ(parse(pushes[0].Text), (Document{{"ts", 1181}, {"gifts", gifts}}));
    EXPECT_EQ(Ask("logged/player/init", 1182).at("gifts"), gifts);

    Document collected =
        parse(R"({"ts":1182,"player":{"id":1001,"en":64,"en_ts":1180},"gifts":{"1":{"del":1}}})").as_object();
    EXPECT_EQ(Ask("logged/player/collectgift", 1182, {{"gift_id", 1}}), collected);
    collected["ysmg"] = "This gift is gone.";
    EXPECT_EQ(Ask("logged/player/collectgift", 1182, {{"gift_id", "1"}}), collected);
    EXPECT_EQ(Ask("logged/player/init", 1182).at("gifts"), Document());
}

TEST_F(WorldTest, AfterYearsOnlyTheGiftsOfTheLastHourAreThere) {
    Game.Advance(1180);
    constexpr std::int64_t Later = 1'700'000'000;
    const Document gifts = Ask("logged/player/init", Later).at("gifts").as_object();
    EXPECT_EQ(gifts.size(), 20u);
    for (const auto& gift : gifts) EXPECT_GT(gift.value().at("expts").as_int64(), Later);
}

}  // namespace
}  // namespace Server
