#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/guild/banner/GuildBannerRenderer.h"
#include "client/guild/widgets/DrevikMembersRenderer.h"
#include "client/guild/widgets/GuildBanner.h"
#include "client/guild/widgets/GuildMembersOnline.h"
#include "client/guild/widgets/GuildPower.h"
#include "engine/canvas/Image.h"
#include "framework/core/files/FileStorage.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {
namespace {

using namespace testing;
using Look = Bridge::GuildBannerLook;

class GuildWidgetsTest : LargePhone, public ShellTest {
protected:
    explicit GuildWidgetsTest(std::string product = "velmora") : ShellTest(std::move(product)) { GoHome(); }

    template <class T>
    T& Place(const std::string& widget, Vector2 at = {}, float scale = 1) {
        return *Show(fmt::format(R"({{ "use": "Widgets/{0}", "position": [{1}, {2}], "scale": [{3}, {3}] }})", widget,
                                 at.X, at.Y, scale))
                    .template Get<T>();
    }
    template <class Source>
    GuildBanner& BannerFor(const Source& source) {
        auto& banner = Place<GuildBanner>("GuildBanner");
        banner.Setup(source);
        return banner;
    }
    GuildBannerRenderer& Renderer() { return *Core().GetService<GuildBannerRenderer>(); }
    static Sprite PictureIn(const GuildBanner& banner) { return banner.Object().Get<Image>()->GetSprite(); }
    bool ShowsDefault(const GuildBanner& banner) { return PictureIn(banner) == Renderer().GetDefaultBanner(); }
    Sprite WaitForPicture(const GuildBanner& banner) {
        EXPECT_TRUE(WaitUntil([&] { return !ShowsDefault(banner); }));
        return PictureIn(banner);
    }
    auto CountLines(std::string_view text) {
        return std::ranges::count_if(Log(), [&](const std::string& line) { return line.find(text) != line.npos; });
    }

    void PictureAllChoices() {
        Show(R"({ "use": "Widgets/Background" })");
        for (int n = 0; n < 12; ++n)
            Place<GuildBannerDisplay>("LargeGuildBanner", {n % 3 * 208.0f - 208, 408 - n / 3 * 272.0f}, 0.75f)
                .Setup(n < 11 ? Look{n % 6, n % 8, n % 3, n % 4, n % 8, n * 3 % 8} : Look{6, -1, 3, -7, 8, 99}, n > 5);
        Step();
        TakePicture(_product + "-banners");
    }
};

TEST_F(GuildWidgetsTest, TwentyRowsOfThreeGuildsCostThreeBannersAndThreeFilesAfterANewStart) {
    const auto showList = [&] {
        Fill(R"({"guilds": {"900": {"banner": [5, 7, 0, 0, 7, 7]}, "901": {"banner": [5, 7, 1, 0, 7, 7]},
                            "902": {"banner": [5, 7, 2, 0, 7, 7]}}})");
        TakeLog();
        std::vector<GuildBanner*> rows;
        for (int row = 0; row < 20; ++row) rows.push_back(&BannerFor(900 + row % 3));
        for (int row = 19; row >= 0; --row) EXPECT_EQ(WaitForPicture(*rows[row]), WaitForPicture(*rows[row % 3]));
        return PictureIn(*rows[1])->ToPixels();
    };
    const auto files = [&] {
        return Core().FileStorage.GetAllFilesInDirectory("guildBanners", false, "5_7_*").value_or(FileStorage::Paths{});
    };
    const std::string file = "guildBanners/5_7_1_0_7_7.png";
    const Pixels picture = showList();
    EXPECT_EQ(CountLines("guild banner: generating: 5_7"), 3);
    EXPECT_EQ(picture.At(0, 0).A, 0);
    EXPECT_EQ(picture.At(96, 120).A, 255);
    ASSERT_TRUE(WaitUntil([&] { return files().size() == 3; }));

    StartAgain();
    GoHome();
    EXPECT_EQ(showList(), picture);
    EXPECT_EQ(CountLines("guild banner: generating: 5_7"), 0);
    EXPECT_EQ(CountLines("guild banner: loading from file: 5_7"), 3);

    Core().FileStorage.SaveFile(file, "no picture");
    StartAgain();
    GoHome();
    EXPECT_EQ(showList(), picture);
    EXPECT_EQ(CountLines("guild banner: generating: 5_7"), 1);
    ASSERT_TRUE(WaitUntil([&] { return files().size() == 3; }));
    EXPECT_TRUE(DecodePng(Core().FileStorage.LoadFile(file).value_or("")));
    Renderer().ClearSavedRenders();
    EXPECT_TRUE(WaitUntil([&] { return files().empty(); }));
}

TEST_F(GuildWidgetsTest, ABannerShowsOnlyWhatItAskedForLast) {
    const Look fixed{5, 5, 0, 0, 5, 5}, ofB{4, 4, 1, 1, 6, 6};
    const Sprite fixedPicture = WaitForPicture(BannerFor(fixed)), pictureOfB = WaitForPicture(BannerFor(ofB));
    Answer("logged/guild/getotherguild", R"({"guilds": {"900": {"banner": [0, 1, 2, 3, 4, 5]}}})");
    Settle();
    TakeRequests();

    GuildBanner& banner = BannerFor(900);
    banner.Setup(900);
    EXPECT_TRUE(ShowsDefault(banner));
    Fill(R"({"guilds": {"901": {"banner": [4, 4, 1, 1, 6, 6]}}})");
    banner.Setup(901);
    Settle();
    StepSeconds(0.5);
    EXPECT_THAT(TakeRequests(), ElementsAre(R"(logged/guild/getotherguild {"guild_id":900})"));
    EXPECT_EQ(PictureIn(banner), pictureOfB);

    Fill(R"({"guilds": {"901": {"banner": [5, 5, 0, 0, 5, 5]}}})");
    EXPECT_EQ(PictureIn(banner), fixedPicture) << "it follows its guild";
    banner.Setup(ofB);
    Fill(R"({"guilds": {"901": {"banner": [1, 5, 0, 0, 5, 5]}}})");
    StepSeconds(0.5);
    EXPECT_EQ(PictureIn(banner), pictureOfB) << "but not its former one";

    banner.Setup(900);  // has yet to be drawn
    banner.Setup(0);
    StepSeconds(0.5);
    EXPECT_TRUE(ShowsDefault(banner));

    banner.Setup(902);  // the answer does not name it
    StepSeconds(0.5);
    EXPECT_TRUE(ShowsDefault(banner));
}

TEST_F(GuildWidgetsTest, WhatIsNotKnownIsHidden) {
    const std::int64_t guildId = Data().Player.GuildId.Value;
    auto& power = Place<GuildPower>("GuildPower");
    auto& online = Place<GuildMembersOnline>("GuildMembersOnline");
    Show(R"({ "use": "Widgets/PlayerGuildBanner" })");
    Fill(R"({"guilds": {"900": {"p": 77}}})");
    power.Setup(900);
    online.Setup(12345, guildId);
    EXPECT_EQ(TextOf("GuildPower/Power"), "77");
    EXPECT_EQ(TextOf("GuildMembersOnline/Count"), "0");
    EXPECT_TRUE(IsShown("OwnBanner"));

    power.Setup(901);
    online.Setup(0, guildId);
    Fill(R"({"player": {"guild": 0}})");
    for (const auto path : {"GuildPower/Power", "GuildMembersOnline/Count", "OwnBanner"})
        EXPECT_FALSE(IsShown(path)) << path;
}

TEST_F(GuildWidgetsTest, AnIdOutsideItsListLeavesTheElementOutAndTheColourWhite) {
    TakePictures("home-banners");
    PictureAllChoices();
    const SceneObject& odd = *Root().Children().back();
    for (const auto& layer : odd.Children()) {
        const bool isChosen = layer->Name != "Cloth" && layer->Name != "Trim" && layer->Name != "Pole";
        EXPECT_EQ(layer->Get<Image>()->IsEnabled(), !isChosen) << layer->Name;
        EXPECT_EQ(layer->Get<Image>()->GetColor(), Color{}) << layer->Name;
    }
}

class KestrowGuildWidgetsTest : public GuildWidgetsTest {
protected:
    KestrowGuildWidgetsTest() : GuildWidgetsTest("kestrow") {}
};

TEST_F(KestrowGuildWidgetsTest, LeadersOfTheFormerGuildDoNotStay) {
    PictureAllChoices();
    Fill(R"({"guilds": {"900": {"members": {"7001": {"gm": true, "skin": [0]}, "7002": {"deputy": true, "skin": [0]},
                                            "7003": {"deputy": true, "skin": [0]}}}, "901": {"n": "Owls"}}})");
    Answer("logged/guild/getotherguild",
           R"({"guilds": {"901": {"members": {"7004": {"deputy": true, "skin": [0]}}}}})");
    const auto shown = [&] {
        return std::array{IsShown("GuildLeaders/Master"), IsShown("FirstDeputy"), IsShown("SecondDeputy")};
    };
    auto& leaders = Place<DrevikMembersRenderer>("GuildLeaders");
    leaders.Setup(Data().Guilds.GetGuild(900));
    EXPECT_THAT(shown(), ElementsAre(true, true, true));
    leaders.Setup(Data().Guilds.GetGuild(901));
    EXPECT_THAT(shown(), ElementsAre(false, false, false));
    Settle();
    EXPECT_THAT(shown(), ElementsAre(false, true, false));
}

}  // namespace
}  // namespace Velmora
