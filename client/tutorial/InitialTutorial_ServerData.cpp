#include "client/tutorial/InitialTutorial_ServerData.h"

#include "client/shell/GameServices.h"
#include "client/tutorial/training/Trainings.h"
#include "engine/base/Chance.h"
#include "framework/ui/ILocalization.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/runtime/SkinChangedEventData.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace Velmora {

namespace {

using GameServices::Data;
using GameServices::GetCurrentTimestamp;
using World = InitialTutorial_ServerData;
using Texts = std::vector<std::string>;  // pieces of JSON

struct Person {
    std::int64_t Id;
    std::string_view NameTag;
    Bridge::PlayerSkin KestrowLook, VelmoraLook;
    bool IsGuildMaster = false;
};

constexpr Person Mates[] = {{-3, "T_TUTORIAL_HERO_2", {19, 0, 0, 0, 491}, {19, 178, 302, 13, 256, 155}},
                            {-2, "T_TUTORIAL_HERO_1", {498, 0, 0, 0, 491}, {18, 277, 99, 129, 35, 161}, true},
                            {-4, "T_TUTORIAL_HERO_3", {17, 0, 0, 0, 491}, {17, 121, 337, 13, 256, 155}},
                            {-5, "T_TUTORIAL_HERO_4", {32, 0, 0, 0, 491}, {354, 276, 328, 13, 256, 155}},
                            {-6, "T_TUTORIAL_HERO_5", {493, 0, 0, 0, 491}, {17, 70, 97, 13, 256, 155}}};
constexpr int DummyCount = 6;
constexpr int GuildPower = 999, LineSeconds = 180;
constexpr bool WonLines[World::SkirmishLine] = {false, true, true, true, false, true, true, false, false};

std::string Object(const Texts& members) { return fmt::format("{{{}}}", fmt::join(members, ",")); }

std::string NameOfTag(std::string_view tag) {
    const ILocalization* localization = FindLocalization();
    return ToJson(localization ? localization->Translate(tag) : std::string());
}

// ---- Guilds

void WriteGuild(std::int64_t id, std::string_view nameTag, const Bridge::GuildBannerLook& banner) {
    Data()->Update(fmt::format(R"({{"guilds": {{"{}": {{"n": {}, "p": {}, "banner": {}}}}}}})", id, NameOfTag(nameTag),
                               GuildPower, ToJson(banner)));
}

void WriteMember(std::int64_t guildId, std::int64_t id, const Texts& values) {
    Data()->Update(fmt::format(R"({{"guilds": {{"{}": {{"members": {{"{}": {}}}}}}}}})", guildId, id, Object(values)));
}

// With his profile.
void CreateGuildMember(std::int64_t guildId, const Person& person, const std::optional<std::string>& countryCode) {
    const bool isKestrow = GameServices::GameName() == GameCodeName::Kestrow;
    const std::string nameAndLook = fmt::format(R"("name": {}, "skin": {})", NameOfTag(person.NameTag),
                                                ToJson(isKestrow ? person.KestrowLook : person.VelmoraLook));
    Texts values{nameAndLook, fmt::format(R"("gm": {})", person.IsGuildMaster)};
    if (countryCode) values.push_back(R"("cc": )" + ToJson(*countryCode));
    WriteMember(guildId, person.Id, values);
    Data()->Update(fmt::format(R"({{"pinfo": {{"{}": {{{}, "guild": {}}}}}}})", person.Id, nameAndLook, guildId));
}

void WritePlayer() {
    const Bridge::Player& player = Data()->Player;
    WriteMember(
        World::OwnGuildId, player.Id.Value,
        {R"("name": )" + ToJson(player.Name.Value), R"("skin": )" + ToJson(player.Skin.Value), R"("gm": false)"});
}

void FollowPlayer() {
    const Bridge::Player& player = Data()->Player;
    const auto guild = Data()->Guilds.GetGuild(World::OwnGuildId);
    const auto member = guild ? guild->Members.GetMember(player.Id.Value) : nullptr;
    if (member && (member->NameData.Value != player.Name.Value || member->Skin.Value != player.Skin.Value))
        WritePlayer();
}

// ---- The battle

std::string CreateFighterLog(std::int64_t id, int team, std::int64_t score, bool isLineOwner) {
    Texts values{fmt::format(R"("id": {}, "sc": {}, "tm": {}, "ow": {:d}, "shc": 0, "shc_ts": {})", id, score, team,
                             isLineOwner, GetCurrentTimestamp())};
    if (const auto member = Data()->Guilds.FindGuildMember(id))
        values.push_back(fmt::format(R"("nm": {}, "skin": {})", ToJson(member->Name()), ToJson(member->Skin.Value)));
    return Object(values);
}

Texts FinishedLine(bool isWon) {
    const auto fighter = [isWon](std::int64_t id, int team) {
        const std::int64_t least = isWon == (team == 1) ? 1000 : 500;
        return CreateFighterLog(id, team, least + static_cast<std::int64_t>(Chance::Below(least)), true);
    };
    return {fighter(-3, 1), fighter(-4, 1), fighter(-11, 2), fighter(-13, 2)};
}

Texts TrainingLine() {
    const auto training = Trainings::Find(World::BattleId);
    if (!training) return {};
    Texts fighters;
    for (const int team : {1, 2})
        for (const BattleData::Fighter& fighter : team == 1 ? training->Team1 : training->Team2)
            fighters.push_back(CreateFighterLog(fighter.Id, team, fighter.CurrentScore, fighter.LineOwner));
    return fighters;
}

}  // namespace

void InitialTutorial_ServerData::Setup() {
    if (!Data()) return;
    const Bridge::Player& player = Data()->Player;
    WriteGuild(OwnGuildId, "T_TUTORIAL_TRAINING_CAMP", {1, 4, 2, 3, 1, 0});
    WritePlayer();
    const auto country = player.CountryCode.Present() ? std::optional(player.CountryCode.Value) : std::nullopt;
    for (const Person& mate : Mates) CreateGuildMember(OwnGuildId, mate, country);

    WriteGuild(EnemyGuildId, "T_TUTORIAL_BAND_OF_DUMMIES", {1, 2, 2, 2, 1, 2});
    for (int i = 0; i < DummyCount; ++i)
        CreateGuildMember(EnemyGuildId,
                          {EnemyMasterId - i, "T_DUMMY", {20, 0, 0, 0, 491}, {0, 43, 44, 45, 42, 46}, i == 0}, "");

    Data()->Update(fmt::format(R"({{"chat": {{"_{}000000000": {{"p": {}, "msg": "{}", "t": 1, "g2": 0}}}}}})",
                               GetCurrentTimestamp(), player.Id.Value, "{{SERVER-JOINED-TO-GUILD}}"));

    if (std::exchange(_followsPlayer, true)) return;
    Listen<Bridge::Player>([] { FollowPlayer(); });
    Listen<SkinChangedEventData>([] { FollowPlayer(); });
}

void InitialTutorial_ServerData::CreateTrainingData() {
    if (!Data()) return;
    Texts lines;
    for (int line = 0; line <= SkirmishLine; ++line) {
        const Texts fighters = line < SkirmishLine ? FinishedLine(WonLines[line]) : TrainingLine();
        lines.push_back(fmt::format(R"("{}": [{}])", line, fmt::join(fighters, ",")));
    }
    const std::string battle = Object(
        {fmt::format(R"("typ": "battle", "guild1": {}, "guild2": {})", OwnGuildId, EnemyGuildId),
         fmt::format(R"("r1": {0}, "r2": {0}, "sday": {1})", BattleScore, SeasonDay),
         fmt::format(R"("linescnt": {}, "finline": {}, "linesec": {})", SkirmishLine + 1, SkirmishLine, LineSeconds),
         fmt::format(R"("livets": {})", GetCurrentTimestamp() - SkirmishLine * LineSeconds),
         R"("fighters": )" + Object(lines)});
    Data()->Update(fmt::format(R"({{"battle_log": {{"{}": {}}}}})", BattleId, battle));
}

void InitialTutorial_ServerData::AddAttackPointsGift(std::int64_t amount, std::function<void()> onUse) {
    if (!Data()) return;
    Data()->Update(
        fmt::format(R"({{"gifts": {{"{}": {{"sender": -2, "cnt": {}, "type": 6, "layout": 1, "ts": {}}}}}}})", GiftId,
                    amount, GetCurrentTimestamp()));
    Data()->Gifts.Find(GiftId)->OnUse = std::move(onUse);
    AnnounceGifts();
}

void InitialTutorial_ServerData::AnnounceGifts() {
    if (const auto provider = GameServices::GetService<DataProvider>())
        GameServices::Rise(AnyEvent(typeid(Bridge::Gifts), {provider->Data, &provider->Data->Gifts}));
}

void InitialTutorial_ServerData::AnnouncePlayer() {
    if (const auto provider = GameServices::GetService<DataProvider>())
        GameServices::Rise(AnyEvent(typeid(Bridge::Player), {provider->Data, &provider->Data->Player}));
}

}  // namespace Velmora
