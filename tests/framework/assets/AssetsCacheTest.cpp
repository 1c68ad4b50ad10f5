#include "framework/assets/AssetsCache.h"

#include "tests/support/framework/RecordingLogger.h"

#include <gmock/gmock.h>

namespace Tessane {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Key;

Sprite SpriteOf(double megabytes) { return MakeSprite(Pixels(256, static_cast<int>(megabytes * 1024))); }

struct AssetsCacheTest : testing::Test {
    RecordingLogger _log;
    AssetsCache _cache{_log.GetWrapper("SPRITE_CACHE"), 2};
};

TEST_F(AssetsCacheTest, IsTrimmedToHalfOnceFullAndTheLastHitSurvives) {
    EXPECT_FALSE(_cache.AddToCache(0, SpriteOf(0.6)));
    EXPECT_FALSE(_cache.AddToCache(1, {}));
    for (const int id : {1, 2, 3}) EXPECT_TRUE(_cache.AddToCache(id, SpriteOf(0.6)));
    EXPECT_THAT(_cache.GetAllLoadedAssets(), ElementsAre(Key(1), Key(2), Key(3)));
    _cache.AddToCache(4, SpriteOf(0.6));
    EXPECT_THAT(_cache.GetAllLoadedAssets(), ElementsAre(Key(4)));
    EXPECT_THAT(_log.Lines().back(), testing::ContainsRegex("releasing cache size, prev size: 2.4 MB current size"));

    _cache.AddToCache(5, SpriteOf(1));
    EXPECT_TRUE(_cache.GetFromCache(4));
    _cache.AddToCache(6, SpriteOf(0.401));  // just full
    EXPECT_THAT(_cache.GetAllLoadedAssets(), ElementsAre(Key(4), Key(6)));
    EXPECT_EQ(_cache.CurrentCacheSizeBytes(), 1 << 20);
    EXPECT_FALSE(_cache.GetFromCache(5));
}

TEST_F(AssetsCacheTest, ATrimmedSpriteIsFoundWhileAScreenShowsIt) {
    Sprite shown = SpriteOf(3);
    _cache.AddToCache(1, shown);
    EXPECT_EQ(_cache.GetFromCache(1), shown);
    EXPECT_THAT(_cache.GetAllLoadedAssets(), IsEmpty());
    shown.reset();
    EXPECT_FALSE(_cache.GetFromCache(1));
}

TEST_F(AssetsCacheTest, OnlyAnUpdateReplacesASpriteAndThePoorOneIsNeverServedAgain) {
    const Sprite poor = SpriteOf(0.1), sharp = SpriteOf(0.4);
    _cache.AddToCache(1, poor);
    _cache.AddToCache(1, sharp);
    EXPECT_EQ(_cache.GetFromCache(1), poor);
    EXPECT_TRUE(_cache.UpdateCache(1, sharp));
    EXPECT_EQ(_cache.GetFromCache(1), sharp);

    _cache.AddToCache(2, poor);
    _cache.ForceClearAll();
    EXPECT_FALSE(_cache.UpdateCache(2, sharp));
    EXPECT_EQ(_cache.GetFromCache(2), sharp);
}

}  // namespace
}  // namespace Tessane
