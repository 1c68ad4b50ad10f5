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

std::string Translated(std::string_view tag) {
    const ILocalization* localization = FindLocalization();
    return localization ? localization->Translate(tag) : "";
}

// What is made up is put together in a root of its own, which then counts as an update.
void Send(const Bridge::Root& made) { Data()->Update(ToJson(made)); }

// ---- Guilds

void AddGuild(Bridge::Root& made, std::int64_t id, std::string_view nameTag, const Bridge::GuildBannerLook& banner) {
    const auto guild = made.Guilds.Add(id);
    guild->Name.Set(Translated(nameTag));
    guild->Power.Set(GuildPower);
    guild->Banner.Set(banner);
}

// Adds the profile too.
void AddMember(Bridge::Root& made, std::int64_t guildId, const Person& person,
               const std::optional<std::string>& countryCode) {
    const std::string name = Translated(person.NameTag);
    const bool isKestrow = GameServices::GameName() == GameCodeName::Kestrow;
    const Bridge::PlayerSkin& look = isKestrow ? person.KestrowLook : person.VelmoraLook;

    const auto member = made.Guilds.Add(guildId)->Members.Add(person.Id);
    member->NameData.Set(name);
    member->Skin.Set(look);
    member->GuildMaster.Set(person.IsGuildMaster);
    if (countryCode) member->CountryCode.Set(*countryCode);

    const auto profile = made.PlayersInfo.Add(person.Id);
    profile->NameData.Set(name);
    profile->Skin.Set(look);
    profile->GuildId.Set(guildId);
}

void AddPlayer(Bridge::Root& made) {
    const Bridge::Player& player = Data()->Player;
    const auto member = made.Guilds.Add(World::OwnGuildId)->Members.Add(player.Id.Value);
    member->NameData.Set(player.Name.Value);
    member->Skin.Set(player.Skin.Value);
    member->GuildMaster.Set(false);
}

void FollowPlayer() {
    const Bridge::Player& player = Data()->Player;
    const auto guild = Data()->Guilds.GetGuild(World::OwnGuildId);
    const auto member = guild ? guild->Members.GetMember(player.Id.Value) : nullptr;
    if (!member || (member->NameData.Value == player.Name.Value && member->Skin.Value == player.Skin.Value)) return;
    Bridge::Root made;
    AddPlayer(made);
    Send(made);
}

// ---- The battle

using Fighters = std::vector<std::string>;  // each as JSON

std::string MakeFighter(std::int64_t id, int team, std::int64_t score, bool isLineOwner) {
    Bridge::FighterLog fighter;
    fighter.Id.Set(id);
    fighter.Team.Set(team);
    fighter.Score.Set(score);
    fighter.LineOwner.Set(isLineOwner);
    fighter.ShieldsCrushed.Set(0);
    fighter.ShieldCrushedTimestamp.Set(GetCurrentTimestamp());
    if (const auto member = Data()->Guilds.FindGuildMember(id)) {
        fighter.NameData.Set(member->Name());
        fighter.Skin.Set(member->Skin.Value);
    }
    return ToJson(fighter);
}

Fighters FinishedLine(bool isWon) {
    const auto fighter = [isWon](std::int64_t id, int team) {
        const std::int64_t least = isWon == (team == 1) ? 1000 : 500;
        return MakeFighter(id, team, least + static_cast<std::int64_t>(Chance::Below(least)), true);
    };
    return {fighter(-3, 1), fighter(-4, 1), fighter(-11, 2), fighter(-13, 2)};
}

Fighters TrainingLine() {
    const auto training = Trainings::Find(World::BattleId);
    if (!training) return {};
    Fighters fighters;
    for (const int team : {1, 2})
        for (const BattleData::Fighter& fighter : team == 1 ? training->Team1 : training->Team2)
            fighters.push_back(MakeFighter(fighter.Id, team, fighter.CurrentScore, fighter.LineOwner));
    return fighters;
}

}  // namespace

void InitialTutorial_ServerData::Setup() {
    if (!Data()) return;
    const Bridge::Player& player = Data()->Player;
    const auto country = player.CountryCode.Present() ? std::optional(player.CountryCode.Value) : std::nullopt;
    Bridge::Root made;
    AddGuild(made, OwnGuildId, "T_TUTORIAL_TRAINING_CAMP", {1, 4, 2, 3, 1, 0});
    AddPlayer(made);
    for (const Person& mate : Mates) AddMember(made, OwnGuildId, mate, country);

    AddGuild(made, EnemyGuildId, "T_TUTORIAL_BAND_OF_DUMMIES", {1, 2, 2, 2, 1, 2});
    for (int i = 0; i < DummyCount; ++i)
        AddMember(made, EnemyGuildId,
                  {EnemyMasterId - i, "T_DUMMY", {20, 0, 0, 0, 491}, {0, 43, 44, 45, 42, 46}, i == 0}, "");

    const auto notice = made.Chat.Add(fmt::format("_{}000000000", GetCurrentTimestamp()));
    notice->SenderId.Set(player.Id.Value);
    notice->Message.Set("{{SERVER-JOINED-TO-GUILD}}");
    notice->Type.Set(ChatMessageType::Special);
    notice->Guild2Id.Set(0);
    Send(made);

    if (std::exchange(_followsPlayer, true)) return;
    Listen<Bridge::Player>([] { FollowPlayer(); });
    Listen<SkinChangedEventData>([] { FollowPlayer(); });
}

void InitialTutorial_ServerData::CreateTrainingData() {
    if (!Data()) return;
    Bridge::Root made;
    const auto battle = made.BattleLog.Add(BattleId);
    battle->Guild1Id.Set(OwnGuildId);
    battle->Guild2Id.Set(EnemyGuildId);
    battle->TotalScore1.Set(BattleScore);
    battle->TotalScore2.Set(BattleScore);
    battle->SeasonDay.Set(SeasonDay);
    battle->LinesCount.Set(SkirmishLine + 1);
    battle->FinishedLinesCount.Set(SkirmishLine);
    battle->LineDurationSec.Set(LineSeconds);
    battle->LiveTimestamp.Set(GetCurrentTimestamp() - SkirmishLine * LineSeconds);
    Send(made);

    for (int line = 0; line <= SkirmishLine; ++line) {
        const Fighters fighters = line < SkirmishLine ? FinishedLine(WonLines[line]) : TrainingLine();
        Data()->Update(fmt::format(R"({{"battle_log": {{"{}": {{"fighters": {{"{}": [{}]}}}}}}}})", BattleId, line,
                                   fmt::join(fighters, ",")));
    }
}

void InitialTutorial_ServerData::AddAttackPointsGift(std::int64_t amount, std::function<void()> onUse) {
    if (!Data()) return;
    Bridge::Root made;
    const auto gift = made.Gifts.Add(GiftId);
    gift->SenderId.Set(-2);
    gift->Type.Set(GiftType::SuperScore);
    gift->Amount.Set(amount);
    gift->Layout.Set(Bridge::Gift::Group::Normal);
    gift->Timestamp.Set(GetCurrentTimestamp());
    Send(made);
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
