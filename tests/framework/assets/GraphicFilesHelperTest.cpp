#include "framework/assets/GraphicFilesHelper.h"

#include "framework/core/ApplicationController.h"
#include "framework/core/files/FileStorage.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using enum DeviceGraphicsQuality;
using testing::Contains;
using testing::ElementsAre;
using Answer = std::optional<GraphicFilesHelper::FileList>;

const Answer None, Empty{std::in_place};
const Answer Poor{{{1, {1, "poor.png", 50}}}}, Sharp{{{1, {1, "sharp.png", 100}}}};

class GraphicFilesHelperTest : public FrameworkTest {
protected:
    void Create(DeviceGraphicsQuality quality) {
        _asked.clear();
        _answers.clear();
        _finished = 0;
        _helper.emplace([this] { return _timestamp; }, quality,
                        [this](DeviceGraphicsQuality asked, GraphicFilesHelper::ListCallback answer) {
                            _asked.push_back(asked);
                            _answers.push_back(answer);
                        });
    }
    bool Update() {
        return _helper->UpdateIfRequired(_owner.Late([this] { ++_finished; }));
    }
    FileStorage::Paths DownloadsLeft() {
        StepFrames(2);
        EXPECT_TRUE(StepUntil([this] { return !IsAnythingUnderWay(); }));
        return *Core().FileStorage.GetAllFilesInDirectory("assets");
    }

    std::int64_t _timestamp = 7;
    std::vector<DeviceGraphicsQuality> _asked;
    std::vector<GraphicFilesHelper::ListCallback> _answers;
    int _finished = 0;
    std::optional<GraphicFilesHelper> _helper;
};

TEST_F(GraphicFilesHelperTest, FetchesTheLowestListThenItsOwnAndCleansUpByThat) {
    const FileStorage::Paths all{"assets/poor.png", "assets/sharp.png"};
    const struct {
        const char* Name;
        DeviceGraphicsQuality Quality;
        std::vector<Answer> Answers;
        bool IsInStep, MayStandIn;
        FileStorage::Paths Left;
    } cases[] = {
        {"lowest", Quality50, {Poor}, true, true, {"assets/poor.png"}},
        {"lowest, failed", Quality50, {None}, false, false, all},
        {"both", Quality100, {Poor, Sharp}, true, true, {"assets/sharp.png"}},
        {"first failed", Quality75, {None, Sharp}, true, false, {"assets/sharp.png"}},
        {"second failed", Quality100, {Poor, None}, false, true, all},
        {"second empty", Quality100, {Poor, Empty}, false, true, all},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Name);
        for (const std::string& path : all) _data.Write(path, "x");
        Create(c.Quality);
        ASSERT_TRUE(Update());
        for (std::size_t i = 0; i < c.Answers.size(); ++i) {
            EXPECT_FALSE(Update());
            EXPECT_EQ(_finished, 0);
            ASSERT_EQ(_asked.size(), i + 1);
            EXPECT_EQ(_asked[i], i == 0 ? Quality50 : c.Quality);
            _answers[i](c.Answers[i]);
        }
        EXPECT_EQ(_asked.size(), c.Answers.size());
        EXPECT_EQ(_helper->IsValidForLowestQuality(1, "poor.png"), c.MayStandIn);
        EXPECT_FALSE(_helper->IsValidForLowestQuality(1, "sharp.png"));
        EXPECT_EQ(DownloadsLeft(), c.Left);
        EXPECT_EQ(Update(), !c.IsInStep);
        EXPECT_EQ(_finished, 1);
    }
}

TEST_F(GraphicFilesHelperTest, CleansUpOnceInARunAndOnlyPlainDownloads) {
    for (const char* path : {"assets/old.png", "assets/größe.png", "assets/deeper/old.png"}) _data.Write(path, "x");
    Create(Quality50);
    Update();
    _answers.back()(Poor);
    _data.Write("assets/new.png", "x");
    EXPECT_THAT(DownloadsLeft(), ElementsAre("assets/größe.png", "assets/new.png"));
    EXPECT_TRUE(Core().FileStorage.FileExists("assets/deeper/old.png"));
    EXPECT_THAT(Log(), Contains("local files to delete (count 1):\nold.png"));

    ++_timestamp;
    ASSERT_TRUE(Update());
    _answers.back()(Sharp);
    EXPECT_THAT(DownloadsLeft(), Contains("assets/new.png"));
}

TEST_F(GraphicFilesHelperTest, KeepsTheLowestListUntilAnotherOneArrives) {
    Create(Quality50);
    for (const auto& [answer, isValid] : {std::pair{Poor, true}, {None, true}, {Empty, false}}) {
        ++_timestamp;
        ASSERT_TRUE(Update());
        _answers.back()(answer);
        EXPECT_EQ(_helper->IsValidForLowestQuality(1, "poor.png"), isValid);
    }
}

TEST_F(GraphicFilesHelperTest, ATimestampThatChangesDuringAnUpdateNeedsAnotherOne) {
    Create(Quality50);
    Update();
    ++_timestamp;
    _answers.back()(Poor);
    EXPECT_TRUE(Update());
}

TEST_F(GraphicFilesHelperTest, PauseAndFocusResetARunningUpdateButItsLateAnswerCounts) {
    ApplicationController& application = Core().ApplicationController;
    Create(Quality50);
    Update();
    application.NotifyApplicationPaused(true);
    EXPECT_TRUE(Update());
    application.NotifyApplicationFocused(true);
    EXPECT_FALSE(_helper->IsUpdateInProgress());

    _answers.front()(Poor);
    EXPECT_EQ(_finished, 1);
    application.NotifyApplicationPaused(false);
    EXPECT_FALSE(Update());
}

}  // namespace
}  // namespace Tessane
