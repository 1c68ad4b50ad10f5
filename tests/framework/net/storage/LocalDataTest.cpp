#include "engine/base/Files.h"
#include "framework/core/files/FileStorage.h"
#include "framework/net/storage/LocalDataGroup.h"
#include "tests/support/framework/FrameworkTest.h"

#include <csignal>
#include <thread>

namespace Tessane {
namespace {

using namespace testing;
using Ids = std::vector<std::uint64_t>;

struct Slot {
    static void List(auto member) {
        member("SkinId", &Slot::SkinId);
        member("Index", &Slot::Index);
    }
    bool operator==(const Slot&) const = default;

    std::optional<std::uint64_t> SkinId;
    int Index = 0;
};

struct Settings {
    JsonFileLocalDataStorage Storage{*Services::Core(), "VL", "local_data/storage.dat"};
    LocalDataGroup Player{Services::Log("DATA"), "PLAYER", Storage}, Shared{Services::Log("DATA"), "SHARED", Storage};
    std::vector<int> HeardCounts;

    LocalDataSetting<std::string> Token = Player.Create<std::string>("token", {});
    LocalDataSetting<int> Count =
        Player.Create<int>("count", -1, [this](auto& set) { HeardCounts.push_back(set.Get()); });
    LocalDataSetting<std::optional<Ids>> Look = Player.Create<std::optional<Ids>>("look", {});
    LocalDataSetting<std::map<std::int64_t, bool>> Greeted = Player.Create<std::map<std::int64_t, bool>>("greeted", {});
    LocalDataSetting<std::vector<Slot>> Slots = Player.Create<std::vector<Slot>>("slots", {});
    LocalDataSetting<std::string> Language = Shared.Create<std::string>("language", "en");
};

const std::string Path = "tessane/local_data/storage.dat";

class LocalDataTest : public FrameworkTest {
protected:
    void StartAgain() {
        _settings.reset();
        Restart();
        _settings.emplace();
    }
    void StartWith(std::string_view file) {
        _settings.reset();
        _data.Write(Path, file);
        _settings.emplace();
    }
    std::string File(const std::string& suffix = {}) {
        return ReadWholeFile(_data.Path() / (Path + suffix)).value_or("none");
    }
    void StepAndWrite() {
        Step();
        EXPECT_TRUE(StepUntil([this] { return !IsAnythingUnderWay(); }));
    }
    std::string AsideSuffix() { return "_backup_" + std::to_string(_clock->GetUnixTimeSeconds()); }
    auto TakeWrites() { return std::ranges::count(TakeLog(), "[JSON_STORAGE] saving json on current thread"); }

    std::optional<Settings> _settings{std::in_place};
};

TEST_F(LocalDataTest, EveryKindOfValueOutlivesTheProgram) {
    const std::vector<Slot> slots = {{UINT64_MAX, 0}, {std::nullopt, 1}};
    _settings->Token.Set("a\"b");
    _settings->Count.Set(7);
    _settings->Look.Set(std::nullopt);
    _settings->Greeted.Set({{-5, true}, {12, false}});
    _settings->Slots.Set(slots);
    _settings->Language.Set("p\xff");  // must not cost the whole file
    StepAndWrite();
    EXPECT_EQ(File(), R"({
  "VLPLAYER__count": "7",
  "VLPLAYER__greeted": "{\"-5\":true,\"12\":false}",
  "VLPLAYER__look": "null",
  "VLPLAYER__slots": "[{\"SkinId\":18446744073709551615,\"Index\":0},{\"SkinId\":null,\"Index\":1}]",
  "VLPLAYER__token": "a\"b",
  "VLSHARED__language": "p|"
})");

    StartAgain();
    EXPECT_EQ(_settings->Token.Get(), "a\"b");
    EXPECT_EQ(_settings->Count.Get(), 7);
    EXPECT_EQ(_settings->Look.Get(), std::nullopt);
    EXPECT_THAT(_settings->Greeted.Get(), ElementsAre(Pair(-5, true), Pair(12, false)));
    EXPECT_EQ(_settings->Slots.Get(), slots);
}

TEST_F(LocalDataTest, LooseValuesKeepTheirKinds) {
    const std::string json = R"([{"id":3,"at":2.0,"share":0.25,"on":true,"data":{"list":["a",null]}},{}])";
    _settings->Storage.Save("list", json);
    EXPECT_EQ(Json::ToText(_settings->Storage.Load<std::vector<Json::Map>>("list", {})), json);
}

TEST_F(LocalDataTest, WritesOnceAFrameAndOnlyAfterAChangeButTellsOfEverySet) {
    _settings->Count.Set(1);
    _settings->Count.Set(2);
    StepAndWrite();
    StepAndWrite();
    EXPECT_EQ(TakeWrites(), 1);

    _settings->Count.Set(2);
    _settings->Shared.DeleteAll();
    StepAndWrite();
    EXPECT_EQ(TakeWrites(), 0);
    EXPECT_THAT(_settings->HeardCounts, ElementsAre(1, 2, 2));
}

TEST_F(LocalDataTest, WritesWhenNoTickFollows) {
    _owner.Run(After(0, [this] { _settings->Token.Set("paused"); }));  // behind the next frame's tick
    _application->SetPaused(true);
    Step();
    EXPECT_THAT(File(), HasSubstr("paused"));

    _application->SetPaused(false);
    _settings->Token.Set("quit");
    Core().ApplicationController.NotifyApplicationQuitting();
    EXPECT_THAT(File(), HasSubstr("quit"));

    _settings->Token.Set("even later");
    _settings.reset();
    EXPECT_THAT(File(), HasSubstr("even later"));
}

TEST_F(LocalDataTest, AValueOutlivesAKillASecondLater) {
    _settings.reset();
    _application.reset();  // the child process gets none of its threads
    const auto play = [this] {
        StartAgain();
        _settings->Token.Set("kept");
        StepSeconds(1);
        std::raise(SIGKILL);
    };
    EXPECT_EXIT(play(), KilledBySignal(SIGKILL), "");

    StartAgain();
    EXPECT_EQ(_settings->Token.Get(), "kept");
}

TEST_F(LocalDataTest, ModifyBeginsWithTheDefaultOrANewValue) {
    _settings->Count.Modify([](int count) { return count + 3; });
    _settings->Look.Modify([](Ids& ids) { ids.push_back(4); });
    _settings->Look.Modify([](Ids& ids) { ids.push_back(5); });
    EXPECT_THAT(_settings->HeardCounts, ElementsAre(2));

    StartAgain();
    EXPECT_EQ(_settings->Count.Get(), 2);
    EXPECT_EQ(_settings->Look.Get(), (Ids{4, 5}));
}

TEST_F(LocalDataTest, ATextOfAnotherTypeGivesTheDefaultAndStays) {
    for (const std::string text : {"seven", "[7]", "null", "4294967296"}) {
        StartWith(R"({"VLPLAYER__count": ")" + text + R"(", "VLSHARED__language": ""})");
        EXPECT_EQ(_settings->Count.Get(), -1) << text;
        EXPECT_EQ(_settings->Count.Get(), -1);
        EXPECT_EQ(_settings->Language.Get(), "en");
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot load setting VLPLAYER__count of type int")));
        _settings->Token.Set("other");
        StepAndWrite();
        EXPECT_THAT(File(), AllOf(HasSubstr("other"), HasSubstr(text)));
    }
}

TEST_F(LocalDataTest, ADamagedFileIsCopiedAsideAndStaysOutOfTheLog) {
    const struct {
        std::string File, Error;
        bool IsCopied = true;
    } cases[] = {{R"({"VLPLAYER__token": "secret", "VL)", "cannot deserialize json storage: "},
                 {R"({"VLPLAYER__token": "secret", "VLx": []})", "cannot deserialize json storage: "},
                 {R"(["secret"])", "cannot deserialize json storage: "},
                 {"null", "data deserialized, but it is null: "},
                 {"", "storage file is empty: ", false}};
    for (const auto& c : cases) {
        _clock->Advance(1);
        StartWith(c.File);
        EXPECT_EQ(_settings->Token.Get(), "") << c.File;
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr(c.Error + Path)));
        EXPECT_EQ(File(AsideSuffix()), c.IsCopied ? c.File : "none");
        EXPECT_EQ(File(), c.File);
    }
    EXPECT_THAT(Log(), Each(Not(HasSubstr("secret"))));

    _disk->IsFull = true;
    StartWith("{ no room for a copy");
    _disk->IsFull = false;
    EXPECT_EQ(File(AsideSuffix()), "{ no room for a copy");
    EXPECT_THAT(Problems(), Contains(HasSubstr("cannot deserialize")));
}

TEST_F(LocalDataTest, AFileThatCannotBeReadForOnceStaysAsItIs) {
    const std::string file = R"({"VLPLAYER__token": "old"})";
    _disk->IsUnreadable = true;
    StartWith(file);
    _disk->IsUnreadable = false;
    EXPECT_THAT(Problems(), Contains(HasSubstr("storage file is empty: " + Path)));
    _settings->Token.Set("new");
    StepSeconds(2);
    EXPECT_EQ(_settings->Token.Get(), "new");
    StartAgain();
    EXPECT_EQ(_settings->Token.Get(), "old");
    EXPECT_EQ(File(), file);

    _settings.reset();
    std::filesystem::remove(_data.Path() / Path);
    std::filesystem::create_directory(_data.Path() / Path);
    _settings.emplace();
    EXPECT_THAT(Problems(), Contains(HasSubstr("storage file is empty: " + Path)));
    _settings->Token.Set("new");
    std::filesystem::remove(_data.Path() / Path);
    _data.Write(Path, file);
    StepSeconds(2);
    EXPECT_EQ(File(), file) << "it was not there for a moment";
}

TEST_F(LocalDataTest, AFailedWriteIsTriedAgainASecondLaterAndAtQuit) {
    const auto failToWrite = [this](const std::string& token) {
        _disk->IsFull = true;
        _settings->Token.Set(token);
        StepSeconds(0.9);
        _disk->IsFull = false;
        EXPECT_THAT(Problems(), Contains(HasSubstr("cannot write storage file: " + Path)).Times(1));
        EXPECT_THAT(File(), Not(HasSubstr(token)));
    };
    failToWrite("first");
    StepSeconds(0.2);
    EXPECT_THAT(File(), HasSubstr("first"));

    failToWrite("second");
    Quit();
    EXPECT_THAT(File(), HasSubstr("second"));
}

TEST_F(LocalDataTest, ARunOfFailedWritesIsToldOfOnce) {
    int notices = 0;
    TestOwner listener;
    listener.Listen<DiskIsFullEventData>([&] { ++notices; });
    for (const int run : {1, 2}) {
        _disk->IsFull = true;
        _settings->Count.Set(run);
        const int before = _disk->DurableSaves;
        ASSERT_TRUE(StepUntil([&] { return _disk->DurableSaves == before + 4; }));
        EXPECT_FALSE(_settings->Storage.Flush());
        Step();
        EXPECT_EQ(notices, run);
        EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot write storage file")));
        _disk->IsFull = false;
        EXPECT_TRUE(_settings->Storage.Flush());
    }
}

TEST_F(LocalDataTest, FramesGoOnWhileTheDiskTakesItsTimeAndNothingIsOvertaken) {
    _disk->IsBusy = true;
    _settings->Token.Set("of 42");
    _settings->Storage.MakeBackupFile("prod42");
    EXPECT_TRUE(StepUntil([this] { return _disk->DurableSaves == 1; }));
    _settings->Token.Set("of 42, newer");
    _settings->Storage.MakeBackupFile("prod42");
    _settings->Token.Set("of 7");
    StepFrames(3);
    EXPECT_EQ(_disk->DurableSaves, 1);
    EXPECT_EQ(File(), "none");

    _disk->IsBusy = false;
    _disk->IsBusy.notify_all();
    Quit();
    EXPECT_THAT(File("prod42"), HasSubstr("of 42, newer"));
    EXPECT_THAT(File(), HasSubstr("of 7"));
}

TEST_F(LocalDataTest, AGroupIsSetAsideDeletedAndBroughtBackAlone) {
    _settings->Token.Set("of 42");
    _settings->Language.Set("pl");
    _settings->Storage.MakeBackupFile("prod42");  // in the frame of the change
    _settings->Player.DeleteAll();
    _settings->Player.LoadBackupFile("prod7");  // there is none
    EXPECT_EQ(_settings->Token.Get(), "");
    EXPECT_EQ(_settings->Storage.Load<std::string>("SHARED__language", {}), "pl");

    _settings->Count.Set(7);
    _settings->Language.Set("de");
    Step();
    _settings->Player.LoadBackupFile("prod42");
    EXPECT_EQ(_settings->Token.Get(), "of 42");
    EXPECT_EQ(_settings->Count.Get(), -1);

    StartAgain();
    EXPECT_EQ(_settings->Token.Get(), "of 42");
    EXPECT_EQ(_settings->Language.Get(), "de");
    _settings->Storage.LoadBackupFile("prod42");
    StepAndWrite();
    EXPECT_EQ(File(), File("prod42"));
}

TEST_F(LocalDataTest, ADamagedBackupReplacesNothing) {
    StartWith(R"({"VLPLAYER__token": "good"})");
    _data.Write(Path + "prod7", "{ broken");
    _settings->Player.LoadBackupFile("prod7");
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("cannot deserialize json storage: " + Path + "prod7")));
    StartAgain();
    EXPECT_EQ(_settings->Token.Get(), "good");
}

TEST_F(LocalDataTest, MistakesOfTheCallerAreErrorsButLoseNothing) {
    {
        auto twin = _settings->Player.Create<int>("count", 0);
        EXPECT_THAT(Problems(), ElementsAre("[DATA] creating local data setting with same tag PLAYER__count"));
        twin.Set(5);
        EXPECT_EQ(_settings->Count.Get(), 5);
    }
    _settings->Player.DeleteAll();  // must have forgotten the twin

    JsonFileLocalDataStorage(Core(), "VL", "").Save("flag", true);
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("file path cannot be empty!")));
    EXPECT_THAT(ReadWholeFile(_data.Path() / "tessane" / std::to_string(_clock->GetUnixTimeSeconds())),
                testing::Optional(HasSubstr(R"("VLflag": "true")")));
    Step();
}

TEST_F(LocalDataTest, AnotherThreadMaySaveWhileTheFileIsWritten) {
    std::atomic<bool> isDone = false;
    const std::jthread saver([&] {
        for (int count = 1; count <= 2000; ++count) _settings->Storage.Save("count", count);
        isDone = true;
    });
    while (!isDone) Step();
    EXPECT_TRUE(StepUntil([this] { return File().find("2000") != std::string::npos; }));
}

}  // namespace
}  // namespace Tessane
