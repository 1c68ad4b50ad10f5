/*
 * Builds the JSON texts of a login, the static data and a thousand roll answers, all from one
 * random generator with a fixed seed. Every drawn value depends on the draws before it, so the
 * login, the static data and the rolls must be made in that order, and one more draw anywhere
 * changes what follows. Rolls name their battles and fighters by the same constants and the same
 * id formula as the login, so each of them changes entries that the login contains. Objects are
 * assembled from small makers for names, skins, mounts and times.
 */
#include "bench/ServerDocuments.h"

#include <array>
#include <boost/json.hpp>
#include <fmt/format.h>
#include <random>
#include <span>

namespace Tessane {

namespace {

namespace json = boost::json;

constexpr int Guilds = 20, Members = 30, Battles = 6, Lines = 10, FightersInLine = 12;
constexpr int Gifts = 200, ChatMessages = 300, Items = 3000, RollCount = 1000;
constexpr std::int64_t PlayerId = 4'100'000, FirstGuildId = 52'000, FirstBattleId = 9'300'000, Now = 1'800'000'000;

// Own members fight on the even places of a line, their opponents on the odd ones. The player has the first of line 0.
std::int64_t FighterId(int battle, int line, int place) {
    return PlayerId + (line * FightersInLine + place) / 2 % Members + place % 2 * (battle + 1) * 1000;
}

// Values are drawn inside braces or in statements of their own: the order of a call's arguments is the compiler's.
class Author {
public:
    json::object Login() {
        return {{"req_id", 1},
                {"ts", Now},
                {"player", Player()},
                {"guilds", ById(FirstGuildId, Guilds, &Author::Guild)},
                {"battle_log", ById(FirstBattleId, Battles, &Author::Battle)},
                {"gifts", ById(77'000'000, Gifts, &Author::Gift)},
                {"chat", Chat()}};
    }

    json::object StaticData() {
        json::array items;
        // Items are numbered from 1, so the ids that Skin and Mount draw, 1 to 3,000, all exist
        // here.
        for (int number = 1; number <= Items; ++number) items.push_back(Item(number));
        return {{"req_id", 2}, {"ts", Now}, {"static_skins", std::move(items)}};
    }

    json::object Roll(int number) {
        // Declarators in one statement are evaluated in order, so the battle is drawn before the
        // line.
        const auto battle = static_cast<int>(Number(0, Battles - 1)), line = static_cast<int>(Number(0, Lines - 1));
        json::array fighters;
        // Three places four apart, hence all on one side: number 5 gives places 1, 5 and 9, all
        // opponents. The highest is 2 * 4 + 3 = 11, the last place of a line.
        for (int place = 0; place < 3; ++place)
            fighters.push_back(json::object{{"id", FighterId(battle, line, place * 4 + number % 4)},
                                            {"sc", Number(1000, 900'000)},
                                            {"shc", Number(0, 20)},
                                            {"shc_ts", Now + number}});
        // The login draws msgidx up to 4,999, so each roll's index is above the login's and above
        // that of the roll before it.
        json::object changes{{"msgidx", 5000 + number},
                             {"fighters", json::object{{std::to_string(line), std::move(fighters)}}}};
        // Request numbers go on from the login's 1 and the static data's 2. Times, xp and pts rise
        // with the number, while en, sh and gems are drawn freely.
        return {{"req_id", 3 + number},
                {"ts", Now + number},
                {"player", json::object{{"id", PlayerId},
                                        {"en", Number(0, 500)},
                                        {"en_ts", Now + number},
                                        {"sh", Number(0, 5)},
                                        {"xp", 2'000'000 + number * 40},
                                        {"gems", Number(100, 9000)},
                                        {"spass", json::object{{"pts", 700 + number}}}}},
                {"move", json::object{{"slots", Numbers(3, 1, 7)}, {"type", Number(1, 7)}, {"val", Number(10, 9000)}}},
                {"battle_log", json::object{{std::to_string(FirstBattleId + battle), std::move(changes)}}}};
    }

private:
    json::object Player() {
        return {{"id", PlayerId},        {"guild", FirstGuildId},
                {"name", Words(2)},      {"en", 80},
                {"en_ts", Now},          {"sh", 3},
                {"xp", 2'000'000},       {"lvl", 41},
                {"gems", 1250},          {"skin", Skin()},
                {"cc", Country()},       {"horse", Mount()},
                {"kicked_from_guild", 0}};
    }

    json::object Guild(int number) {
        json::object guild{{"n", Words(2)},           {"desc", Words(12)},   {"p", Number(10'000, 9'000'000)},
                           {"c", Country()},          {"m", Members},        {"banner", Numbers(6, 1, Items)},
                           {"reqlvl", Number(1, 40)}, {"div", Number(1, 8)}, {"open", Number(0, 1)}};
        // Only the player's own guild lists its members. Their ids start at PlayerId, so member 0
        // is the player, and the range matches that of FighterId.
        if (number == 0) guild["members"] = ById(PlayerId, Members, &Author::Member);
        return guild;
    }

    json::object Member(int number) {
        // Member 0 has gm set; the remainder makes members 1, 10, 19 and 28 deputies.
        return {{"name", Words(2)},
                {"lts", Past()},
                {"lvl", Number(1, 80)},
                {"gm", number == 0},
                {"deputy", number % 9 == 1},
                {"xp", Number(0, 9'000'000)},
                {"skin", Skin()},
                {"av", Past()},
                {"cc", Country()},
                {"horse", Mount()}};
    }

    json::object Battle(int battle) {
        json::object lines;
        for (int line = 0; line < Lines; ++line) {
            // The reference points into the lines object and is used only until the next key is
            // added, which may move the values.
            json::array& fighters = lines[std::to_string(line)].emplace_array();
            for (int place = 0; place < FightersInLine; ++place) fighters.push_back(Fighter(battle, line, place));
        }
        // The opponents are guilds 1 to 6 after the player's own, all of them among the 20 of the
        // login.
        return {{"guild1", FirstGuildId},    {"guild2", FirstGuildId + 1 + battle},
                {"linesec", 3600},           {"linescnt", Lines},
                {"r1", Number(0, 9)},        {"r2", Number(0, 9)},
                {"finline", Number(0, 9)},   {"livets", Past()},
                {"msgidx", Number(1, 4999)}, {"fighters", std::move(lines)}};
    }

    json::object Fighter(int battle, int line, int place) {
        // Even places get tm 1 and odd ones tm 2, in step with the sides in FighterId.
        return {{"id", FighterId(battle, line, place)},
                {"nm", Words(2)},
                {"sc", Number(1000, 900'000)},
                {"tm", 1 + place % 2},
                {"ow", Number(0, 1)},
                {"skin", Skin()},
                {"horse", Mount()},
                {"shc", Number(0, 20)},
                {"shc_ts", Past()},
                {"cc", Country()},
                {"em", Number(0, Items)}};
    }

    json::object Gift(int) {
        // The sender is drawn from member 1 upwards, so the player never sends a gift to himself;
        // in the chat he may speak.
        return {
            {"ts", Past()},         {"expts", Now + Number(1, 86'400)}, {"sender", PlayerId + Number(1, Members - 1)},
            {"type", Number(1, 6)}, {"cnt", Number(1, 5000)},           {"layout", 1}};
    }

    json::object Chat() {
        json::object chat;
        for (int number = 0; number < ChatMessages; ++number) {
            // The seconds rise by one with each message and end just before Now. Nine drawn digits
            // follow them in the key.
            const std::string key = fmt::format("_{}{}", Now - ChatMessages + number, Number(100'000'000, 999'999'999));
            chat[key] = json::object{
                {"p", PlayerId + Number(0, Members - 1)}, {"msg", Words(Number(2, 16))}, {"t", 0}, {"g2", 0}};
        }
        return chat;
    }

    json::object Item(int id) {
        // For eskin, every fifth item names the one before it: item 10 gives 9, the others 0.
        json::object item{{"c1", Color()},
                          {"c2", Color()},
                          {"fm", AssetId()},
                          {"ff", AssetId()},
                          {"fi", AssetId()},
                          {"ffi", AssetId()},
                          {"id", id},
                          {"n", Words(4)},
                          {"q", Number(0, 4)},
                          {"t", Number(1, 7)},
                          {"eskin", id % 5 == 0 ? id - 1 : 0}};
        // Some items lack optional fields: every tenth has no sg, and only every third has bon_att
        // and dur. The number of draws therefore differs from item to item.
        if (id % 10 != 0) item["sg"] = Number(1, 200);
        if (id % 3 == 0) {
            // Eighths are exact in binary, so the value carries no rounding error into the text.
            item["bon_att"] = static_cast<double>(Number(1, 7)) / 8;
            item["dur"] = Number(1, 72);
        }
        return item;
    }

    // Calls the given maker for 0 to count - 1 and files each result under firstId plus that
    // number, as text. Draws thus follow the order of the ids.
    json::object ById(std::int64_t firstId, int count, json::object (Author::*make)(int number)) {
        json::object entries;
        for (int number = 0; number < count; ++number)
            entries[std::to_string(firstId + number)] = (this->*make)(number);
        return entries;
    }

    json::array Skin() {
        // Seven numbers: six item ids and a last one that is 0 or 1.
        json::array skin = Numbers(6, 1, Items);
        skin.push_back(Number(0, 1));
        return skin;
    }
    json::object Mount() { return {{"id", Number(1, Items)}, {"ts", Now + Number(1, 86'400)}}; }
    std::int64_t Past() { return Now - Number(1, 86'400); }
    std::int64_t AssetId() { return Number(1'000'000'000'000, 9'999'999'999'999); }
    // Padded to six digits, so 255 becomes #0000ff.
    std::string Color() { return fmt::format("#{:06x}", Number(0, 0xffffff)); }
    std::string Country() { return OneOf(std::array{"US", "DE", "PL", "BR", "JP", "FR"}); }

    std::string Words(std::int64_t count) {
        static constexpr std::array words{"iron",  "wolf", "of",    "the",   "north", "shield", "tower",  "attack",
                                          "line",  "now",  "brave", "König", "dawn",  "crown",  "thanks", "gift",
                                          "raven", "hold", "go",    "żubr",  "storm", "old",    "knight", "\"ok\""};
        // The first word comes before the count is looked at, so even a count of 0 gives one. The
        // list holds quotes and letters outside ASCII, so that escapes and longer characters occur
        // in the texts.
        std::string text = OneOf(words);
        while (--count > 0) text += ' ' + OneOf(words);
        return text;
    }
    std::string OneOf(std::span<const char* const> texts) { return texts[_random() % texts.size()]; }

    json::array Numbers(int count, std::int64_t lowest, std::int64_t highest) {
        json::array numbers;
        while (count-- > 0) numbers.push_back(Number(lowest, highest));
        return numbers;
    }
    // The standard's distributions give other numbers with each library.
    std::int64_t Number(std::int64_t lowest, std::int64_t highest) {
        // The shift keeps the value within the signed range. Both ends are included: for 1 to 7
        // the remainder by 7 is 0 to 6, plus 1. The highest must not be below the lowest.
        return lowest + static_cast<std::int64_t>(_random() >> 1) % (highest - lowest + 1);
    }

    // The standard fixes this generator's series for a given seed, whatever the library.
    std::mt19937_64 _random{1};
};

}  // namespace

ServerDocuments::ServerDocuments() {
    Author author;
    Login = json::serialize(author.Login());
    StaticData = json::serialize(author.StaticData());
    for (int number = 0; number < RollCount; ++number) Rolls.push_back(json::serialize(author.Roll(number)));
}

}  // namespace Tessane
