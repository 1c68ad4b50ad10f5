// Each screen that the road brings is closed and opened a second time, and must show what it has shown before.
#include "client/shell/panels/PanelsManager.h"
#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/text/Label.h"
#include "tests/support/client/RoadTest.h"

#include <regex>
#include <set>

namespace Velmora {
namespace {

using namespace testing;

class ReopenedScreensTest : public RoadTest, public WithParamInterface<const char*> {
protected:
    ReopenedScreensTest() : RoadTest(GetParam()) {}

    void Step() override {
        RoadTest::Step();
        const auto panels = GameServices::TryGetService<PanelsManager>();
        if (_isLooking || !panels || panels->BackStack().empty() || panels->IsLoadingPanel()) return;
        const PanelType top = panels->BackStack().back();
        if (!ComesAgain(*panels->FindCurrentPanel(top)) || !_reopened.insert(top).second) return;
        const Temporarily looking(_isLooking, true);
        Reopen(*panels, top);
    }

    std::set<PanelType> _reopened;

private:
    // The others come with something that is told once, and that only they can finish.
    static bool ComesAgain(const PanelsManager::Panel& panel) {
        if (panel.Type() == PanelType::ChestOpeningPanel) return false;
        return panel.Settings().AllowSimpleClose || panel.Type() == PanelType::Main;
    }

    void Reopen(PanelsManager& panels, PanelType type) {
        ComeToRest();
        if (panels.BackStack().empty() || panels.BackStack().back() != type) return;
        const PanelStackData opening = *panels.OpenedWith(type);
        const std::int64_t now = _clock->GetUnixTimeSeconds();
        const Lines before = Sight(panels, type);
        if (panels.BackStack().size() > 1)
            panels.ClosePanel(type);
        else
            PanelsManager::Show(PanelType::Hero);  // the only one is never closed, but replaced
        ComeToRest();
        EXPECT_FALSE(PanelsManager::GetShowedPanel(type)) << NameOf(type);

        const std::int64_t back = _clock->GetUnixTimeSeconds() - (now - 5);
        _clock->SetUnixTime(now - 5);  // the screen may tell how long ago things were
        panels.ShowPanel(type, opening.PanelConfig, opening.TabIndex);
        ComeToRest();
        const Lines after = Sight(panels, type);
        EXPECT_THAT(Without(before, after), IsEmpty()) << "gone from " << NameOf(type);
        EXPECT_THAT(Without(after, before), IsEmpty()) << "new in " << NameOf(type);
        // Otherwise what comes next would be older than what was seen.
        _clock->SetUnixTime(_clock->GetUnixTimeSeconds() + back);
    }

    // Waits until what comes with the screen is there, and its passing hints are gone.
    void ComeToRest() {
        StepSeconds(0.5);
        Settle();
        for (int frame = 0; frame < 40; ++frame) {
            _clock->Advance(0.1);
            _application->Step(0.1);
        }
        ASSERT_TRUE(StepUntilQuiet(30));
    }

    using Lines = std::multiset<std::string>;

    static Lines Without(const Lines& lines, const Lines& others) {
        Lines left;
        std::ranges::set_difference(lines, others, std::inserter(left, left.end()));
        return left;
    }

    // All that can be seen of the screen, without the numbers: these go on.
    Lines Sight(PanelsManager& panels, PanelType type) {
        static const std::regex number(R"(\d[\d ,:.dhms]*(inutes?)?)");
        Display::Current().Compose(Root());
        const std::string screen = panels.FindCurrentPanel(type)->Object().Path() + ".";
        Lines sight;
        for (const Seen& seen : Display::Current().Elements()) {
            const std::string path = seen.Element->Object().Path();
            if (!path.starts_with(screen)) continue;
            const auto label = dynamic_cast<const Label*>(seen.Element.Get());
            const std::string text = label ? ": " + std::regex_replace(label->Text(), number, "0") : "";
            sight.insert(path.substr(screen.size()) + text);
        }
        return sight;
    }

    bool _isLooking = false;
};

TEST_P(ReopenedScreensTest, ShowTheSameASecondTime) {
    ASSERT_TRUE(Play(Road()));
    EXPECT_GE(_reopened.size(), 15u);
}

INSTANTIATE_TEST_SUITE_P(Products, ReopenedScreensTest, Values("velmora", "kestrow"));

}  // namespace
}  // namespace Velmora
