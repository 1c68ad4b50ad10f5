// What it costs to parse the server's documents and read them into the mirror, beside other ways to do that.
#include "bench/Budget.h"
#include "bench/Difference.h"
#include "bench/LastingTree.h"
#include "bench/RunningFramework.h"
#include "bench/ServerDocuments.h"
#include "framework/net/mirror/Document.h"
#include "game/model/Root.h"

#include <simdjson.h>
#include <thread>

namespace Tessane {

namespace {

using Texts = std::vector<std::string>;

constexpr double MostTimesTheParse = 2.5, MostMillisecondsOnMainThread = 0.5;

// One comparison: what the trees hold beforehand, what is read on the clock, and how many times
// faster than nlohmann the mirror must be.
struct Race {
    Texts Before;  // in the tree when the clock starts
    Texts Timed;
    double LeastSpeedUp;
};

// Tells the document how many bytes the string owns beyond its end. Run reserves the parser's
// padding for the timed texts, so their number is large enough there.
Document Parse(const std::string& text) { return Document(text, text.capacity() - text.size()); }

struct MirrorTree : LastingTree {
    void Read(const std::string& document) override { Root.Update(Parse(document)); }
    std::string ToJson() const override {
        std::string text;
        Root.Write(text);
        return text;
    }

    Velmora::Bridge::Root Root;
};

void ReadAll(LastingTree& tree, const Texts& texts) {
    for (const std::string& text : texts) tree.Read(text);
}

template <class Tree>
Turn ParseAndRead(const Race& race, std::unique_ptr<Tree>& tree, std::unique_ptr<Tree> (*make)()) {
    // Work needs a Prepare before it, since the tree is null until then. Both hold references to
    // the race and the tree, which must outlive the turn, but make is copied because it is a
    // parameter of this function.
    return {.Work = [&] { ReadAll(*tree, race.Timed); },
            .Prepare =
                [&, make] {
                    // A new tree for each turn, so that every timed read starts from the same
                    // content and not from that of the last turn.
                    tree = make();
                    ReadAll(*tree, race.Before);
                }};
}

void Run(benchmark::State& state, Race race) {
    const RunningFramework framework;  // the root notes when the server's time arrives
    for (std::string& text : race.Timed) text.reserve(text.size() + simdjson::SIMDJSON_PADDING);  // so no copy is made

    std::unique_ptr<MirrorTree> mirror;
    std::unique_ptr<LastingTree> nlohmann;
    // The plus turns the lambda into a plain function pointer. Without it the compiler can't match
    // it to the parameter of the template.
    const Turn ofMirror = ParseAndRead(
        race, mirror, +[] { return std::make_unique<MirrorTree>(); });

    simdjson::dom::parser parser;
    // The parser is shared by all texts and rounds, so its buffers are reused. DoNotOptimize keeps
    // the compiler from dropping a result that nobody reads.
    const auto parseAlone = [&] {
        for (const std::string& text : race.Timed) benchmark::DoNotOptimize(parser.parse(text).value());
    };
    // The order matters: the best times are read by index below.
    std::vector<Turn> turns{ofMirror, ParseAndRead(race, nlohmann, &MakeNlohmannTree), {parseAlone}};

    std::optional<Document> arrived;
    // The thread is joined at once, so nothing runs in parallel. It only keeps the parse off the
    // main thread and out of the timed part.
    const auto parseOnOtherThread = [&] {
        ofMirror.Prepare();
        std::thread([&] { arrived.emplace(Parse(race.Timed.front())); }).join();
    };
    const auto readAndRelease = [&] {
        mirror->Root.Update(*arrived);
        // Freeing the document is timed too, since the main thread would pay for it as well.
        arrived.reset();
    };
    const bool isOneLargeDocument = race.Timed.size() == 1;
    // The fourth turn exists only for a single text, so best[3] may be read only under the same
    // condition.
    if (isOneLargeDocument) turns.push_back({readAndRelease, parseOnOtherThread});

    const std::vector<double> best = BestTimes(state, turns);
    const double ours = best[0], withNlohmann = best[1], alone = best[2];

    // A tree that skipped something would look fast, so times count only if both trees end up with
    // the same content.
    if (const auto place = FirstDifference(mirror->ToJson(), nlohmann->ToJson()))
        return state.SkipWithError(("the trees differ at " + *place).c_str());

    // With 3 ms for the mirror, 6 for nlohmann and 1.5 for the parse, both ratios are 2.
    std::string label = AtLeast(withNlohmann / ours, race.LeastSpeedUp, "times as fast as nlohmann") + "; " +
                        AtMost(ours / alone, MostTimesTheParse, "times the parse alone");
    if (isOneLargeDocument) label += "; " + AtMost(best[3], MostMillisecondsOnMainThread, "ms on the main thread");
    state.SetLabel(label);
    state.counters["nlohmann_ms"] = withNlohmann;
    for (const std::string& text : race.Timed) state.counters["bytes"] += static_cast<double>(text.size());
}

void Rounds(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(50)->UseManualTime()->Unit(benchmark::kMillisecond);
}

void ReadLogin(benchmark::State& state) { Run(state, {{}, {ServerDocuments().Login}, 1.2}); }
BENCHMARK(ReadLogin)->Apply(Rounds);

void ReadStaticData(benchmark::State& state) { Run(state, {{}, {ServerDocuments().StaticData}, 1.2}); }
BENCHMARK(ReadStaticData)->Apply(Rounds);

// The same document is already in the tree, so this times the update of existing objects, not
// their making.
void ReadLoginAgain(benchmark::State& state) {
    const ServerDocuments documents;
    Run(state, {{documents.Login}, {documents.Login}, 2.2});
}
BENCHMARK(ReadLoginAgain)->Apply(Rounds);

void ReadStaticDataAgain(benchmark::State& state) {
    const ServerDocuments documents;
    Run(state, {{documents.StaticData}, {documents.StaticData}, 1.3});
}
BENCHMARK(ReadStaticDataAgain)->Apply(Rounds);

void Read1000Rolls(benchmark::State& state) {
    const ServerDocuments documents;
    Run(state, {{documents.Login}, documents.Rolls, 1.7});
}
BENCHMARK(Read1000Rolls)->Apply(Rounds);

}  // namespace

}  // namespace Tessane
