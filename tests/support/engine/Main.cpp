#include "engine/base/Console.h"

#include <gtest/gtest.h>
#include <unistd.h>

namespace {

// Ends the program when one test takes too long, so that whatever hangs is named. Also while a fixture is taken down.
class TimeLimit : public testing::EmptyTestEventListener {
    static constexpr unsigned Seconds = 300;

    void OnTestStart(const testing::TestInfo&) override { alarm(Seconds); }
    void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

}  // namespace

// SHOW_LOG=1 in the environment shows what the tests print to the console.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new TimeLimit);
    Engine::Console::SetQuiet(!std::getenv("SHOW_LOG"));
    return RUN_ALL_TESTS();
}
