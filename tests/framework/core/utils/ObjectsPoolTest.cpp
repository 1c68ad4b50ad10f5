/*
 * Follows objects through the pool: made, handed out, returned, trimmed and cleared. The fixture's
 * pool deals in plain numbers, so the lists of returned and destroyed ones show the exact order of
 * the calls. Changing `_broken` in the middle of a test makes an object invalid while the pool
 * holds it. The last test does the same with real scene objects and no validity function.
 */
#include "framework/core/utils/ObjectsPool.h"

#include "tests/support/engine/EngineTest.h"
#include "tests/support/framework/RecordingLogger.h"

namespace Tessane {

using testing::ElementsAre;

// Makes the numbers 1, 2, 3 and so on; `_broken` is the one that is not valid.
class ObjectsPoolTest : public testing::Test {
protected:
    RecordingLogger _log;
    // Numbers start at 1, so with 0 no object that the pool makes is broken.
    int _made = 0, _broken = 0;
    std::vector<int> _destroyed, _returned;
    ObjectsPool<int> _pool{&_log, [this] { return ++_made; }, [this](int item) { _destroyed.push_back(item); },
                           [this](int item) { return item != _broken; },
                           [this](int item) { _returned.push_back(item); }};
};

TEST_F(ObjectsPoolTest, HandsOutWhatCameBackLastAndDropsWhatBrokeMeanwhile) {
    for (int i = 0; i < 3; ++i) _pool.GetOrCreate();
    _pool.ReturnAll();
    // Returned from the last to the first, which leaves 1 on top to be handed out next.
    EXPECT_THAT(_returned, ElementsAre(3, 2, 1));

    _broken = 1;
    EXPECT_EQ(_pool.GetOrCreate(), 2);
    EXPECT_EQ(_pool.GetOrCreate(), 3);
    _broken = 4;
    // A new object is handed out even if it is not valid, but it is not listed as dispatched. The
    // broken 1 was dropped without a call of the destroy function.
    EXPECT_EQ(_pool.GetOrCreate(), 4);
    EXPECT_THAT(_pool.GetDispatchedObjects(), ElementsAre(2, 3));
    EXPECT_THAT(_destroyed, ElementsAre());
    EXPECT_THAT(_log.Lines(), ElementsAre());
}

TEST_F(ObjectsPoolTest, TellsOfWrongReturns) {
    _pool.Return(_pool.GetOrCreate());
    // 1 is back already and 0 is the broken one, so both are refused. The unknown 9 is reported
    // but still taken in, which makes two free items.
    for (const int item : {1, _broken, 9}) _pool.Return(item);
    EXPECT_THAT(_log.Lines(), ElementsAre("Error: Cannot return item to pool: already returned",
                                          "Error: Trying to return invalid object",
                                          "Error: Cannot find object in dispatched objects"));
    EXPECT_THAT(_returned, ElementsAre(1, 9));
    EXPECT_EQ(_pool.FreeItemsCount(), 2);
}

TEST_F(ObjectsPoolTest, TrimsAndClearsOnlyValidObjects) {
    _broken = 2;
    EXPECT_EQ(_pool.WarmUp(9), 8u);
    _broken = 9;
    _pool.TrimFreeInstancesToValue(UINT32_MAX);
    // Eight are free, 1 and 3 to 9. From the end, 9 is broken and goes uncounted, then 8 and 7 are
    // destroyed, which leaves five.
    _pool.TrimFreeInstancesToValue(5);
    EXPECT_THAT(_log.Lines(), ElementsAre("Info: Trimmed object with name: 8. Trimmed count: 2"));

    for (int i = 0; i < 3; ++i) _pool.GetOrCreate();
    _broken = 5;
    _pool.ClearAll();
    // After 8 and 7 come 6 and 4, which were handed out, then the free 3 and 1. The broken 5 is
    // passed over.
    EXPECT_THAT(_destroyed, ElementsAre(8, 7, 6, 4, 3, 1));
    EXPECT_EQ(_pool.FreeItemsCount() + _pool.DispatchedItemsCount(), 0);
}

TEST_F(ObjectsPoolTest, NamesTheFunctionsItLacks) {
    // The second pass has no logger: the same calls must get by without one.
    for (const ILogger* logger : std::initializer_list<const ILogger*>{&_log, nullptr}) {
        ObjectsPool<std::shared_ptr<int>> pool(logger, nullptr);
        EXPECT_EQ(pool.GetOrCreate(), nullptr);
        EXPECT_EQ(pool.WarmUp(2), 0u);
        pool.Return(std::make_shared<int>());
        // One object is free, so nothing is trimmed and the missing destroy function is not
        // noticed before ClearAll.
        pool.TrimFreeInstancesToValue(1);
        pool.ClearAll();
        EXPECT_EQ(pool.FreeItemsCount(), 0);
    }
    const std::string missing = "Exception: std::invalid_argument: missing argument ";
    EXPECT_THAT(_log.Lines(),
                ElementsAre(missing + "createFunction", missing + "_createFunction", missing + "_createFunction",
                            testing::StartsWith("Error: Cannot find"), missing + "_destroyFunction"));
}

using PoolOfSceneObjects = EngineTest;

TEST_F(PoolOfSceneObjects, PassesOverDestroyedOnesAndNamesTrimmedOnes) {
    RecordingLogger log;
    ObjectsPool<Ref<SceneObject>> pool(
        &log, [&] { return &Root().AddChild("Row"); }, [](Ref<SceneObject> row) { row->Destroy(); });
    pool.WarmUp(3);
    const Ref<SceneObject> row = pool.GetOrCreate();
    pool.Return(row);
    // Destroyed while it lies on top of the free ones. The next request passes over it and takes
    // the second, so one is left to trim.
    row->Destroy();

    EXPECT_TRUE(pool.GetOrCreate());
    pool.TrimFreeInstancesToValue(0);
    EXPECT_THAT(log.Lines(), ElementsAre("Info: Trimmed object with name: Row. Trimmed count: 1"));
}

}  // namespace Tessane
