/*
 * Compares the exact JSON text of the messages, so the order of the fields and the choice between
 * text and number count as much as the values. Most tests give Expect a list of messages, each
 * with its task and the parameters in between, and Expect adds the parts that are common to them.
 * The rest of the tests vary the surroundings that a message reads, such as the time zone, the
 * country and what started the app.
 */
#include "game/runtime/INotificationScheduler.h"
#include "game/runtime/messages/BattleMessages.h"
#include "game/runtime/messages/GuildMessages.h"
#include "game/runtime/messages/PlayerMessages.h"
#include "game/runtime/messages/ServerMessages.h"
#include "game/runtime/messages/SocialMessages.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/framework/FrameworkTest.h"

#include <fmt/format.h>

namespace Velmora::Messages {
namespace {

using std::nullopt;
using testing::HasSubstr;

struct MessagesTest : FrameworkTest {
    struct Case {
        NetworkMessage Message;
        std::string Task, Parameters;
    };

    // Builds the whole expected text around the parameters: request id and platform before them,
    // the task after them. Doubled braces stand for single ones in fmt, and the comma before the
    // task is left out when there are no parameters.
    void Expect(const std::vector<Case>& cases) {
        for (const auto& [message, task, parameters] : cases)
            EXPECT_EQ(message.ToJson(), fmt::format(R"({{"req_id":{},"platform":"android",{}{}"task":"{}"}})",
                                                    message.Id(), parameters, parameters.empty() ? "" : ",", task));
        EXPECT_THAT(Problems(), testing::IsEmpty()) << "what may be left out is no warning";
    }

    // Messages built after this call see the new country, so it has to come before the list of
    // cases.
    void SetCountry(std::string country) {
        const auto locale = std::make_shared<AndroidLocale>();
        locale->Country = std::move(country);
        Core().DeviceInfo.SetLocaleProvider(locale);
    }
};

TEST_F(MessagesTest, SomeIdsTravelAsText) {
    // The same battle id 12 is text when a battle or line is fetched but a bare number when an
    // emoji is set. The large ids show that nothing is cut to 32 bits or turned negative.
    // add_observer appears only when true, whereas pin is also written as 0.
    Expect({
        {BattleGetBattleMessage(12, false), "logged/battle/getbattle", R"("battle_id":"12")"},
        {BattleGetBattleMessage(5000000000, true), "logged/battle/getbattle",
         R"("battle_id":"5000000000","add_observer":1)"},
        {BattleGetLineMessage(12, 3), "logged/battle/getline", R"("battle_id":"12","line_no":"3")"},
        {UseEmojiMessage(12, 3, UINT64_MAX), "logged/battle/setemoji",
         R"("battle_id":12,"line_no":3,"skin_id":18446744073709551615)"},
        {InviteToGuildMessage(42, " Hi \"you\""), "logged/player/invitetoguild",
         R"("player_id":"42","message":" Hi \"you\"")"},
        {RejectInvitationToGuildMessage(-7), "logged/player/rejectinvitationtoguild", R"("invitation_id":"-7")"},
        {PinChatMessage(UINT64_MAX, false), "logged/guild/pinchat", R"("msg_id":"18446744073709551615","pin":0)"},
        {BiPopupClickMessage(4, "Shop", "buy"), "logged/player/bipopupclick",
         R"("bi_popup_id":"4","bi_popup_name":"Shop","bi_player_click":"buy")"},
    });
}

TEST_F(MessagesTest, RollsDifferInTheirNameAndNameAForcedSymbol) {
    // RollSlotType::None leaves dev_force_move out, and other symbols are sent by name. All three
    // messages share the remaining fields, and is_auto is written as 0 or 1 in each.
    Expect({
        {BattleMoveMessage(2, 5, 12, RollSlotType::None, false), "logged/battle/move",
         R"("multiplier":2,"line":5,"battle_id":12,"is_auto":0)"},
        {BossEventMoveMessage(2, 5, 12, RollSlotType::Crit, true), "logged/bossevent/move",
         R"("multiplier":2,"line":5,"battle_id":12,"dev_force_move":"Crit","is_auto":1)"},
        {TournamentBattleMoveMessage(2, 5, 12, RollSlotType::BigXp, false), "logged/tournament/move",
         R"("multiplier":2,"line":5,"battle_id":12,"dev_force_move":"BigXp","is_auto":0)"},
    });
}

TEST_F(MessagesTest, OnlyFetchingAChatSendsAnIdOfZero) {
    const std::string add = "logged/guild/addchat", get = "logged/guild/getchat",
                      translate = "logged/guild/translatechat";
    // Sharing a line leaves msg empty and puts the text in share_info. Its guild id of 0 is sent,
    // unlike the zero ids of a plain chat message.
    const std::string shared =
        R"("msg":"","share_info":"line","share_battle_id":12,"share_guild2_id":0,"share_line_no":3)";
    // For adding and translating, 0 and nullopt both drop the guild and event ids. Fetching drops
    // only nullopt, so its zeros are sent. The optional name and shields of a share also go by
    // presence: an empty name and 0 shields are written, nullopt is not.
    Expect({
        {GuildAddChatMessage("Hi", nullopt, nullopt, false), add, R"("msg":"Hi","is_tournament":0)"},
        {GuildAddChatMessage("Hi", 0, 0, false), add, R"("msg":"Hi","is_tournament":0)"},
        {GuildAddChatMessage("Hi", 20, 7, true), add,
         R"("msg":"Hi","guild2_id":20,"boss_event_id":7,"is_tournament":1)"},
        {GuildAddChatMessage("line", 12, 0, 3, nullopt, nullopt), add, shared},
        {GuildAddChatMessage("line", 12, 0, 3, "", 0), add, shared + R"(,"share_name":"","share_shields":0)"},
        {GuildGetChatMessage(), get, ""},
        {GuildGetChatMessage(30, nullopt, nullopt, true), get, R"("offset":30,"is_tournament":1)"},
        {GuildGetChatMessage(0, 0, 0, false), get, R"("offset":0,"guild2Id":0,"boss_event_id":0,"is_tournament":0)"},
        {GuildTranslateChatMessage(9, 0, nullopt, nullopt), translate, R"("msg_id":"9")"},
        {GuildTranslateChatMessage(9, 20, 7, false), translate,
         R"("msg_id":"9","guild2_id":20,"boss_event_id":7,"is_tournament":0)"},
    });
}

TEST_F(MessagesTest, ListsAreJoinedByCommas) {
    // The six values are written in the order given here, separated by commas and without spaces.
    const Bridge::GuildBannerLook banner{3, 1, 0, 2, 5, 4};
    // Ends with a comma because each row goes on with its own fields. The empty description is
    // sent all the same.
    const std::string guild = R"("name":"North","country":"PL","desc":"",)";
    // A missing list and an empty one differ: skins or a banner given as nullopt leave the field
    // out, while an empty list of friends is sent as empty text. A skin id of 0 keeps its place in
    // the list.
    Expect({
        {GuildCreateMessage("North", "PL", "", banner, true, 8), "logged/guild/takeover",
         guild + R"("banner_csv":"3,1,0,2,5,4","is_open":1,"req_level":8)"},
        {GuildCreateMessage("North", "PL", "", nullopt, true, 8), "logged/guild/takeover",
         guild + R"("is_open":1,"req_level":8)"},
        {GuildEditMessage("North", "PL", "", false, 8), "logged/guild/edit", guild + R"("is_open":0,"req_level":8)"},
        {GuildSetBannerMessage(banner), "logged/guild/setbanner", R"("banner_csv":"3,1,0,2,5,4")"},
        {PlayerSetSkinMessage(std::vector<std::uint64_t>{0, 43, 44}), "logged/player/setskin",
         R"("skins_csv":"0,43,44")"},
        {PlayerSetSkinMessage(nullopt), "logged/player/setskin", ""},
        {PlayerFacebookFriendsMessage({"a", "b", "c"}), "logged/player/fbfriends", R"("facebookid_csv":"a,b,c")"},
        {PlayerFacebookFriendsMessage(std::vector<std::string>()), "logged/player/fbfriends", R"("facebookid_csv":"")"},
    });
}

TEST_F(MessagesTest, WhatIsMissingIsLeftOutOrSentEmpty) {
    // The notification token and the battle ids are sent even when empty, since they are the whole
    // content of their messages. Empty platform ids and an empty static data token are left out,
    // as are confirm and type when their flag is false. Step 0 is a real step and is sent; only
    // nullopt leaves it out.
    Expect({
        {PlayerSendNotificationTokenMessage(""), "logged/player/setnotificationtoken", R"("ntoken":"")"},
        {BackgroundRestoreMessage(""), "logged/player/backgroundrestore", R"("battle_msg_ids":"")"},
        {GetStaticDataMessage("", "de"), "unlogged/getstaticdata", R"("lang":"de")"},
        {GetStaticDataMessage("t", "de"), "unlogged/getstaticdata", R"("token":"t","lang":"de")"},
        {LoginByPlatformIdMessage("f", "t", "", ""), "unlogged/loginbyplatformid", R"("facebook_id":"f","fb_tkn":"t")"},
        {PlayerSetPlatformIdMessage("", "", "a", "", false), "logged/player/setplatformid", R"("apple_id":"a")"},
        {PlayerSetPlatformIdMessage("", "", "", "g", true), "logged/player/setplatformid",
         R"("google_id":"g","confirm":1)"},
        {GuildJoinMessage(10, nullopt, "search"), "logged/guild/join", R"("guild_id":10,"bi_join_type":"search")"},
        {GuildJoinMessage(10, 4, "search"), "logged/guild/join",
         R"("guild_id":10,"invitation_id":4,"bi_join_type":"search")"},
        {SaveTutorialStepMessage(nullopt), "logged/player/savetutorial", ""},
        {SaveTutorialStepMessage(0), "logged/player/savetutorial", R"("restore_state":0)"},
        {BiOfferClickMessage(7, false), "logged/player/biofferclick", R"("offer_id":7)"},
        {BiOfferClickMessage(7, true), "logged/player/biofferclick", R"("offer_id":7,"type":"Shop")"},
        {BiGuildJoinFailMessage(10, "search", "", nullopt), "logged/player/biguildjoinfail",
         R"("bi_guild_id":10,"bi_join_type":"search")"},
        {BiGuildJoinFailMessage(10, "search", "full", 4), "logged/player/biguildjoinfail",
         R"("bi_guild_id":10,"bi_join_type":"search","bi_fail_reason":"full","bi_invitation_id":4)"},
    });
}

TEST_F(MessagesTest, TheListOfFilesIsAskedForTheCallersPlatform) {
    // The given platform takes the place of android, and a version is added before the quality.
    // Expect writes a fixed platform, so the text is built here instead.
    const GetFilesInfoMessage message("Ios", 75);
    EXPECT_EQ(message.ToJson(), fmt::format(R"({{"req_id":{},"platform":"Ios","version":"1.0.1.180","quality":75,)"
                                            R"("task":"unlogged/getfilesinfo"}})",
                                            message.Id()));
}

TEST_F(MessagesTest, ChatTestsHaveNoGroup) {
    // These task names have no slash. ChatMessage also puts the device name in front of the text,
    // and ToText quotes and escapes both together, so the check holds for any device name.
    Expect({
        {ChatMessage("Hi"), "chat", R"("msg":)" + Json::ToText(Core().DeviceInfo.Name + ": Hi")},
        {ChatMultiTestMessage("Hi"), "chatmultitest", R"("msg":"Hi")"},
    });
}

TEST_F(MessagesTest, TheOffsetFromUtcIsInMinutesToTheEast) {
    // TZ counts hours to the west, so the sign turns round: IST-5:30 lies 330 minutes east and
    // BRT3 lies 180 minutes west. The last zone is 110 seconds west, or -1.83 minutes, which is
    // cut towards zero to -1 and not rounded to -2.
    for (const auto& [zone, minutes] : {std::pair{"IST-5:30", "330"}, {"BRT3", "-180"}, {"ODD0:01:50", "-1"}}) {
        // Must be set before the message is built, as the offset is read from the zone in force at
        // that time.
        const EnvironmentVariable timeZone("TZ", zone);
        Expect({{GuildSearchMessage("", ""), "logged/guild/search",
                 std::string(R"("query":"","country":"","utc_offset":)") + minutes}});
    }
}

TEST_F(MessagesTest, TheLoginTellsOfTheDeviceAndTheLaunch) {
    // One hour east of UTC, which gives the utc_offset of 60 below.
    const EnvironmentVariable timeZone("TZ", "CET-1");
    // The device id and model depend on the machine that runs the test, so they are taken from
    // DeviceInfo and escaped as JSON.
    const std::string rest =
        fmt::format(R"("player_lang":"de","device_id":{},"device_model":{})", Json::ToText(Core().DeviceInfo.DeviceId),
                    Json::ToText(Core().DeviceInfo.Model));
    // An empty country leaves country_code out of both messages.
    SetCountry("");
    Expect({
        {CreatePlayerMessage("de"), "unlogged/createplayer", R"("lang":"de")"},
        {PlayerInitMessage(false, "de"), "logged/player/init", R"("utc_offset":60,)" + rest},
    });
    // With a country both messages carry country_code. The flag set to true adds applaunch, which
    // is normal while no notification scheduler is registered.
    SetCountry("PL");
    Expect({
        {CreatePlayerMessage("de"), "unlogged/createplayer", R"("country_code":"PL","lang":"de")"},
        {PlayerInitMessage(true, "de"), "logged/player/init",
         R"("utc_offset":60,"country_code":"PL","applaunch":"normal",)" + rest},
    });

    // Returns whatever StartedBy holds at the time. The empty text it begins with means that no
    // notification started the app.
    struct Scheduler : Owner, INotificationScheduler {
        std::string AppStartNotificationId() const override { return StartedBy; }
        std::string StartedBy;
    } scheduler;
    // The service is registered by pointer, so a later change to StartedBy is seen by the next
    // message that is built.
    Core().AddService<INotificationScheduler>(&scheduler);
    EXPECT_THAT(PlayerInitMessage(true, "de").ToJson(), HasSubstr(R"("applaunch":"normal")"));
    scheduler.StartedBy = "energy_full";
    // The message tells only that a notification started the app; applaunch does not hold the
    // notification's id.
    EXPECT_THAT(PlayerInitMessage(true, "de").ToJson(), HasSubstr(R"("applaunch":"notification")"));
}

}  // namespace
}  // namespace Velmora::Messages
