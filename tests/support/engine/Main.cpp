#include "engine/base/Console.h"

#include <gtest/gtest.h>

// SHOW_LOG=1 in the environment shows what the tests print to the console.
int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    Engine::Console::SetQuiet(!std::getenv("SHOW_LOG"));
    return RUN_ALL_TESTS();
}
