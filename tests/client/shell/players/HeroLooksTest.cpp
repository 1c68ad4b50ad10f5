#include "game/runtime/SkinChangedEventData.h"
#include "tests/client/hero/FigureTest.h"

namespace Velmora {
namespace {

using namespace testing;

class HeroLooksTest : public FigureTest {
protected:
    HeroLooksTest() {
        Listen<SkinChangedEventData>([this](const SkinChangedEventData& changed) {
            _changes.push_back(
                fmt::format("{} wears {} on {}", changed.PlayerId, changed.Skin.ArmorId, changed.Mount.Id.Value));
        });
    }
    std::vector<std::string> ChangesBy(std::initializer_list<std::string> documents) {
        _changes.clear();
        for (const std::string& document : documents) Fill(document);
        StepFrames(2);
        return _changes;
    }
    static std::string Wearing(int armor) { return fmt::format(R"("skin": [0, 0, 0, 0, {}])", armor); }
    static std::string Member(const std::string& fields) {
        return R"({"guilds": {"900": {"members": {"7001": {)" + fields + "}}}}}";
    }
    static std::string Fighter(int battle, std::int64_t id, const std::string& fields) {
        return fmt::format(R"({{"battle_log": {{"{}": {{"fighters": {{"0": [{{"id": {}, {}}}]}}}}}}}})", battle, id,
                           fields);
    }

    std::vector<std::string> _changes;
};

TEST_F(HeroLooksTest, TheBestSourceAnswersAndOnlyAStrangerIsAskedFor) {
    const std::string horse = R"(, "horse": {"id": 601, "ts": 5000})";
    Fill(Fighter(800, 7001, Wearing(2) + horse));  // a battle that nobody watches
    Fill(Fighter(800, 7002, Wearing(3) + horse));
    Fill(Member(R"("lvl": 3)"));
    EXPECT_EQ(Looks().GetSkin(7001).ArmorId, 2u) << "a member without a look lets the search go on";
    EXPECT_FALSE(Looks().GetMount(7001, 0).Present()) << "but one without a mount ends it";
    EXPECT_EQ(Looks().GetMount(7002, 4999).Id.Value, 601u);
    EXPECT_FALSE(Looks().GetMount(7002, 5000).Present());
    EXPECT_EQ(Looks().GetSkin(HeroLooks::DummyId).GenerateKey(nullptr), "0_43_44_45_42_46_0_0_0_0_0_0_0");
    EXPECT_EQ(Looks().GetSkin(Data().Player.Id.Value), Data().Player.Skin.Value);

    TakeRequests();
    Answer("logged/player/getprofile", R"({"pinfo": {"7003": {"skin": [0, 0, 0, 0, 4]}}})");
    for (const std::int64_t id : {0, -5, 7003, 7003}) EXPECT_EQ(Looks().GetSkin(id), Bridge::PlayerSkin());
    Settle();
    Step();
    EXPECT_THAT(TakeTasks(), ElementsAre("logged/player/getprofile"));
    EXPECT_THAT(_changes, Contains("7003 wears 4 on 0"));
}

TEST_F(HeroLooksTest, OnlyWhatAnUpdateBringsIsAChange) {
    const std::string horse = R"(, "horse": {"id": 601, "ts": -1})";
    LocalData().ObservedBattles.push_back(801);
    EXPECT_THAT(ChangesBy({Member(Wearing(1) + horse)}), ElementsAre("7001 wears 1 on 601"));
    EXPECT_THAT(ChangesBy({Member(Wearing(1) + horse)}), IsEmpty());
    EXPECT_THAT(ChangesBy({Fighter(800, 7001, Wearing(2) + horse)}), IsEmpty());
    EXPECT_THAT(ChangesBy({Fighter(801, 7001, Wearing(2) + horse)}), ElementsAre("7001 wears 2 on 601"));
    EXPECT_THAT(ChangesBy({Member(R"("lvl": 4)")}), IsEmpty()) << "the member's look is older than the fighter's";
    EXPECT_EQ(Looks().GetSkin(7001).ArmorId, 2u);

    AddToCatalogue(R"({"id": 2, "t": 5, "eskin": 9})");
    EXPECT_THAT(ChangesBy({Fighter(801, 7001, Wearing(2))}), SizeIs(1)) << "the armour has a cape now";
    EXPECT_THAT(ChangesBy({Fighter(801, 7002, Wearing(2)), Fighter(801, 7002, Wearing(2))}), SizeIs(2)) << "no mount";

    const Bridge::Player& me = Data().Player;
    Fill(Fighter(801, me.Id.Value, Wearing(2)));
    EXPECT_EQ(Looks().GetSkin(me.Id.Value), me.Skin.Value) << "the own look is the player's, not the fighter's";
}

}  // namespace
}  // namespace Velmora
