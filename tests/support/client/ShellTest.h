#pragma once
#include "client/shell/GameServices.h"
#include "tests/support/engine/Pictures.h"
#include "tests/support/framework/EnvironmentVariable.h"
#include "tests/support/game/GameTest.h"

namespace Velmora {

// Tests run on the smallest phone, which keeps no screens and halves all pictures, and so takes a third less time. A
// fixture that needs more has this as its first base. LARGE_PHONE=1 in the environment gives the large phone to all
// tests, for pictures to look at.
struct LargePhone {
    EnvironmentVariable Choice{"LARGE_PHONE", "1"};
};

// A test with a product's real scene and content, against the local server. No frame has run yet when it begins.
//
//     GoHome();
//     Fill(R"({"levelup_rewards": ...})");
//     ASSERT_TRUE(StepUntilShown("LevelUp"));
//     TakePictures("level-up");
//     Tap("LevelUp/Collect");
//
// A path is the name of an object; "Row/Icon" is an Icon anywhere below a Row. Only objects that are on count.
class ShellTest : public GameTest {
protected:
    // The server plays that product, whichever `world` names.
    explicit ShellTest(std::string product = "velmora", Server::WorldSettings world = Server::LoadWorldSettings());

    void PlayAsGuest();         // accepts the privacy policy if need be, and taps the button
    void GoHome();              // from the first frame of a run to the home screen, as a guest, past its greetings
    void TakeGreetings();       // the popups of Greetings.h, which come once in a run
    virtual void StartAgain();  // another run on the same data folder, before its first frame
    void SetLanguage(const std::string& code);
    // Changes members of Tessane/LocalPlatform, before a run's first frame. Unless a test gives them, there is neither
    // a push token nor an attribution id, whose requests would turn up among its own.
    void SetPlatform(std::string_view changes);

    Ref<SceneObject> Find(std::string_view path);  // the first one; missing when there is none
    bool IsShown(std::string_view path) { return static_cast<bool>(Find(path)); }
    [[nodiscard]] bool StepUntilShown(std::string_view path, double seconds = 10);
    std::string TextOf(std::string_view path);  // of the first label there or below

    // Of the local world, where each product has its own.
    std::string GuildName(std::int64_t id) const;
    std::string MemberName(std::int64_t id) const;  // in one of the first four guilds

    using GameTest::Tap;
    void Tap(std::string_view path);           // the test fails when it is not shown
    void TapWhenShown(std::string_view path);  // waits for it, and as long as whoever looks first
    void ScrollTo(std::string_view path);      // brings it to the middle of its vertical list
    void ScrollTo(SceneObject& object);

    // Saves the screen as it is. The test fails when a text in sight has one of the faults of TextFaults.h.
    Pixels TakePicture(const std::string& name);
    // Lets animations end, and takes `name`.png and, in German, `name`-de.png. The language is English afterwards.
    void TakePictures(const std::string& name);

    const std::string _product;
    TemporaryFolder _content;  // what is written here stands before the game's own, from the next start on
};

}  // namespace Velmora
