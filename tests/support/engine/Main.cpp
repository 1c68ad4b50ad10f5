#include "engine/base/Console.h"

#include <fontconfig/fontconfig.h>
#include <gtest/gtest.h>
#include <pango/pangocairo.h>
#include <unistd.h>

namespace {

// Ends the program when one test takes too long, so that whatever hangs is named. Also while a fixture is taken down.
class TimeLimit : public testing::EmptyTestEventListener {
    static constexpr unsigned Seconds = 300;

    void OnTestStart(const testing::TestInfo&) override { alarm(Seconds); }
    void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

// Fontconfig holds its lists by offsets instead of pointers, so they would look lost, and the names of all functions on
// the way to them would be looked up before they are overlooked: a second for each program.
void ForgetFonts() {
    pango_cairo_font_map_set_default(nullptr);
    FcFini();
}

}  // namespace

// SHOW_LOG=1 in the environment shows what the tests print to the console.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new TimeLimit);
    Engine::Console::SetQuiet(!std::getenv("SHOW_LOG"));
    const int result = RUN_ALL_TESTS();
    ForgetFonts();
    return result;
}
