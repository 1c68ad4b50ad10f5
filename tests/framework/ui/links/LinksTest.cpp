/*
 * Checks what leaves the application through links: support mails, web addresses and shared texts.
 * The fixture replaces the system's opening of addresses with a recorder, so nothing is really
 * opened and a test can compare the exact address. A second switch makes the recorder refuse,
 * which has to end in a warning.
 */
#include "framework/ui/links/MailComposer.h"
#include "framework/ui/links/SharingUtils.h"
#include "framework/ui/links/UrlOpener.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/framework/FrameworkTest.h"
#include "tests/support/framework/TestLocalization.h"

namespace Tessane {
namespace {

using testing::ElementsAre, testing::HasSubstr;

class LinksTest : public FrameworkTest {
protected:
    LinksTest() {
        // The result stands for the answer of the system, read from _systemOpens at each call, so
        // a test may change it after construction.
        _application->OpenUrl = [this](const std::string& address) {
            _opened.push_back(address);
            return _systemOpens;
        };
    }
    // The button reaches the opener on the same object. As long as the tag has no translation, the
    // default address is used.
    SceneObject& ShowLink() {
        SceneObject& link = Show(R"({ "use": "Widgets/Button", "Canvas": {},
            "TessaneButton": { "_onClick": "Button.OpenUrl" },
            "UrlOpener": { "_urlTag": "T_TERMS_URL", "_urlDefault": "https://velmora.example/terms" } })");
        Step();
        return link;
    }

    std::vector<std::string> _opened;
    bool _systemOpens = true;
};

TEST_F(LinksTest, TheSupportMailCarriesTheFactsInTheirOrder) {
    // In a POSIX zone the sign is reversed: "EAST-2" is two hours ahead of UTC. The chosen second
    // is 23:04:05 on 29 February in UTC and so already 1 March in local time, which checks day and
    // month as well.
    const EnvironmentVariable zone("TZ", "EAST-2");
    _clock->SetUnixTime(1709247845);
    DeviceInfo& device = Core().DeviceInfo;
    device.SetLocaleProvider(std::make_shared<FakeLocale>());
    device.SetPhysicalMemoryMB(3000);
    Device::Current().ForcedReachability = NetworkReachability::ReachableViaCarrierDataNetwork;

    // Values that depend on the machine are taken from the same DeviceInfo, so the test holds on
    // any of them. An empty player name leaves its line in place.
    const std::string info =
        fmt::format(R"(----- DO NOT DELETE -----
Time: 03/01/2024 01:04:05
Time UTC: 02/29/2024 23:04:05
Version: 1.2
Player ID: 77
Player name: {}
Device: {}
Device ID: {}
System: {}
Memory: 3000
Graphics: {}
Store: DE
Language: pl
Country: PL
Network type: ReachableViaCarrierDataNetwork
-------------------------
)",
                    "", device.Model, device.DeviceId, device.OperatingSystem, device.GraphicsDeviceName);
    EXPECT_EQ(MailComposer::UserInfo("1.2", "77", "", "DE"), info);

    MailComposer::SendToSupport("1.2", "77", "", "DE");
    // Three encoded line breaks stand before the facts and keep space above them.
    EXPECT_THAT(_opened, ElementsAre("mailto:support@velmora.example?subject=Velmora%20-%20SUPPORT&body=%0A%0A%0A" +
                                     MailComposer::EscapeText(info)));
}

TEST_F(LinksTest, NoTextCanAddToAMailLink) {
    MailComposer::SendMail("a@b.example", {}, "Zoë +1&bcc=x?%");
    // The empty subject keeps its key. "ë" becomes its two UTF-8 bytes, and "&" becomes %26, so
    // "bcc" stays part of the body and is no field of its own.
    EXPECT_THAT(_opened, ElementsAre("mailto:a@b.example?subject=&body=Zo%C3%AB%20%2B1%26bcc%3Dx%3F%25"));
}

using LinksWithoutServicesTest = EngineTest;

TEST_F(LinksWithoutServicesTest, NoMailOpens) {
    // Without the services an attempt to open anything fails the test.
    _application->OpenUrl = [](const std::string& address) {
        ADD_FAILURE() << address;
        return true;
    };
    MailComposer::SendToSupport("1.2", "", "", "");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot send mail, device info is missing")));
}

TEST_F(LinksTest, OnlyAWebAddressFromTheTranslationsIsOpened) {
    const std::string fallback = "https://velmora.example/terms";
    SceneObject& link = ShowLink();
    Tap(link);
    EXPECT_THAT(std::exchange(_opened, {}), ElementsAre(fallback));  // without a service, and without a warning

    // From here on the tag can have a translation; before, there was no service to ask.
    TestLocalization localization;
    // The scheme may be in capitals, and port, query and fragment are passed on unchanged.
    for (const char* good : {"https://velmora.example/de?a=1#b", "HTTP://velmora.example:8080"}) {
        localization.Add("T_TERMS_URL", good);
        Tap(link);
        EXPECT_THAT(std::exchange(_opened, {}), ElementsAre(good));
    }
    // Other schemes, paths, a missing scheme or host, a space and a scheme that merely begins with
    // "https" are all refused.
    for (const std::string bad : {"", "ftp://velmora.example", "file:///etc/passwd", "/terms", "velmora.example",
                                  "https://", "https://two words", "httpsx://velmora.example"}) {
        localization.Add("T_TERMS_URL", bad);
        Tap(link);
        EXPECT_THAT(std::exchange(_opened, {}), ElementsAre(fallback)) << bad;
        // An empty translation gives nothing to quote, so the warning names the tag instead.
        EXPECT_THAT(Problems(),
                    ElementsAre("Invalid url: " + (bad.empty() ? "T_TERMS_URL" : bad) + ", using default " + fallback));
    }
}

TEST_F(LinksTest, ARefusalOfTheSystemIsAWarning) {
    _systemOpens = false;
    Tap(ShowLink());
    MailComposer::SendMail("a@b.example", "Hello", "");
    // Both ways out, the button and the mail, report the refused address.
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("https://velmora.example/terms"), HasSubstr("a@b.example")));
}

TEST_F(LinksTest, SharingFillsTheClipboardUnlessATextIsEmpty) {
    SharingUtils::Share("Invitation", "Join my guild");
    SharingUtils::Share("", "Other");
    SharingUtils::Share("Other", "");
    // The two refused calls leave the clipboard as the first one filled it.
    EXPECT_EQ(_application->Clipboard(), "Join my guild");
    EXPECT_THAT(Problems(),
                ElementsAre("trying to share empty title or message", "trying to share empty title or message"));
}

}  // namespace
}  // namespace Tessane
