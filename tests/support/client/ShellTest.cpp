#include "tests/support/client/ShellTest.h"

#include "client/battle/messages/HomeMessages.h"
#include "engine/base/Files.h"
#include "engine/input/ScrollRect.h"
#include "engine/text/Label.h"
#include "framework/core/utils/JsonText.h"
#include "framework/ui/scroll/ScrollTools.h"
#include "localserver/world/Content.h"
#include "tests/support/client/Greetings.h"
#include "tests/support/engine/TextFaults.h"

#include <boost/json.hpp>

namespace Velmora {

namespace {

// The scene is made switched off, so that its initializer gets the test's stand-ins before it wakes.
TessaneInitializer& AddScene(SceneObject& holder) {
    return *Instantiate(Template::Load("Scene"), holder)->GetBelow<TessaneInitializer>();
}

Server::WorldSettings OfProduct(Server::WorldSettings world, const std::string& product) {
    world.Product = product;
    // The first daily reward would change the numbers of every test. The control "nextday" brings it. A PlayedWorld
    // stays as it is.
    const bool isPlayedWorld = world.HasEvents && !world.NewPlayersHaveGuild;
    if (!isPlayedWorld) world.Figures["FirstDailyReward"] = 0;
    return world;
}

Ref<SceneObject> FindBelow(const SceneObject& parent, std::string_view path) {
    const std::size_t slash = path.find('/');
    for (const auto& child : parent.Children()) {
        if (!child->IsActive()) continue;
        if (child->Name == path.substr(0, slash)) {
            if (slash == path.npos) return child.get();
            if (const auto found = FindBelow(*child, path.substr(slash + 1))) return found;
        }
        if (const auto found = FindBelow(*child, path)) return found;
    }
    return {};
}

}  // namespace

ShellTest::ShellTest(std::string product, Server::WorldSettings world)
    : GameTest(nullptr, OfProduct(std::move(world), product)), _product(std::move(product)) {
    SetPlatform("{}");
    ShellTest::StartAgain();
}

void ShellTest::StartAgain() {
    ApplicationOptions options = TestOptions(_data);
    options.Product = _product;
    options.ExtraContent = {_content.Path()};
    _application.emplace(options);
    Device::Current().MemoryMB = std::getenv("LARGE_PHONE") ? 4096 : 1024;
    Preferences::Current().SetInt("vl_log_verbose", 1);  // for SHOW_LOG
    _clock->Advance(1);
    FrameworkTest::Start(&AddScene);

    // The scene's objects move to the root one by one, and wake there.
    SceneObject& holder = *Root().Children().front();
    const SceneObject& scene = *holder.Children().front();
    while (!scene.Children().empty()) scene.Children().front()->SetParent(Root());
    holder.Destroy();
}

void ShellTest::PlayAsGuest() {
    if (!LocalData().PrivacyPolicyAccepted.Get()) TapWhenShown("PrivacyPolicy/Accept");
    TapWhenShown("SocialLogin/PlayAsGuest");
}

// The bubbles would lie over the lower cards. A test of them switches "Speakers" on again.
static void SendBubblesAway(SceneObject& home) {
    const Ref<SceneObject> speakers = home.Find("Speakers");
    if (!speakers) return;
    speakers->SetActive(false);
    HomeMessages& bubbles = *speakers->GetAbove<HomeMessages>();
    while (!bubbles.ShownKey().empty()) bubbles.RemoveKey(bubbles.ShownKey());
}

void ShellTest::GoHome() {
    if (LocalData().Token.Get().empty()) PlayAsGuest();
    ASSERT_TRUE(StepUntilShown("Panels/Main"));
    SendBubblesAway(*Find("Panels/Main"));
    TakeGreetings();
    StepSeconds(0.4);
}

void ShellTest::TakeGreetings() {
    Velmora::TakeGreetings([this] {
        Step();
        Settle();
    });
}

void ShellTest::SetLanguage(const std::string& code) {
    LocalData().PreferredLanguage.Set(code);
    StepFrames(2);
}

void ShellTest::SetPlatform(std::string_view changes) {
    using Members = std::map<std::string, Json::Object>;
    const std::string file = "Tessane/LocalPlatform.json";
    auto settings = Json::FromText<Members>(changes);
    settings.merge(Json::FromText<Members>(R"({"PushToken": "", "AttributionId": ""})"));
    settings.merge(Json::FromText<Members>(ReadWholeFile(ProjectFolder() / "content" / file).value()));
    _content.Write(file, Json::ToText(settings));
}

Ref<SceneObject> ShellTest::Find(std::string_view path) { return FindBelow(Root(), path); }

bool ShellTest::StepUntilShown(std::string_view path, double seconds) {
    return StepUntil([&] { return IsShown(path); }, seconds);
}

std::string ShellTest::TextOf(std::string_view path) {
    const Ref<SceneObject> object = Find(path);
    EXPECT_TRUE(object) << path << " is not shown";
    return object->GetBelow<Label>()->Text();
}

std::string ShellTest::GuildName(std::int64_t id) const {
    using namespace Server;
    const Server::Document content = GatherContent(_product);
    const auto nameIn = [&](std::string_view group) {
        return std::string(TextIn(DocumentIn(DocumentIn(content, group), Server::Key(id)), "n"));
    };
    return nameIn("Guilds") + nameIn("MoreGuilds");
}

std::string ShellTest::MemberName(std::int64_t id) const {
    using namespace Server;
    const Server::Document content = GatherContent(_product);
    const Server::Document& guild = DocumentIn(DocumentIn(content, "Guilds"), Server::Key(id / 100 * 10));
    return std::string(TextIn(DocumentIn(DocumentIn(guild, "members"), Server::Key(id)), "name"));
}

void ShellTest::Tap(std::string_view path) {
    const Ref<SceneObject> object = Find(path);
    ASSERT_TRUE(object) << path << " is not shown";
    Tap(*object);
}

void ShellTest::TapWhenShown(std::string_view path) {
    ASSERT_TRUE(StepUntilShown(path)) << path;
    StepSeconds(0.5);
    Tap(path);
}

void ShellTest::ScrollTo(std::string_view path) {
    const Ref<SceneObject> object = Find(path);
    ASSERT_TRUE(object) << path << " is not shown";
    ScrollTo(*object);
}

void ShellTest::ScrollTo(SceneObject& object) {
    const Ref<ScrollRect> list = object.GetAbove<ScrollRect>();
    list->SetVerticalNormalizedPosition(ScrollTools::GetVerticalCenter(list, &object));
    Step();
}

Pixels ShellTest::TakePicture(const std::string& name) {
    Pixels picture = Engine::TakePicture(name);
    for (const std::string& fault : TextFaults()) ADD_FAILURE() << name << ".png, " << fault;
    return picture;
}

void ShellTest::TakePictures(const std::string& name) {
    StepSeconds(0.5);
    SetLanguage("de");
    TakePicture(name + "-de");
    SetLanguage("en");
    TakePicture(name);
}

}  // namespace Velmora
