#include "client/shell/players/PictureQueue.h"

#include "framework/core/files/FileStorage.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Velmora {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;
using Answer = Callback<PictureQueue::Made>;
using Maker = std::function<Routine(Answer)>;

class PictureQueueTest : public FrameworkTest {
protected:
    void Ask(const std::string& key, Maker make) {
        _queue.Get({.Key = key, .Make = std::move(make), .File = key + ".png"},
                   _owner.Late(_questions[key], [this](Sprite picture) { _got.push_back(picture); }));
    }
    Maker AtOnce(bool mayBeStored = true) {
        return [=, this](Answer answer) {
            ++_made;
            answer({_picture, mayBeStored});
            return Routine();
        };
    }

    PictureQueue _queue{"test", PictureQueue::Memory::Always};
    const Sprite _picture = MakeSprite(Pixels(1, 1));
    std::map<std::string, Latest> _questions;
    std::vector<Sprite> _got;
    int _made = 0;
};

TEST_F(PictureQueueTest, NothingIsMadeThatNobodyWaitsFor) {
    Ask("slow", [](Answer) { return AfterFrames(3, [] {}); });
    for (const char* key : {"gone", "gone too", "wanted"}) Ask(key, AtOnce());
    for (const char* key : {"gone", "gone too"}) _questions[key].Stop();
    StepFrames(4);
    EXPECT_THAT(_got, ElementsAre(nullptr, _picture));
    EXPECT_EQ(_made, 1);
}

TEST_F(PictureQueueTest, AMakerThatThrowsNowOrLaterHasFailed) {
    Ask("now", [](Answer) -> Routine { throw std::runtime_error("at once"); });
    Ask("later", [](Answer) { return AfterFrames(1, [] { throw std::runtime_error("late"); }); });
    Ask("good", AtOnce());
    StepFrames(3);
    EXPECT_THAT(_got, ElementsAre(nullptr, nullptr, _picture));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("at once"), HasSubstr("late")));
}

TEST_F(PictureQueueTest, AMakeshiftIsShownAndNotKept) {
    Ask("face", AtOnce(/*mayBeStored=*/false));
    EXPECT_FALSE(Core().FileStorage.FileExists("face.png"));
    Ask("face", AtOnce());
    EXPECT_THAT(_got, SizeIs(2)) << "nobody waits for the file";
    EXPECT_TRUE(StepUntil([this] { return Core().FileStorage.FileExists("face.png"); }));
    Ask("face", AtOnce());
    EXPECT_THAT(_got, ElementsAre(_picture, _picture, _picture));
    EXPECT_EQ(_made, 2);
}

}  // namespace
}  // namespace Velmora
