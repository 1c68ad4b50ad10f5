// Items, emojis, chests, gifts and energy, each over a root that is filled as the server fills it.
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/rules/GiftsInventory.h"
#include "game/runtime/rules/PlayerChests.h"
#include "game/runtime/rules/PlayerHandler.h"
#include "game/runtime/rules/PlayerInventory.h"
#include "tests/support/framework/FrameworkTest.h"

#include <fmt/format.h>

namespace Velmora {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Ids = std::vector<std::int64_t>;
using enum PlayerGender;

// The server's clock stands at 1000.
class InventoryRulesTest : public FrameworkTest {
protected:
    InventoryRulesTest() { Push(R"({"ts": 1000})"); }

    // Applies a server document and raises an event for each member it changed, because the
    // classes under test learn of changes through the hub as well as through the root.
    void Push(std::string_view document) {
        const int before = _root->UpdateNumber();
        _root->Update(document);
        // Each event's pointer shares ownership of the root but points at the member, so the
        // member lives as long as the event does.
        for (const auto& changed : _root->ChangedSince(before))
            Core().EventsHub.Rise(AnyEvent(changed.Type, std::shared_ptr<const void>(_root, changed.Member)));
        Pass(0);
    }
    void Pass(double seconds) {
        _clock->Advance(seconds);
        for (int frame = 0; frame < 2; ++frame) EngineTest::Step();  // these leave the clock alone
    }
    void LogIn(int id) {
        Push(fmt::format(R"({{"login": {{"id": {0}, "token": "of {0}"}}, "player": {{"id": {0}}}}})", id));
    }

    const std::shared_ptr<Bridge::Root> _root = std::make_shared<Bridge::Root>();
    JsonFileLocalDataStorage _storage{Core(), "VL", "storage.dat"};
    LocalDataManager _settings{Core().Logger, _storage, Core().EventsHub};
};

class PlayerInventoryTest : public InventoryRulesTest {
protected:
    // Hair 1 to 6, of which 1 and 2 are free; mounts 10 to 12; emojis 20 (free) and 21.
    PlayerInventoryTest() {
        // The inventory is a member and already exists when this body runs, so the catalogue
        // reaches it as an update. The flags fm and ff list an item for Male and Female, q 0 makes
        // it free, and sg is its group.
        Push(R"({"static_skins": [
            {"id": 1, "t": 2, "q": 0, "ff": 1}, {"id": 2, "t": 2, "q": 0, "fm": 1, "ff": 1, "sg": 9},
            {"id": 3, "t": 2, "q": 1, "fm": 1, "ff": 1}, {"id": 4, "t": 2, "q": 2, "fm": 1, "sg": 9},
            {"id": 5, "t": 2, "q": 1, "ff": 1}, {"id": 6, "t": 2, "q": 1, "fm": 1},
            {"id": 10, "t": 7, "q": 1, "fm": 1}, {"id": 11, "t": 7, "q": 1, "fm": 1},
            {"id": 12, "t": 7, "q": 1, "fm": 1},
            {"id": 20, "t": 11, "q": 0, "fm": 1}, {"id": 21, "t": 11, "q": 1, "fm": 1}]})");
    }

    void Own(int id, int amount) { Push(fmt::format(R"({{"player_skins": {{"{}": {{"c": {}}}}}}})", id, amount)); }
    void Ride(int id, int end) { Push(fmt::format(R"({{"player": {{"horse": {{"id": {}, "ts": {}}}}}}})", id, end)); }
    const Bridge::StaticSkin* Item(std::uint64_t id) { return _root->StaticSkins.Get(id).get(); }
    Ids Listed(SkinType type, bool eachCopy, PlayerGender gender, std::optional<std::uint64_t> group = {}) {
        Ids ids;
        for (const auto& item : _inventory.GetSkins(type, eachCopy, gender, group)) ids.push_back(item->Id.Value);
        return ids;
    }

    PlayerInventory _inventory{*_root, _settings, Services::Log("GAME")};
};

// Owned items come first, in the order of the document (4, 2, 3) and not by id; free items that
// the player does not own follow. Item 2 is both and appears once.
TEST_F(PlayerInventoryTest, ListsOwnedItemsAndThenFreeOnes) {
    EXPECT_TRUE(_inventory.HasSkin(1));
    EXPECT_FALSE(_inventory.HasSkin(6));
    // Item 6 has an entry with a count of 0: HasSkin accepts it, but the lists leave it out.
    Push(R"({"player_skins": {"4": {"c": 1}, "2": {"c": 1}, "3": {"c": 2}, "5": {"c": 1}, "6": {"c": 0},
                              "10": {"c": 1}, "99": {"c": 1}}})");
    EXPECT_TRUE(_inventory.HasSkin(6));

    EXPECT_THAT(Listed(SkinType::Hair, false, Male), ElementsAre(4, 2, 3));
    EXPECT_THAT(Listed(SkinType::Hair, true, Female), ElementsAre(2, 3, 3, 5, 1));
    EXPECT_THAT(Listed(SkinType::Hair, false, Male, 9), ElementsAre(4, 2));
    // Group 0 is a filter of its own: it keeps items without a group and so drops item 2, while an
    // absent group does not filter.
    EXPECT_THAT(Listed(SkinType::Hair, false, Female, 0), ElementsAre(3, 5, 1));

    _root->Clear();
    EXPECT_THAT(Listed(SkinType::Hair, false, Male), IsEmpty());
    EXPECT_FALSE(_inventory.HasSkin(1));
    EXPECT_FALSE(_inventory.IsSomethingNew());
}

TEST_F(PlayerInventoryTest, TheMountThatIsRiddenIsOneCopyMore) {
    Push(R"({"player_skins": {"10": {"c": 2}, "11": {"c": 0}, "12": {"c": 0}}})");
    // With the clock at 1000, two owned copies of mount 10 plus the ridden one give three entries.
    // Mount 11 has a count of 0 and is listed only through the ride, which is over once the clock
    // equals its end. An end of -1 means no end.
    const struct {
        int Mount, End;
        bool IsActive;
        Ids EachCopy, Stacked;
    } cases[] = {{10, -1, true, {10, 10, 10}, {10}},
                 {11, 1001, true, {10, 10, 11}, {10, 11}},
                 {11, 1000, false, {10, 10}, {10}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.End);
        Ride(c.Mount, c.End);
        EXPECT_EQ(_inventory.IsItemActive(_root->SkinsInventory.Get(c.Mount).get()), c.IsActive);
        EXPECT_EQ(Listed(SkinType::Mount, true, Male), c.EachCopy);
        EXPECT_EQ(Listed(SkinType::Mount, false, Male), c.Stacked);
    }
}

TEST_F(PlayerInventoryTest, AnItemIsNewUntilItIsSeen) {
    Push(R"({"player_skins": {"6": {"c": 0}, "99": {"c": 1}}})");
    // The free items are marked as seen without being opened. Item 6 with no copies and the
    // unknown 99 are not new either.
    EXPECT_THAT(_settings.SeenSkins.Get(), ElementsAre(2, 20, 1));
    EXPECT_FALSE(_inventory.IsSomethingNew());

    Own(5, 1);
    EXPECT_TRUE(_inventory.IsSomethingNew());
    EXPECT_FALSE(_inventory.IsSomethingNew(Male));
    EXPECT_TRUE(_inventory.IsSomethingNew({SkinType::Eyes, SkinType::Hair}, Female));
    EXPECT_FALSE(_inventory.IsSomethingNew({SkinType::Eyes}, Female));
    for (const std::uint64_t id : {5, 5, 0}) _inventory.MarkSkinAsSeen(id);
    EXPECT_FALSE(_inventory.IsSomethingNew());

    Pass(7);
    _inventory.MarkAsNew(20);
    EXPECT_THAT(_settings.SeenSkins.Get(), ElementsAre(2, 1, 5));
    EXPECT_EQ(_settings.NewSkinTs.Get(), 1007);
    EXPECT_TRUE(_inventory.IsSomethingNew({SkinType::Emoji}, Male));
    EXPECT_FALSE(_inventory.IsSomethingNew({SkinType::Hair}, Male));

    _inventory.MarkSkinGroupAsSeen(9);
    EXPECT_FALSE(_inventory.IsItNewSkinGroup(9));
    EXPECT_TRUE(_inventory.IsItNewSkinGroup(5));
}

TEST_F(PlayerInventoryTest, MountsAreSeenCopyByCopy) {
    Push(R"({"player_skins": {"10": {"c": 3}, "3": {"c": 3}}})");
    for (const std::uint64_t id : {3, 10}) _inventory.MarkSkinAsSeen(id);
    EXPECT_FALSE(_inventory.HasMountNewCopy(3));
    _inventory.SetMountCopyAsSeen(Item(10));
    EXPECT_EQ(_inventory.GetNewMountCopies(Item(10)), 2);
    EXPECT_TRUE(_inventory.IsSomethingNew());

    // Mount 10 is marked four times in all, but its count stops at the three owned. Hair, a mount
    // that is not owned and an unknown item add no entry.
    for (const std::uint64_t id : {10, 10, 10, 3, 11, 99}) _inventory.SetMountCopyAsSeen(Item(id));
    EXPECT_THAT(_settings.SeenMountsNumber.Get(), ElementsAre(testing::Pair(10, 3)));
    EXPECT_FALSE(_inventory.IsSomethingNew());

    Own(10, 1);
    EXPECT_EQ(_inventory.GetNewMountCopies(Item(10)), 0);
    // By now the seen count has been cut from 3 to 1, so a second copy gives 2 - 1 = 1. A count
    // left at 3 would hide it.
    Own(10, 2);
    EXPECT_EQ(_inventory.GetNewMountCopies(Item(10)), 1) << "the lost copies are forgotten";

    for (const std::uint64_t id : {10, 10, 11}) _inventory.RemoveMountSeenCopy(id);
    EXPECT_THAT(_settings.SeenMountsNumber.Get(), ElementsAre(testing::Pair(10, 0)));
}

TEST_F(PlayerInventoryTest, NotesWhenTheLastNewItemCame) {
    _settings.SeenMountsNumber.Set({{10, 2}});
    // Hair is noted when its id first arrives and not for more copies. A mount is also noted when
    // it has more copies than were seen: 2 of mount 10 stay within the stored 2, 3 go beyond it.
    const struct {
        int Id, Amount;
        bool IsNoted;
    } updates[] = {{3, 2, true}, {3, 1, false}, {3, 5, false}, {10, 1, true}, {10, 2, false}, {10, 3, true}};
    for (const auto& update : updates) {
        // One second passes before each update; otherwise a time stored by an earlier row would
        // equal the current one and look like a new note.
        Pass(1);
        Own(update.Id, update.Amount);
        EXPECT_EQ(_settings.NewSkinTs.Get() == _root->ServerTimestamp.GetCurrentTimestamp(), update.IsNoted)
            << update.Amount << " of " << update.Id;
    }
    EXPECT_THAT(_settings.PlayerSkins.Get(), ElementsAre(3, 10));
}

TEST_F(PlayerInventoryTest, EachPlayerHasTheirOwnSeenItemsAndEmojis) {
    LogIn(42);
    EXPECT_FALSE(_inventory.IsSomethingNew()) << "free items, though the catalogue came before the login";
    _inventory.MarkSkinAsSeen(3);
    _inventory.EmojisSet.AddEmoji(20, 0);

    // Player 42 comes back last, which proves that player 7's login left the stored marks and
    // slots alone. Slot 0 holds 526 by default.
    for (const int player : {7, 42}) {
        LogIn(player);
        EXPECT_EQ(_inventory.IsItNewSkin(3), player == 7);
        EXPECT_EQ(_inventory.EmojisSet.GetEmojiAtIndex(0).SkinId, player == 7 ? 526 : 20);
    }
}

TEST_F(PlayerInventoryTest, EmojiSlotsAnnounceRealChangesOnly) {
    std::vector<int> changed;
    _owner.Listen<SelectedEmojisChangedEvent>([&](const auto& event) { changed.push_back(event.ChangedSlotIndex); });
    EmojisSet& emojis = _inventory.EmojisSet;

    // Slot 7 is set twice to the same emoji and announced once. Index 8 is one past the last slot,
    // so it is logged and changes nothing. Further down, the id 0 empties slot 3, which counts as
    // a change, while slot 5 is already empty and stays silent.
    for (const int index : {7, 7, 1, 8}) emojis.AddEmoji(20, index);
    emojis.AddEmoji(21, 4);
    emojis.AddEmoji(0, 3);
    for (const int index : {0, 5, -1}) emojis.RemoveEmoji(index);
    EXPECT_THROW(emojis.GetEmojiAtIndex(8), std::invalid_argument);
    Pass(0);

    EXPECT_THAT(changed, ElementsAre(7, 1, 3, 0));
    EXPECT_EQ(emojis.GetCurrentEmojis(),
              (EmojiSlots{{{{}, 0}, {20, 1}, {524, 2}, {{}, 3}, {{}, 4}, {{}, 5}, {{}, 6}, {20, 7}}}));
    EXPECT_THAT(Problems(), ElementsAre("[GAME] Tried to add emoji but index was outside of emojis set bounds: 8",
                                        "[GAME] Player does not have emoji passed to emojis set, id: 21",
                                        "[GAME] Tried to remove emoji but index was outside of emojis set bounds: -1",
                                        "[GAME] Tried to access emoji but index was outside of emojis set bounds: 8"));

    // A slot stores the id and looks the item up through the DataProvider service at the time of
    // the call, so it finds nothing until one is registered.
    EXPECT_EQ(emojis.GetEmojiAtIndex(7).Skin(), nullptr);
    DataProvider provider(_root);
    Core().AddService(&provider);
    EXPECT_EQ(emojis.GetEmojiAtIndex(7).Skin().get(), Item(20));
    EXPECT_EQ(emojis.GetEmojiAtIndex(0).Skin(), nullptr);
}

class PlayerChestsTest : public InventoryRulesTest {
protected:
    PlayerChestsTest() {
        // Chest 4 needs level 10, chest 2 ends at 1001, chest 3 starts at 1001, and chest 5 is
        // missing from static_chests.
        Push(R"({"static_chests": [{"id": 1}, {"id": 2}, {"id": 3}, {"id": 4, "lvl": 10}],
                 "season": {"chests": [{"id": 4}, {"id": 2, "e": 1001}, {"id": 3, "s": 1001}, {"id": 5}, {"id": 1}]}})");
    }
    Ids Open() const {
        Ids ids;
        for (const auto& chest : _chests.Get()) ids.push_back(chest->Id.Value);
        return ids;
    }

    PlayerChests _chests{*_root, _settings};
};

TEST_F(PlayerChestsTest, OpenByTimeAndLevel) {
    EXPECT_THAT(Open(), IsEmpty());
    Push(R"({"player": {"lvl": 9}})");
    EXPECT_THAT(Open(), ElementsAre(2, 1));
    // At 1001 chest 2 is gone and chest 3 is open: the start belongs to the span, the end does
    // not. The list keeps the season's order.
    Push(R"({"ts": 1001, "player": {"lvl": 10}})");
    EXPECT_THAT(Open(), ElementsAre(4, 3, 1));
}

TEST_F(PlayerChestsTest, AreNewAgainAfterTheDailyReload) {
    Push(R"({"player": {"nj_ts": 5000}})");
    EXPECT_TRUE(_chests.IsSomethingNew(1));
    EXPECT_FALSE(_chests.IsSomethingNew(0));

    _chests.MarkAsSeenAll();
    // The same reload time sent again keeps the marks. The later one below is 5000 + 86400 =
    // 91400, a day on, and clears them.
    Push(R"({"player": {"nj_ts": 5000}})");
    EXPECT_THAT(_settings.SeenChests.Get(), ElementsAre(2, 1));
    EXPECT_FALSE(_chests.IsSomethingNew(1));

    Push(R"({"player": {"nj_ts": 91400}})");
    EXPECT_TRUE(_chests.IsSomethingNew(1));
}

class GiftsInventoryTest : public InventoryRulesTest {
protected:
    Ids Inbox() const {
        Ids ids;
        for (const auto& award : _gifts.GetGiftsAndMessages()) ids.push_back(award->Id);
        return ids;
    }

    GiftsInventory _gifts{_root};
};

TEST_F(GiftsInventoryTest, ListsGiftsAndMessagesTogether) {
    Push(R"({"gifts": {"1": {"ts": 10, "expts": 2000, "layout": 1}, "4": {"ts": 30, "expts": 2000, "layout": 1},
                       "7": {"ts": 50, "expts": 2000, "layout": 2}, "8": {"ts": 50, "expts": 2000, "layout": 7}}})");
    EXPECT_THAT(Inbox(), ElementsAre(4, 1));
    Push(R"({"player_messages": {"2": {"ts": 10, "exp": 2000}, "3": {"ts": 30, "exp": 2000}}})");
    // Newest first, and at equal times the higher id first, whether gift or message: 4 and 3 at
    // 30, then 2 and 1 at 10.
    EXPECT_THAT(Inbox(), ElementsAre(4, 3, 2, 1));
}

TEST_F(GiftsInventoryTest, EachEndsInTimeWhileNothingElseHappens) {
    // Each ends two seconds before the time that is named; gift 3 in forty days.
    Push(R"({"gifts": {"3": {"expts": 3457002}, "1": {"expts": 1012}, "9": {"expts": 1002}},
             "player_messages": {"2": {"exp": 1022}}})");
    // Counting starts after the push, so the arrival is left out. Gift 9 ended at 1002 - 2 = 1000
    // and is not listed even at the first step.
    int announced = 0;
    _owner.Listen<Bridge::Gifts>([&] { ++announced; });
    _owner.Listen<Bridge::PlayerMessages>([] { ADD_FAILURE() << "the screen listens to the gifts"; });

    // The seconds add up to 1009, 1010, 1020, 3456999 and 3457000. Gift 3 ends at the last,
    // 3457002 - 2, and is still there one second before. The end of message 2 at 1020 is announced
    // as a change of the gifts.
    const struct {
        int Seconds;
        Ids Left;
        int Announced;
    } steps[] = {{9, {3, 2, 1}, 0}, {1, {3, 2}, 1}, {10, {3}, 2}, {3455979, {3}, 2}, {1, {}, 3}};
    for (const auto& step : steps) {
        Pass(step.Seconds);
        EXPECT_EQ(Inbox(), step.Left);
        EXPECT_EQ(announced, step.Announced);
    }
}

class PlayerHandlerTest : public InventoryRulesTest {
protected:
    PlayerHandlerTest() {
        Push(R"({"setup": {"max_en": 10, "rate_en": 300, "rate_en_pass": 150}, "player": {"en": 3, "en_ts": 1000}})");
    }

    int _refreshes = 0;
    PlayerHandler _handler{*_root, _owner.Late([this] { ++_refreshes; })};
};

TEST_F(PlayerHandlerTest, EnergyRenewsFasterWhileThePassLasts) {
    const auto times = [&] {
        const auto handler = Core().GetService<PlayerHandler>();
        return std::pair(handler->NextEnergyTimestamp(), handler->MaxEnergyTimestamp());
    };
    Push(R"({"player": {"spass": {"ex": 1001}}})");
    // With the pass, 1000 + 150 = 1150 and 1000 + (10 - 3) * 150 = 2050. Once it has ended, the
    // whole wait is counted at 300: 1300 and 1000 + 7 * 300 = 3100.
    EXPECT_THAT(times(), testing::Pair(1150, 2050));
    Pass(1);
    EXPECT_THAT(times(), testing::Pair(1300, 3100));
    Push(R"({"player": {"en": 12}})");
    // 12 points are two above the maximum, so the sum goes back in time: 1000 - 2 * 300 = 400.
    EXPECT_THAT(times(), testing::Pair(1300, 400));
}

TEST_F(PlayerHandlerTest, AsksOnceWhenThePointIsDue) {
    Push(R"({"player": {"en_ts": 1100}})");
    // The point is due at 1100 + 300 = 1400, and the clock reaches 1399 here.
    Pass(399);
    EXPECT_EQ(_refreshes, 0);
    Pass(1);
    EXPECT_EQ(_refreshes, 1);

    Push(R"({"player": {"en": 4}})");
    Pass(1000);
    EXPECT_EQ(_refreshes, 1) << "an answer without a later time must not start a loop of requests";
}

TEST_F(PlayerHandlerTest, FollowsAServerClockThatIsSetAnew) {
    // The point stays due at 1300. After 400 seconds the clock shows only 900, so a wait of 300
    // seconds measured from the start would ask too early.
    Push(R"({"ts": 500})");
    Pass(400);
    EXPECT_EQ(_refreshes, 0);
    Push(R"({"ts": 1300})");
    EXPECT_EQ(_refreshes, 1);
}

}  // namespace

}  // namespace Velmora
