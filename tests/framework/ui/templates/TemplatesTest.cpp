/*
 * Checks how templates are copied into the scene and how pools reuse the copies. ResourceManager's
 * static calls go to the registered service, or to a default when there is none, and announce a
 * copy before and after it is made. A pool creates and destroys through the same service, keeps
 * idle copies under its store and hands them out under the caller's parent. _pools holds one live
 * pool per template.
 */
#include "framework/ui/templates/PrefabPool.h"
#include "framework/ui/templates/ResourceManager.h"
#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using testing::Contains, testing::ElementsAre, testing::EndsWith, testing::HasSubstr, testing::SizeIs;

class RecordingResourceManager : public ResourceManagerInstance {
public:
    // Notes the name before passing the call on, because the copy may be gone afterwards.
    void Destroy(SceneObject& copy) override {
        Destroyed.push_back(copy.Name);
        ResourceManagerInstance::Destroy(copy);
    }
    std::vector<std::string> Destroyed;
};

class TemplatesTest : public FrameworkTest {
protected:
    int CopiesUnder(const SceneObject& parent) { return static_cast<int>(parent.Children().size()); }

    const Template _coin = Template::Parse("Test/Coin", R"({ "name": "Coin", "position": [10, 20] })");
    SceneObject& _store = Root().AddChild("Store");
    SceneObject& _table = Show(R"({ "name": "Table", "position": [100, 0] })");
    PrefabsPools _pools{&Services::Log()};
};

TEST_F(TemplatesTest, EachCopyIsAnnouncedByNameBeforeAndAfter) {
    std::vector<std::string> heard;
    const auto note = [&](const char* when) {
        // when is captured by copy, since it is a parameter of note and gone once note has
        // returned.
        return [&, when](const std::string& name) {
            heard.push_back(fmt::format("{} {} {}", when, name, CopiesUnder(_table)));
        };
    };
    _owner.Listen(ResourceManager::GetInstance()->BeforeInstantiate, note("before"));
    _owner.Listen(ResourceManager::GetInstance()->AfterInstantiate, note("after"));

    EXPECT_EQ(ResourceManager::Instantiate(_coin, _table)->WorldPosition(), (Vector2{110, 20}));
    // An empty template yields no object, yet both events are raised with an empty name, hence the
    // two spaces in "before  1".
    EXPECT_FALSE(ResourceManager::Instantiate({}, _table));
    EXPECT_THAT(heard, ElementsAre("before Coin 0", "after Coin 1", "before  1", "after  1"));
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("no template to copy")));

    // PlaceOnScreen keeps (10, 20) as the world position: the table's 100 is not added, as it was
    // above to give 110.
    const Ref<SceneObject> kept = ResourceManager::Instantiate(_coin, _table, Keep::PlaceOnScreen);
    EXPECT_EQ(kept->Parent(), &_table);
    EXPECT_EQ(kept->WorldPosition(), (Vector2{10, 20}));
}

TEST_F(TemplatesTest, AServiceRegisteredFirstTakesThePlaceOfTheDefaultWhileItLives) {
    auto service = std::make_unique<RecordingResourceManager>();
    Core().AddService<IResourceManager>(service.get());
    int made = 0;
    _owner.Listen(service->AfterInstantiate, [&] { ++made; });

    const auto pool = _pools.InstantiatePool(_coin, &_store, "Coins");
    pool->WarmUp(2);
    pool->DestroyPool();
    // Null is passed over, so Destroyed holds just the two coins.
    ResourceManager::Destroy(nullptr);
    EXPECT_EQ(made, 2);
    EXPECT_THAT(service->Destroyed, ElementsAre("Coin", "Coin"));

    // With the service gone, copying falls back to the default instead of calling a dead object.
    service.reset();
    EXPECT_TRUE(ResourceManager::Instantiate(_coin, _table));
}

using TemplatesWithoutServicesTest = EngineTest;

// The Ref turns false as soon as its object is destroyed, with no frame stepped in between.
TEST_F(TemplatesWithoutServicesTest, CopiesAreMadeAndDestroyed) {
    const Ref<SceneObject> copy = ResourceManager::Instantiate(Template::Load("Widgets/Button"), Root());
    EXPECT_TRUE(copy);
    ResourceManager::Destroy(copy);
    EXPECT_FALSE(copy);
}

TEST_F(TemplatesTest, APoolHandsOutNewCopiesOnAndReusedOnesOff) {
    const auto pool = _pools.InstantiatePool(_coin, &_store, "Coins");
    const Ref<SceneObject> coin = pool->GetOrCreate(&_table);
    EXPECT_TRUE(coin->IsActive());
    EXPECT_EQ(coin->Parent(), &_table);

    pool->Return(coin);
    // The second return is reported, the null is ignored silently.
    pool->Return(coin);
    pool->Return(nullptr);
    EXPECT_THAT(Problems(), ElementsAre("[PREFABS_POOLS] Cannot return item to pool: already returned"));
    EXPECT_EQ(coin->Parent(), &_store);

    // A reused copy is handed out still inactive, so the caller has to switch it on. The next call
    // finds no idle copy and makes a new one.
    EXPECT_EQ(pool->GetOrCreate(&_table), coin);
    EXPECT_FALSE(coin->IsActive());
    EXPECT_NE(pool->GetOrCreate(&_table), coin);
    EXPECT_THAT(pool->GetDispatchedObjects(), SizeIs(2));

    pool->ReturnAll();
    EXPECT_EQ(CopiesUnder(_store), 2);
    _store.Destroy();  // with the idle copies
    // With neither a parent nor a store left, the new copy goes under the root.
    EXPECT_EQ(pool->GetOrCreate()->Parent(), &Root());
}

TEST_F(TemplatesTest, WarmingUpCountsWhatThereIsAndTrimmingSparesWhatIsHandedOut) {
    const auto pool = _pools.InstantiatePool(_coin, &_store, "Coins");
    const Ref<SceneObject> inUse = pool->GetOrCreate(&_table);
    // The amount is a total that includes copies in use: with one handed out, WarmUp(3) adds two.
    // WarmUp(5) adds two more, giving four idle and one in use, and the later WarmUp(3) adds none.
    pool->WarmUp(3);
    TakeLog();
    pool->WarmUp(5);
    pool->WarmUp(3);
    EXPECT_THAT(TakeLog(), ElementsAre(EndsWith("warm up pool, amount: 2 (current:3)"),
                                       EndsWith("amount 3, objects already created, free=4 dispatched=1")));
    EXPECT_EQ(CopiesUnder(_store), 4);
    for (const auto& idle : _store.Children()) EXPECT_FALSE(idle->IsActive());

    pool->DestroyFreeInstancesToValue(1);
    EXPECT_EQ(CopiesUnder(_store), 1);
    EXPECT_TRUE(inUse);
    // The one spared copy is reused and so inactive; the next call has to create one, which is
    // active.
    EXPECT_FALSE(pool->GetOrCreate()->IsActive());
    EXPECT_TRUE(pool->GetOrCreate()->IsActive());
}

TEST_F(TemplatesTest, ATemplateHasOnePoolUntilThatIsDestroyed) {
    const auto pool = _pools.InstantiatePool(_coin, &_store, "Coins");
    // The template alone decides which pool comes back; the other store and name make no
    // difference.
    EXPECT_EQ(_pools.InstantiatePool(_coin, &_table, "Again"), pool);
    EXPECT_THAT(Log(), Contains("[PREFABS_POOLS] prefabs pool already initialized"));
    EXPECT_NE(_pools.InstantiatePool(Template::Load("Widgets/Button"), &_store, "Buttons"), pool);

    pool->WarmUp(2);
    pool->GetOrCreate(&_table);
    // Would stay -1 if the action were not called. 0 shows that it runs after the idle copy and
    // the handed-out one are both gone.
    int left = -1;
    pool->SetOnDestroyPoolAction(_owner.Late([&] { left = CopiesUnder(_store) + CopiesUnder(_table); }));
    pool->DestroyPool();
    EXPECT_EQ(left, 0);

    const auto fresh = _pools.InstantiatePool(_coin, &_store, "Fresh");
    EXPECT_NE(fresh, pool);
    // Destroying the old pool again must leave its successor registered, or the third request
    // would create yet another pool.
    pool->DestroyPool();
    EXPECT_EQ(_pools.InstantiatePool(_coin, &_store, "Third"), fresh);
}

TEST_F(TemplatesTest, APoolWithoutATemplateOnlyWarns) {
    EXPECT_EQ(_pools.InstantiatePool({}, &_store, "None"), nullptr);
    // Built directly, since InstantiatePool gives no pool for an empty template. Of the six calls
    // below three are reported; returning and destroying the pool stay silent.
    PrefabPool pool({}, &_store, Services::Log("POOL"), nullptr, "None");
    EXPECT_FALSE(pool.GetOrCreate());
    pool.WarmUp(1);
    pool.DestroyFreeInstancesToValue(0);
    pool.Return(&_table);
    pool.ReturnAll();
    pool.DestroyPool();
    EXPECT_THAT(Problems(), ElementsAre("[POOL] Can't get or create instance from pool id: 0 because _pool is null",
                                        HasSubstr("cannot warmup"), HasSubstr("cannot destroy free instances")));
}

}  // namespace
}  // namespace Tessane
