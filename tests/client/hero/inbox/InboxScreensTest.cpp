#include "client/hero/inbox/PlayerMessageFormatter.h"
#include "client/hero/inbox/PlayerMessagePopup.h"
#include "engine/canvas/EncodePng.h"
#include "framework/core/files/FileStorage.h"
#include "tests/support/client/PlayerScreensTest.h"

namespace Velmora {

namespace {

using namespace testing;

TEST(MessageFormatterTest, ParagraphsAndPictures) {
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"One\n[file=a.png]\nTwo", "(One)<a.png>(Two)"},
        {"[file=a][file=b]", "<a><b>"},
        {"\n\nOne\n\n", "(\nOne\n)"},
        {"[file=a\nb]", "([file=a\nb])"},
        {"One [file=a\nTwo[file=b]] [file=", "(One [file=a\nTwo)<b>(] [file=)"},
        {"[file=]", "<>"}};
    for (const auto& [text, expected] : cases) {
        std::string blocks;
        for (const auto& block : PlayerMessageFormatter::FormatMessage(text))
            blocks += block.Type == PlayerMessageConfig::Kind::Image ? "<" + block.Key + ">" : "(" + block.Key + ")";
        EXPECT_EQ(blocks, expected);
    }
}

struct InboxScreensTest : PlayerScreensTest {
    void Read(std::int64_t id) {
        Open(PanelType::PlayerMessagePopup, PlayerMessagePopup::Config{Data().PlayerMessages.Get(id)});
        ASSERT_TRUE(WaitUntil([this] { return !IsShown("Illustration/Spinner"); }));
    }
};
IN_BOTH_PRODUCTS(InboxScreensTest);

TEST_P(InboxScreensTest, ARefusedRewardCanBeClaimedAgain) {
    Read(1);
    EXPECT_THAT(TakeTasks(), Contains("logged/messages/markread"));
    EXPECT_EQ(Find("Illustration/Picture")->LocalRect().Size(), (Vector2{440, 190}));
    Pictures("message");

    const auto gems = Data().Player.Gems.Value;
    Answer("logged/messages/collect", R"({"ysmg": "Not today."})");
    Do("PlayerMessagePopup/Claim");
    EXPECT_EQ(Alert(), "Not today.");
    Answer("logged/messages/collect", "");
    Do("PlayerMessagePopup/Claim");
    EXPECT_EQ(Data().Player.Gems.Value, gems + 20);
    EXPECT_FALSE(IsShown("PlayerMessagePopup"));

    Read(1);
    EXPECT_TRUE(IsShown("PlayerMessagePopup/Collected"));
    Do("PlayerMessagePopup/CloseButton");
    Fill(R"({"player_messages": {"2": {"t": "News", "msg": "A letter without a gift", "exp": 4000000000}}})");
    Read(2);
    EXPECT_FALSE(IsShown("PlayerMessagePopup/Gift") || IsShown("Illustration"));
    Do("PlayerMessagePopup/CloseButton");

    Fill(R"({"player_messages": {"3": {"t": "Late", "exp": 4000000000, "tkn": 0, "reward": {"gems": 5}}}})");
    Read(3);
    Fill(R"({"player_messages": {"3": {"del": 1}}})");
    Do("PlayerMessagePopup/Claim");
    EXPECT_EQ(Alert(), "This letter has expired.");
    EXPECT_FALSE(IsShown("PlayerMessagePopup"));
}

TEST_P(InboxScreensTest, LettersAreInThePlayersLanguage) {
    SetLanguage("de");
    Open(PanelType::Gifts);
    EXPECT_EQ(TextOf("Message/Sender"), "Das Team");
    EXPECT_EQ(TextOf("Message/Subject"), "Ein Willkommensgeschenk");
    Read(1);
    EXPECT_EQ(TextOf("PlayerMessagePopup/Title"), "Ein Willkommensgeschenk");
    EXPECT_THAT(TextOf("PlayerMessagePopup/Paragraph"), StartsWith(_product == "kestrow" ? "Niemand" : "Jeder Held"));
}

TEST_P(InboxScreensTest, BadPicturesAreLeftOutAndUnnamedFilesGo) {
    FileStorage& files = Core().FileStorage;
    files.SaveFile("secret.dat", "token");
    files.SaveFile("player_messages/old.png", "old");
    files.SaveFile("player_messages/welcome.png", "broken");
    Fill(R"({"player_messages": {"1": {"msg": "[file=../secret.dat][file=][file=gone.png][file=welcome.png]"}}})");
    EXPECT_FALSE(files.FileExists("player_messages/old.png"));
    EXPECT_TRUE(files.FileExists("player_messages/welcome.png"));

    Read(1);
    EXPECT_TRUE(IsShown("Illustration/Picture"));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot download message image")));
    EXPECT_THAT(Log(), Contains(HasSubstr("messages assets: downloading")).Times(2));
    EXPECT_TRUE(WaitUntil([&] { return files.FileExists("player_messages/welcome.png"); }));
    EXPECT_TRUE(DecodePng(files.LoadFile("player_messages/welcome.png").value_or("")));
    EXPECT_EQ(files.LoadFile("secret.dat"), "token");
}

TEST_P(InboxScreensTest, APictureMayBeLarge) {
    std::string body = EncodePng(Pixels(8, 8));
    body.resize(3 << 20, '\xff');  // behind its end: saving a picture of so much noise may outlast the test
    Server::LocalServer other({.Http = [&](const Server::HttpRequest&) { return Server::HttpResponse{200, body}; }});
    Fill(fmt::format(R"({{"setup": {{"messages_assets_url": "{}"}},
                         "player_messages": {{"1": {{"msg": "[file=news.png]"}}}}}})",
                     other.HttpUrl()));
    Read(1);
    EXPECT_TRUE(IsShown("Illustration/Picture"));
}

}  // namespace

}  // namespace Velmora
