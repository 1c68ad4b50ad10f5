#include "client/shell/players/CountryFlags.h"
#include "client/shell/players/LastOnlineTimeIndicator.h"
#include "client/shell/players/OnlineMarkers.h"
#include "client/shell/players/PlayerFacts.h"
#include "client/shell/players/UserAvatar.h"
#include "client/shell/players/UserAvatars.h"
#include "engine/base/Files.h"
#include "engine/canvas/EncodePng.h"
#include "engine/canvas/Image.h"
#include "engine/text/Label.h"
#include "framework/core/files/FileStorage.h"
#include "framework/net/Http.h"
#include "tests/support/client/ShellTest.h"

#include <ctime>

namespace Velmora {
namespace {

using namespace testing;

// Some of the local server's people.
constexpr std::int64_t Rowan = 101, Marisol = 102, WithoutPicture = 104, WithLostPicture = 307;
constexpr UserAvatar::Extras Everything{.Level = true, .Online = true, .CountryFlag = true, .DivisionLevelCap = true};

Pixels PortraitOf(std::int64_t id) {
    const std::map<std::int64_t, const char*> faces{
        {Rowan, "19-276-99-129-0"}, {Marisol, "17-121-99-13-1"}, {406, "19-121-328-129-0"}};
    return ReadSprite(ProjectFolder() / fmt::format("localserver/data/avatars/velmora/{}.png", faces.at(id)))
        ->ToPixels();
}

std::clock_t ThreadTime() {  // of the processor, in this thread alone
    timespec spent{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &spent);
    return spent.tv_sec * CLOCKS_PER_SEC + spent.tv_nsec / (1'000'000'000 / CLOCKS_PER_SEC);
}

class PlayersTest : LargePhone, public ShellTest {
protected:
    PlayersTest() { GoHome(); }

    UserAvatar& ShowAvatar(std::int64_t id) {
        auto& avatar = *Instantiate(Template::Load("Widgets/UserAvatar"), *Find("Canvas"))->GetBelow<UserAvatar>();
        avatar.Object().SetActive(true);
        avatar.Setup(id, Everything);
        return avatar;
    }
    static Image& PartOf(UserAvatar& avatar, const char* name) {
        return *avatar.Object().Find(name)->GetBelow<Image>();
    }
    static Sprite FaceOf(UserAvatar& avatar) { return PartOf(avatar, "Face").GetSprite(); }
    bool ComesToShow(UserAvatar& avatar, const Pixels& picture) {
        return WaitUntil([&] { return FaceOf(avatar)->ToPixels() == picture; });
    }
    auto CountLines(std::string_view text) {
        return std::ranges::count_if(Log(), [&](const std::string& line) { return line.find(text) != line.npos; });
    }
    auto Downloads() { return CountLines("hero avatar: downloading: "); }
    static std::string FileOf(std::int64_t id) { return fmt::format("user_avatars/{}_{}.png", id, 1'710'000'000 + id); }

    std::optional<bool> Upload(const Sprite& picture) {
        _verdicts.clear();
        Core().GetService<UserAvatars>()->UploadMyAvatar(picture, Verdict());
        return WaitUntil([&] { return !_verdicts.empty(); }) ? std::optional<bool>(_verdicts[0]) : std::nullopt;
    }
    Sprite FlagOf(const std::string& code) {
        std::optional<Sprite> flag;
        Core().GetService<CountryFlags>()->GetFlag(code, Late([&](Sprite loaded) { flag = loaded; }));
        EXPECT_TRUE(StepUntil([&] { return flag.has_value(); })) << code;
        return flag.value_or(nullptr);
    }
};

TEST_F(PlayersTest, APictureIsDownloadedOnceForAllWidgetsAndRunsUnlessItsFileBreaks) {
    ShowAvatar(Rowan).Object().Destroy();
    ShowAvatar(Marisol).Object().SetActive(false);  // nobody waits for hers when its turn comes
    UserAvatar &first = ShowAvatar(Rowan), &second = ShowAvatar(Rowan);
    ASSERT_TRUE(ComesToShow(first, PortraitOf(Rowan)));
    EXPECT_EQ(FaceOf(second), FaceOf(first));
    EXPECT_EQ(FaceOf(ShowAvatar(Rowan)), FaceOf(first));
    EXPECT_EQ(Downloads(), 1);

    Core().FileStorage.SaveFile(FileOf(Marisol), "no picture");
    TakeLog();
    StartAgain();
    GoHome();
    EXPECT_TRUE(ComesToShow(ShowAvatar(Rowan), PortraitOf(Rowan)));
    EXPECT_EQ(Downloads(), 0);
    EXPECT_TRUE(ComesToShow(ShowAvatar(Marisol), PortraitOf(Marisol)));
    EXPECT_EQ(Downloads(), 1);
    EXPECT_TRUE(WaitUntil([&] { return Core().FileStorage.FileExists(FileOf(Marisol)); }));
    EXPECT_TRUE(DecodePng(Core().FileStorage.LoadFile(FileOf(Marisol)).value_or("")));
}

TEST_F(PlayersTest, AReusedWidgetShowsNothingOfTheFormerPlayer) {
    UserAvatar &reused = ShowAvatar(Rowan), &witness = ShowAvatar(Rowan);
    reused.Setup(-3, Everything);
    ASSERT_TRUE(ComesToShow(witness, PortraitOf(Rowan)));
    StepFrames(5);
    EXPECT_EQ(FaceOf(reused), LoadSprite("Sprites/BotAvatar"));
    EXPECT_FALSE(PartOf(reused, "FlagPicture").IsEnabled());
    EXPECT_EQ(reused.Object().GetBelow<Label>()->Text(), "");

    witness.Setup(Marisol, Everything);
    EXPECT_EQ(FaceOf(witness), LoadSprite("Sprites/DefaultAvatar"));
    ASSERT_TRUE(ComesToShow(witness, PortraitOf(Marisol)));
    witness.Setup(0, Everything);
    EXPECT_EQ(FaceOf(witness)->ToPixels(), PortraitOf(Marisol));
    witness.Setup(WithoutPicture, Everything);
    EXPECT_EQ(FaceOf(witness), LoadSprite("Sprites/DefaultAvatar"));
    EXPECT_EQ(Downloads(), 2);
}

TEST_F(PlayersTest, AFailedDownloadLeavesTheDefaultPictureAndIsTriedAgain) {
    UserAvatar& avatar = ShowAvatar(WithLostPicture);
    ASSERT_TRUE(WaitUntil([&] { return CountLines("cannot download avatar") > 0; }));
    EXPECT_THAT(Problems(), Each(HasSubstr("cannot download avatar")));
    EXPECT_EQ(FaceOf(avatar), LoadSprite("Sprites/DefaultAvatar"));

    const auto downloads = Downloads();
    Fill(R"({"pinfo": {"9": {}}, "guilds": {"9": {}}, "battle_log": {"9": {}}})");
    ShowAvatar(WithLostPicture);
    StepFrames(5);
    EXPECT_EQ(Downloads(), downloads) << "neither with each event nor for each widget";

    const auto downloadFrom = [&](const std::string& url) {
        const std::string newPicture = R"("guilds": {"30": {"members": {"307": {"av": 5}}}})";
        Fill(fmt::format(R"({{"setup": {{"avatar_url": "{}"}}, {}}})", url, newPicture));
        TakeLog();
        avatar.Object().SetActive(false);
        avatar.Object().SetActive(true);
    };
    downloadFrom("");
    EXPECT_GT(CountLines("missing avatars url"), 0);
    for (const std::string& body : {std::string("<html>"), EncodePng(Pixels(2049, 1))}) {
        Server::LocalServer other({.Http = [&](const Server::HttpRequest&) {
            return Server::HttpResponse{200, body};
        }});
        downloadFrom(other.HttpUrl());
        ASSERT_TRUE(WaitUntil([&] { return CountLines("avatar not downloaded, status code: 200") > 0; }));
        EXPECT_EQ(FaceOf(avatar), LoadSprite("Sprites/DefaultAvatar"));
    }
    downloadFrom(fmt::format("{}avatars/{}", _server.HttpUrl(), Rowan));
    EXPECT_TRUE(ComesToShow(avatar, PortraitOf(Rowan)));
}

// It would hold everybody who meets its player.
TEST_F(PlayersTest, AHugePictureDoesNotHoldTheGame) {
    Pixels noise(2048, 2048);
    for (std::uint32_t state = 1; Pixel & pixel : noise.Data) {
        state = state * 1664525 + 1013904223;
        if (state >> 31) pixel = {255, 255, 255, 255};
    }
    const std::clock_t start = ThreadTime();
    const std::string body = EncodePng(noise);
    const std::clock_t encoding = ThreadTime() - start;
    Server::LocalServer other({.Http = [&](const Server::HttpRequest&) { return Server::HttpResponse{200, body}; }});
    Fill(fmt::format(R"({{"setup": {{"avatar_url": "{}"}}}})", other.HttpUrl()));
    UserAvatar& avatar = ShowAvatar(Rowan);
    const Sprite before = FaceOf(avatar);
    std::clock_t longest = 0;
    EXPECT_TRUE(StepUntil(
        [&, last = ThreadTime()]() mutable {
            const std::clock_t now = ThreadTime();
            longest = std::max(longest, now - std::exchange(last, now));
            return Core().FileStorage.FileExists(FileOf(Rowan));
        },
        100));
    EXPECT_NE(FaceOf(avatar), before);
    EXPECT_LT(longest, encoding / 2);
    EXPECT_THAT(Problems(), Each(HasSubstr("is running for over"))) << "which a busy machine may take";
}

TEST_F(PlayersTest, ThePlayersOwnNewPortraitIsAskedForAgainUntilTheServerHasIt) {
    const std::int64_t own = Data().Player.Id.Value;
    Fill(R"({"player": {"av": 5}})");  // ahead of the picture itself
    ShowAvatar(own);
    ASSERT_TRUE(WaitUntil([&] { return CountLines("cannot download avatar") > 0; }));
    EXPECT_THAT(Problems(), Each(HasSubstr("cannot download avatar")));
    Fill(fmt::format(R"({{"setup": {{"avatar_url": "{}avatars/{}"}}}})", _server.HttpUrl(), Rowan));
    EXPECT_TRUE(ComesToShow(ShowAvatar(own), PortraitOf(Rowan)));
}

TEST_F(PlayersTest, ADeviceWithLittleMemoryReadsTheFileEachTime) {
    Core().DeviceInfo.SetPhysicalMemoryMB(512);
    ASSERT_TRUE(ComesToShow(ShowAvatar(Rowan), PortraitOf(Rowan)));
    ASSERT_TRUE(ComesToShow(ShowAvatar(Rowan), PortraitOf(Rowan)));
    EXPECT_GT(CountLines("user avatar: loading from file: 101_1710000101"), 0);
    EXPECT_EQ(Downloads(), 1);
}

TEST_F(PlayersTest, AnUploadReachesThePlayersWidgetsAndReplacesTheFile) {
    UserAvatar& avatar = ShowAvatar(Data().Player.Id.Value);
    const std::string stranger = fmt::format("user_avatars/{}0_5.png", Data().Player.Id.Value);
    Core().FileStorage.SaveFile(stranger, "his");
    for (const Pixels& picture : {Pixels(8, 4, {200, 10, 10, 255}), Pixels(4, 8, {10, 200, 10, 128})}) {
        EXPECT_EQ(Upload(MakeSprite(picture)), true);
        EXPECT_TRUE(ComesToShow(avatar, picture));
    }
    const std::string own =
        fmt::format("user_avatars/{}_{}.png", Data().Player.Id.Value, Data().Player.AvatarTimestamp.Value);
    EXPECT_TRUE(WaitUntil([&] { return Core().FileStorage.FileExists(own); }));
    EXPECT_THAT(*Core().FileStorage.GetAllFilesInDirectory("user_avatars"), UnorderedElementsAre(own, stranger));

    EXPECT_EQ(Upload(nullptr), false);
    LocalData().Token.Set("nobody's");
    EXPECT_EQ(Upload(FaceOf(avatar)), false);
    LocalData().Token.Set("");
    EXPECT_EQ(Upload(FaceOf(avatar)), false);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("null avatar texture"), HasSubstr("cannot upload avatar"),
                                        HasSubstr("empty token")));

    int status = 0;
    SendHttp({.Url = _server.HttpUrl() + "api/uploadavatar/", .Post = true, .Headers = {"Authorization: Basic YTpi"}},
             Late([&](const HttpAnswer& answer) { status = answer.Status; }));
    ASSERT_TRUE(WaitUntil([&] { return status != 0; }));
    EXPECT_EQ(status, 401);
}

TEST_F(PlayersTest, EveryListedCodeHasAFlagAndNoCodeLeadsElsewhere) {
    std::vector<std::string> listed;
    for (int region = 0; region < 5; ++region)
        Core().GetService<CountryFlags>()->GetCountyCodes(
            CountryFlagRegion{region}, Late([&](const std::optional<CountryFlags::Codes>& codes) {
                listed.insert(listed.end(), codes.value().begin(), codes.value().end());
            }));
    for (const std::string& code : listed) EXPECT_TRUE(FlagOf(code)) << code;
    for (const auto& [guildId, guild] : Data().Guilds)
        for (const auto& [id, member] : guild->Members) EXPECT_THAT(listed, Contains(member->CountryCode.Value));
    for (const char* code : {"", "XX", "../Europe/DE", "../../BotAvatar", "..\\DE", "./DE"})
        EXPECT_FALSE(FlagOf(code)) << code;
}

TEST_F(PlayersTest, WhoDropsOutOfTheListStaysOnlineForAMinute) {
    Control("silence on");
    OnlineMarkers& markers = *Core().GetService<OnlineMarkers>();
    Fill(R"({"guilds": {"9": {"members": {"901": {}, "902": {}, "-1": {}}}}, "pinfo": {"903": {}},
             "battle_log": {"9": {}}, "onids": [901, 903, 904, -1]})");
    for (const std::int64_t id : {901, 903, 904}) EXPECT_TRUE(markers.IsOnline(id)) << id;
    for (const std::int64_t id : {902, 0, -1}) EXPECT_FALSE(markers.IsOnline(id)) << id;
    EXPECT_TRUE(markers.IsOnline(Data().Player.Id.Value));
    EXPECT_EQ(markers.GuildOnlineCounter(9), 1);
    EXPECT_EQ(markers.GuildOnlineCounter(99), 0);

    MultiSwitch& dot = *ShowAvatar(901).Object().Find("OnlineState")->GetBelow<MultiSwitch>();
    Fill(R"({"onids": []})");
    _clock->Advance(55);
    StepSeconds(1.1);
    EXPECT_EQ(dot.State(), 1);
    EXPECT_TRUE(markers.IsOnline(903));
    EXPECT_FALSE(markers.IsOnline(904));
    _clock->Advance(5);
    StepSeconds(1.1);
    EXPECT_EQ(dot.State(), 0);
    EXPECT_FALSE(markers.IsOnline(903));
}

TEST_F(PlayersTest, AGuildsFightersAreCountedOnceAndForEachBattle) {
    OnlineMarkers& markers = *Core().GetService<OnlineMarkers>();
    const auto battle = Data().BattleLog.GetBattle(101);
    const std::int64_t first = battle->Guild1Id.Value, second = battle->Guild2Id.Value;
    const auto counts = [&] {
        return std::array{markers.BattleOnlineCounter(101, first), markers.BattleOnlineCounter(101, second),
                          markers.BattleOnlineCounter(103, first), markers.BattleOnlineCounter(999, first)};
    };
    Fill(R"({"onids": [901, 902, 903]})");
    const auto before = counts();
    Fill(
        R"({"battle_log": {"101": {"fighters": {"0": [{"id": 901, "tm": 1}, {"id": 903, "tm": 2}, {"id": 904, "tm": 2}],
                                                 "1": [{"id": 901, "tm": 1}, {"id": 902, "tm": 1}]}}}})");
    EXPECT_THAT(counts(), ElementsAre(before[0] + 2, before[1] + 1, before[2], 0));
}

TEST_F(PlayersTest, TheLevelCapIsThatOfThePlayersGuild) {
    Fill(R"({"static_gamesettings": {"division_limits_enabled": true},
             "static_divisionlevel": [{"div_no": 1, "max_lvl": 10}], "guilds": {"9": {"div": 99}},
             "pinfo": {"901": {"lvl": 10, "guild": 10}, "902": {"lvl": 50, "guild": 9}, "903": {"guild": 10}}})");
    for (const auto& [id, expected] :
         {std::pair{Rowan, true}, {Marisol, true}, {103, false}, {901, true}, {902, false}, {903, false}})
        EXPECT_EQ(PlayerFacts::HasReachedLevelCap(Data(), id), expected) << id;

    Instantiate(Template::Load("Widgets/Background"), *Find("Canvas"))->SetActive(true);
    int place = 0;
    for (const auto& [guildId, guild] : Data().Guilds)
        for (const auto& [id, member] : guild->Members) {
            const Vector2 position{place % 5 * 120.0f - 240, 400.0f - place / 5 * 120};
            ShowAvatar(id % 100 == 7 ? -id : id).Object().SetLocalPosition(position);
            ++place;
        }
    UserAvatar& last = ShowAvatar(406);  // its picture is at the end of the queue
    ASSERT_TRUE(ComesToShow(last, PortraitOf(406)));
    last.Object().Destroy();
    StepSeconds(0.5);
    TakePicture("avatars");

    Fill(R"({"static_gamesettings": {"division_limits_enabled": false}})");
    EXPECT_FALSE(PlayerFacts::HasReachedLevelCap(Data(), Rowan));
}

TEST_F(PlayersTest, TheLastSeenTimeIsColouredByItsAge) {
    const auto object = Instantiate(Template::Load("Widgets/LastOnlineTime"), *Find("Canvas"));
    object->SetActive(true);
    auto& indicator = *object->GetBelow<LastOnlineTimeIndicator>();
    for (const auto& [age, state] : {std::pair{0, 0}, {3600, 0}, {3601, 1}, {259'201, 2}}) {
        indicator.Setup(GameServices::GetCurrentTimestamp() - age);
        EXPECT_EQ(object->GetBelow<MultiSwitch>()->State(), state) << age;
    }
    EXPECT_THAT(object->GetBelow<Label>()->Text(), HasSubstr("3 days"));
    SetLanguage("de");
    EXPECT_THAT(object->GetBelow<Label>()->Text(), HasSubstr("3 Tage"));
    indicator.Setup(std::nullopt);
    EXPECT_EQ(object->GetBelow<Label>()->Text(), "");
}

}  // namespace
}  // namespace Velmora
