// A small likeness of the game's model, with the server's keys, for the mirror's tests and benchmarks.
#pragma once
#include "framework/net/mirror/Tree.h"

namespace Tessane::Sample {

struct Skin {
    std::uint64_t SkinColorId = 0, HairId = 0, FaceAddId = 0, EyesId = 0, ArmorId = 0, WeaponId = 0, Gender = 0;
    static constexpr auto Positions = std::tuple{&Skin::SkinColorId, &Skin::HairId,   &Skin::FaceAddId, &Skin::EyesId,
                                                 &Skin::ArmorId,     &Skin::WeaponId, &Skin::Gender};
};

struct Mount : Entity {
    void List(Members& members) override { members("id", Id)("ts", ExpiredTime); }

    Primitive<std::uint64_t> Id;
    Primitive<std::int64_t> ExpiredTime;
};

struct SeasonPass : Entity {
    void List(Members& members) override { members("pts", Points); }

    Primitive<int> Points;
};

struct Player : Entity {
    void List(Members& members) override {
        members("guild", GuildId)("id", Id)("name", Name)("en", Energy)("sh", Shields)("xp", Xp)("lvl", Level);
        members("gems", Gems)("skin", Skin)("spass", SeasonPass)("en_ts", EnergyTimestamp)("cc", CountryCode);
        members("horse", Mount)("kicked_from_guild", KickedFromGuild);
    }

    Primitive<std::int64_t> GuildId, Id, EnergyTimestamp, KickedFromGuild;
    Primitive<std::string> Name, CountryCode;
    PrimitiveBuffered<std::int64_t> Energy, Xp, Gems;
    PrimitiveBuffered<int> Shields, Level;
    Primitive<Sample::Skin> Skin;
    Sample::SeasonPass SeasonPass;
    Sample::Mount Mount;
};

struct GuildMember : Entity {
    void List(Members& members) override {
        members("name", Name)("lts", LastTimestamp)("lvl", Level)("gm", GuildMaster)("deputy", Deputy)("xp", Xp);
        members("skin", Skin)("av", AvatarTimestamp)("cc", CountryCode)("horse", Mount);
    }

    std::int64_t Id = 0;
    Primitive<std::string> Name, CountryCode;
    Primitive<std::int64_t> LastTimestamp, Xp, AvatarTimestamp;
    Primitive<int> Level;
    Primitive<bool> GuildMaster, Deputy;
    Primitive<Sample::Skin> Skin;
    Sample::Mount Mount;
};

struct Banner {
    int IconId = 0, IconColorId = 0, CrownId = 0, FlagId = 0, FlagColorId = 0, FlagColor2Id = 0;
    static constexpr auto Positions = std::tuple{&Banner::IconId, &Banner::IconColorId, &Banner::CrownId,
                                                 &Banner::FlagId, &Banner::FlagColorId, &Banner::FlagColor2Id};
};

struct Guild : Entity {
    void List(Tessane::Members& members) override {
        members("n", Name)("desc", Description)("p", Power)("c", Country)("members", Members)("m", MembersCount);
        members("banner", Banner)("reqlvl", ReqLevel)("div", Division)("open", IsOpen);
    }

    std::int64_t Id = 0;
    Primitive<std::string> Name, Description, Country;
    Primitive<std::int64_t> Power;
    Map<std::int64_t, GuildMember> Members;
    Primitive<int> MembersCount, ReqLevel, Division, IsOpen;
    Primitive<Sample::Banner> Banner;
};

struct Fighter : Entity {
    static std::int64_t KeyOf(const JsonView& json) { return json["id"].As<std::int64_t>(); }
    void List(Members& members) override {
        members("id", Id)("nm", Name)("sc", Score)("tm", Team)("ow", LineOwner)("skin", Skin)("horse", Mount);
        members("shc", ShieldsCrushed)("shc_ts", ShieldCrushedTimestamp)("cc", CountryCode)("em", Emoji);
    }

    Primitive<std::int64_t> Id, Score, ShieldsCrushed, ShieldCrushedTimestamp;
    Primitive<std::string> Name, CountryCode;
    Primitive<int> Team, LineOwner;
    Primitive<std::uint64_t> Emoji;
    Primitive<Sample::Skin> Skin;
    Sample::Mount Mount;
};

struct Battle : Entity {
    void List(Members& members) override {
        members("guild1", Guild1Id)("guild2", Guild2Id)("linesec", LineDurationSec)("linescnt", LinesCount);
        members("r1", TotalScore1)("r2", TotalScore2)("finline", FinishedLinesCount)("livets", LiveTimestamp);
        members("fighters", Lines)("msgidx", MessageId);
    }

    std::int64_t Id = 0;
    Primitive<std::int64_t> Guild1Id, Guild2Id, LiveTimestamp, MessageId;
    Primitive<int> LineDurationSec, LinesCount, TotalScore1, TotalScore2, FinishedLinesCount;
    Map<int, Map<std::int64_t, Fighter>> Lines;
};

enum class RollSlotType { None, Attack, Crit, Energy, Xp, BigXp, Shield, Gift };
constexpr std::string_view NamesOf(RollSlotType) { return "None Attack Crit Energy Xp BigXp Shield Gift"; }

struct BattleMove : Entity {
    void List(Members& members) override { members("slots", Slots)("type", Type)("val", Amount)("block", Blocked); }

    Array<RollSlotType> Slots;
    Primitive<RollSlotType> Type;
    Primitive<std::int64_t> Amount;
    Plain<int> Blocked;
};

struct Gift : Entity {
    void List(Members& members) override {
        members("ts", Timestamp)("expts", ExpirationTimestamp)("sender", SenderId)("type", Type)("cnt", Amount);
        members("layout", Layout);
    }

    std::int64_t Id = 0;
    Primitive<std::int64_t> Timestamp, ExpirationTimestamp, SenderId, Amount;
    Primitive<int> Type, Layout;
};

struct ChatEntry : Entity {
    void List(Members& members) override { members("p", SenderId)("msg", Message)("t", Type)("g2", Guild2Id); }

    std::string Id;
    Primitive<std::int64_t> SenderId, Guild2Id;
    Primitive<std::string> Message;
    Primitive<int> Type;
};

struct Item : Entity {
    void List(Members& members) override {
        members("c1", Color1)("c2", Color2)("fm", AssetMaleId)("ff", AssetFemaleId)("fi", MaleIconId);
        members("ffi", FemaleIconId)("id", Id)("n", Name)("q", Quality)("t", Type)("eskin", AdditionalSkin);
        members("bon_att", AttackBonus)("dur", BonusDuration)("sg", SkinGroup);
    }

    Primitive<std::string> Color1, Color2, Name;
    Primitive<std::uint64_t> AssetMaleId, AssetFemaleId, MaleIconId, FemaleIconId, Id, AdditionalSkin, SkinGroup;
    Primitive<int> Quality, Type;
    Primitive<float> AttackBonus;
    Primitive<std::int64_t> BonusDuration;
};

// Listeners go by the class of a member of the root.
struct Chat : Map<std::string, ChatEntry> {};
struct BattleLog : Map<std::int64_t, Battle> {};
struct Guilds : Map<std::int64_t, Guild> {};
struct Gifts : Map<std::int64_t, Gift> {};
struct Items : Array<Item> {};

struct Root : Mirror {
    void List(Members& members) override {
        members("chat", Chat)("player", Player)("battle_log", BattleLog)("move", BattleMove)("guilds", Guilds);
        members("gifts", Gifts)("static_skins", Items)("req_id", RequestId)("ts", Timestamp);
    }

    Sample::Chat Chat;
    Sample::Player Player;
    Sample::BattleLog BattleLog;
    Sample::BattleMove BattleMove;
    Sample::Guilds Guilds;
    Sample::Gifts Gifts;
    Sample::Items Items;
    Primitive<std::int64_t> RequestId, Timestamp;
};

}  // namespace Tessane::Sample
