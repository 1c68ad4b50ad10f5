#pragma once
#include "client/shell/panels/PanelType.h"
#include "tests/support/client/ShellTest.h"

#include <deque>
#include <random>
#include <set>

namespace Velmora {

// A player who taps at random, from the first frame of a run on. A seed repeats its walk: before each frame, all that
// other threads do for it comes to its end, one thing after the other.
class RandomPlayer : public ShellTest {
protected:
    RandomPlayer(std::string product, unsigned seed, Server::WorldSettings world);
    void TearDown() override;
    void StartAgain() override;
    void Step() override;

    void Walk(int steps);  // the test fails at each Exception, and at each Error except the server's refusals
    // By taps and Escape alone. For a player without a guild, home is the screen where they find one.
    [[nodiscard]] bool FindsHome();
    void HearNews();  // of the server: a new day, the end of a season, a full purse …

    std::string LastDeeds() const;
    void PrintFigures();
    void PrintUnreached() const;

    std::mt19937 _chance;
    bool _mindsErrors = true;  // otherwise the test fails at Exceptions only

private:
    struct Target {
        std::string Path;
        Vector2 Point;
        float Size = 0;
        bool TakesText = false;
    };
    enum class Liking { Unknown, Main, Same, Any };

    void TakeTurns();
    void AwaitPool();
    void AwaitOthers();
    void AwaitArrivalOf(int request);

    int Below(std::size_t limit) { return static_cast<int>(_chance() % limit); }
    Vector2 Anywhere();
    std::vector<PanelType> Stack();
    PanelType Top();
    bool IsHome();
    void Note(const std::string& deed);

    void Act();
    void Escape();
    void Wait();
    void LoseConnection();
    void Pause();
    void TapSomething();
    void Hold();
    Target ChooseControl(Liking liking);
    std::vector<Target> FrontMostControls();
    void Write();
    bool IsFault(const std::string& line) const;
    void LookAround();

    int _steps = 0;
    std::deque<std::string> _deeds;
    std::map<std::string, int> _uses;  // of each control
    std::string _latest;               // the control that was used last
    std::map<PanelType, int> _stays;   // steps on each screen
    std::set<PanelType> _reached;
    std::set<std::string> _faults, _problems;  // each is told once
    int _request = 0;                          // in flight before the last frame
    bool _mayHaveNews = false;                 // the server may have told something since the last frame
};

}  // namespace Velmora
