/*
 * Drives the bug report form of one product from the strip button through missing fields, a
 * refused upload, a successful upload and a second opening. The colour of one screen point ties
 * the steps together: it is read from the game before the form opens, must differ while the form
 * covers it, and must be back in the picture that was sent. The typed fields and the host's answer
 * carry over from step to step, so the order matters.
 */
#include "devtools/bugreport/BugReporter.h"
#include "tests/support/devtools/DevToolsTest.h"

namespace Velmora {
namespace {

using namespace testing;

struct BugReportTest : DevToolsTest {
    BugReportTest() : DevToolsTest("kestrow") {}

    void OpenForm() {
        Tap("Strip/OpenBugReport");
        // A failed ASSERT_TRUE leaves only this helper, so the calling test still runs on into its
        // next step.
        ASSERT_TRUE(StepUntilShown("Form/Content", 60));
        Step();
    }
};

TEST_F(BugReportTest, ATesterSendsTheirWordsWithTheLogsAndAPictureOfTheGame) {
    GoHome();
    _data.Write("tessane/logs/8.log", "last but one\n");
    _data.Write("tessane/logs/9.log", "last\n");
    const std::string separator = "----------------------- NEXT LOG -----------------------\n";
    // The separator stands before each log, the first one included, and 8.log comes before 9.log.
    EXPECT_EQ(BugReporter().CollectLogs(), separator + "last but one\n" + separator + "last\n");

    const Vector2 onTheForm{-270, 300};
    const Pixel ofTheGame = PixelAt(Window::Current().Capture(), onTheForm);
    OpenForm();
    Tap("Form/Send");
    EXPECT_TRUE(IsShown("NameRequired"));
    Tap("Form/Name");
    Type("Ada");
    Tap("Form/Description");
    Type("I tapped the second battle twice, and the banner of our guild stayed grey until I started the game again.");
    Tap("Form/Send");
    EXPECT_TRUE(IsShown("TitleRequired") && !IsShown("NameRequired"));
    StepSeconds(0.5);
    EXPECT_NE(PixelAt(TakePicture("bug-report"), onTheForm), ofTheGame);

    Tap("Form/Title");
    Type("Grey banner");
    // The host keeps answering 500 until "reports 0" below, which lets the same filled form be
    // sent again without retyping.
    _host.Control("reports 500");
    Tap("Form/Send");
    EXPECT_TRUE(IsShown("Sending"));
    ASSERT_TRUE(StepUntil([&] { return !IsShown("Sending"); }));
    EXPECT_THAT(Problems(), ElementsAre("[BUG_REPORTER] HTTP status 500"));
    EXPECT_TRUE(IsShown("NotSent"));
    TakePicture("bug-report-not-sent");
    _host.Control("reports 0");
    Tap("Form/Send");
    EXPECT_FALSE(IsShown("NotSent"));
    EXPECT_THAT(AwaitReport("bugs/0001"),
                AllOf(StartsWith(R"({"reporter":"Ada","title":"Grey banner","description":"user name: Ada\nversion: )"),
                      HasSubstr(R"(\nos: android\nplayer_id: 1001\ndescription:\nI tapped)"),
                      EndsWith(R"("files":{"1.zip":"log_data.zip","2.png":"screenshot.png"}})")));
    const Pixels sent = DecodePngPixels(ReadWholeFile(ReportFolder("bugs/0001") / "2.png").value()).value();
    EXPECT_EQ(PixelAt(sent, onTheForm), ofTheGame);
    ASSERT_TRUE(StepUntil([&] { return !IsShown("Form"); }));

    OpenForm();
    // After a successful report the name is kept for the next one, while the title starts empty.
    EXPECT_EQ(TextOf("Form/Name"), "Ada");
    EXPECT_EQ(TextOf("Form/Title"), "");
    PressKey(Key::Escape);
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("Form") || IsShown("Panels/Confirm"));
}

}  // namespace
}  // namespace Velmora
