#include "tests/support/engine/EngineTest.h"

#include "engine/base/Chance.h"
#include "engine/base/Files.h"

namespace Engine {

ApplicationOptions TestOptions(const TemporaryFolder& data) {
    ApplicationOptions options;
    options.DataFolder = data.Path();
    options.ExtraContent = {ProjectFolder() / "tests/content"};
    return options;
}

EngineTest::EngineTest() : _application(TestOptions(_data)) { Chance::Seed(1); }

EngineTest::~EngineTest() {
    _application.reset();
    EXPECT_THAT(Problems(), testing::IsEmpty());
}

SceneObject& EngineTest::Show(std::string_view json) {
    const Ref<SceneObject> copy = Instantiate(Template::Parse("test", json), Root());
    copy->SetActive(true);
    return *copy;
}

void EngineTest::StepFrames(int frames) {
    for (int frame = 0; frame < frames; ++frame) Step();
}

void EngineTest::StepSeconds(double seconds) { StepFrames(static_cast<int>(std::lround(seconds / SecondsPerFrame))); }

}  // namespace Engine
