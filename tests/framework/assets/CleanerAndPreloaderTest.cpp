#include "framework/assets/InitialAssetsPreloader.h"
#include "framework/assets/ResourceCleanerHeavy.h"
#include "tests/support/framework/AssetsTest.h"

namespace Tessane {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr std::uint64_t Prompt = 1, Stalled = 2, Lost = 3;

class WithSomeFiles : public AssetsTest {
protected:
    WithSomeFiles() {
        _prompt = PublishPicture(Prompt, Pixels(2, 2));
        _stalled = PublishPicture(Stalled, Pixels(3, 3));
        _lost = PublishPicture(Lost, Pixels(4, 4));
        Answer(_stalled.FileName, {.Delivery = Server::Delivery::Never});
        Answer(_lost.FileName, {.Status = 404});
        StartAssets();
    }
    Callback<> Note(std::string name) {
        return _owner.Late([this, name] { _calls.push_back(name); });
    }

    AssetInfo _prompt, _stalled, _lost;
    std::vector<std::string> _calls;
};

class ResourceCleaner : public WithSomeFiles {
protected:
    void Request(Callback<> onFinished = {}) {
        _cleaner.Clean(onFinished, /*force=*/true, /*forceResourcesUnload=*/false);
    }
    void EndPass() {
        Step();
        ASSERT_TRUE(StepUntil([&] { return !_cleaner.IsCleaning(); }));
    }
    void Pass(double seconds) {
        _clock->Advance(seconds);
        StepFrames(2);
    }

    ResourceCleanerHeavy _cleaner{Core().Logger, Assets(), 3};
};

TEST_F(ResourceCleaner, RequestsShareOnePassAndOneWithoutForceNeedsNone) {
    _cleaner.Clean(Note("unforced"), false, false);
    Step();
    EXPECT_THAT(TakeLog(), Not(Contains("[CLEANER] cleaning resources")));

    Request(_owner.Late([&] { _cleaner.OnCleanFinishedOnce(Note("from inside")); }));
    Request(Note("second"));
    EndPass();
    EXPECT_EQ(std::ranges::count(TakeLog(), "[CLEANER] gc start"), 1);
    Request();
    EndPass();
    EXPECT_THAT(_calls, ElementsAre("unforced", "from inside", "second"));
}

TEST_F(ResourceCleaner, TheEngineUnloadsByFrequencyOrWhenForced) {
    std::vector<int> unloadingPasses;
    for (int pass = 1; pass <= 9; ++pass) {
        _cleaner.Clean({}, /*force=*/pass != 6, /*forceResourcesUnload=*/pass == 6);
        EndPass();
        if (std::ranges::count(TakeLog(), "[CLEANER] unload unused finished") > 0) unloadingPasses.push_back(pass);
    }
    EXPECT_THAT(unloadingPasses, ElementsAre(2, 5, 6, 9));
}

TEST_F(ResourceCleaner, ASuppressedPassCallsBackAtOnceAndCleansLater) {
    _cleaner.PauseCleaning();
    Pass(2);
    _cleaner.PauseCleaning();  // doesn't prolong it
    Request(Note("first"));
    Pass(0);
    Request(Note("joined"));
    Pass(2.5);
    EXPECT_THAT(_calls, ElementsAre("first"));
    EXPECT_THAT(Log(), Not(Contains("[CLEANER] gc start")));

    Pass(0.5);
    EXPECT_THAT(Log(), Contains("[CLEANER] gc start"));
    EndPass();
    EXPECT_THAT(_calls, ElementsAre("first", "joined"));
    EXPECT_TRUE(Load(Prompt)->HasAsset<Sprite>());  // loading goes on

    _cleaner.PauseCleaning();
    EXPECT_TRUE(_cleaner.IsCleaningSuppressed());
    _cleaner.ResumeCleaning();
    EXPECT_FALSE(_cleaner.IsCleaningSuppressed());
}

TEST_F(ResourceCleaner, WaitsFiveSecondsForALoadAndOnceMoreAfterAPause) {
    const AssetRef stalled = Assets().LoadAssetAsync(Stalled);
    Request();
    Pass(0);
    Pass(4);
    Core().ApplicationController.NotifyApplicationPaused(false);
    Pass(0);
    Pass(4);
    EXPECT_THAT(TakeLog(), Not(Contains("[CLEANER] gc start")));

    Pass(1);
    EndPass();
    EXPECT_THAT(Log(), testing::IsSupersetOf({HasSubstr("waiting too long for bundle load"),
                                              HasSubstr("pausing assets"), HasSubstr("resuming assets")}));
    EXPECT_FALSE(stalled->IsCompleted());
}

TEST_F(ResourceCleaner, AnswersNothingOnceTheApplicationQuits) {
    _cleaner.Clean(Note("posted"), false, false);
    Core().ApplicationController.NotifyApplicationQuitting();  // before the next drain
    _cleaner.Clean(Note("late"), false, false);
    EXPECT_THAT(_calls, IsEmpty());
}

class ListPreloader final : public InitialAssetsPreloader {
public:
    using InitialAssetsPreloader::InitialAssetsPreloader;
    std::vector<AssetToPreload> List;

private:
    std::vector<AssetToPreload> GetAssetsToPreload() const override { return List; }
};

class ListPreloaderGenerator final : public InitialAssetsPreloaderGenerator {
public:
    const IFileIdToAssetConverter* Converter = nullptr;
    std::vector<AssetToPreload> List;

private:
    const IFileIdToAssetConverter& GetConverter() const override { return *Converter; }
    void Create(ServiceLocator& locator, const IFileIdToAssetConverter& converter, const ILogger& logger) override {
        auto preloader = std::make_unique<ListPreloader>(converter, logger);
        preloader->List = List;
        locator.KeepService<InitialAssetsPreloader>(std::move(preloader));
    }
};

class Preloader : public WithSomeFiles {
protected:
    InitialAssetsPreloader& Make(std::vector<AssetToPreload> list) {
        auto& generator = Root().AddChild("Preloader").Add<ListPreloaderGenerator>();
        generator.Converter = _generator->GetConverter();
        generator.List = std::move(list);
        _owner.Listen<AssetToPreload>(
            [this](const AssetToPreload& entry) { _announced.push_back(entry.AssetInfo.ID); });
        Step();
        return *Core().GetService<InitialAssetsPreloader>();
    }

    std::vector<std::uint64_t> _announced;
};

TEST_F(Preloader, WaitsForBlockingAssetsOnlyAndKeepsAll) {
    InitialAssetsPreloader& preloader = Make({{_stalled, false}, {_prompt, true}, {_prompt, true}});
    EXPECT_FALSE(preloader.AreAllAssetsPreloaded());
    preloader.PreloadAssets(Note("first"));
    preloader.PreloadAssets(Note("started anew"));
    EXPECT_THAT(_calls, IsEmpty());

    ASSERT_TRUE(StepUntil([&] { return _calls.size() == 2; }));
    preloader.PreloadAssets(Note("reload"));
    EXPECT_THAT(_calls, ElementsAre("first", "started anew", "reload"));
    Step();
    EXPECT_THAT(_announced, ElementsAre(Stalled, Prompt, Prompt));
    EXPECT_THAT(Log(), Contains("[INITIAL ASSETS] [INITIAL LOADER] [InitialAssetsPreloader] assets to preload: 0"));
    EXPECT_EQ(Assets().GetAllHandles().size(), 2u);
}

TEST_F(Preloader, WhatFailsOrIsUnknownCountsAsArrived) {
    Make({{AssetInfo(), true}, {_lost, true}}).PreloadAssets(Note("finished"));
    EXPECT_THAT(_calls, IsEmpty());
    ASSERT_TRUE(StepUntil([&] { return !_calls.empty(); }));
    Step();
    EXPECT_THAT(_announced, ElementsAre(0, Lost));
    EXPECT_THAT(Problems(), Not(IsEmpty()));

    Core().GetService<InitialAssetsPreloader>()->PreloadAssets(Note("tried again"));
    ASSERT_TRUE(StepUntil([&] { return _calls.size() == 2; }));
    Step();
    EXPECT_THAT(_announced, ElementsAre(0, Lost, 0, Lost));
    EXPECT_THAT(Problems(), Not(IsEmpty()));
}

}  // namespace
}  // namespace Tessane
