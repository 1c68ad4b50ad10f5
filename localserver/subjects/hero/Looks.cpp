/*
 * Chooses and checks what people wear and ride. The world's own people get a look and perhaps a
 * mount from their id, so they are the same at each start, while players choose their own within
 * what MayWear allows. A look is an array of six item ids and a gender, and a mount is an item id
 * with the time at which it ends. MountBonus reads that time, so nothing has to clear a mount that
 * has run out.
 */
#include "localserver/subjects/hero/Looks.h"

#include "localserver/subjects/hero/Items.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>
#include <sstream>

namespace Server {

namespace {

using boost::json::array;

// Six items, then the gender as 0 or 1.
constexpr std::size_t LookSize = 7;
// The end of a mount that does not run out.
constexpr std::int64_t Never = -1;

// Three people of the first guild have unusual looks, to show what a client does then.
constexpr PlayerId Undressed = 106, InUnknownArmor = 107, WithEndedMount = 108;
constexpr ItemId UnknownItem = 99'999;

// Without arguments it stands for no mount.
Document Mount(ItemId id = 0, std::int64_t end = 0) { return {{"id", id}, {"ts", end}}; }

// Men and women take turns in a guild, so every second id has the next look.
const array& ChooseLook(const World& world, std::string_view list, PlayerId id, std::int64_t gender) {
    std::vector<const array*> looks;
    for (const auto& look : ListIn(DocumentIn(world.Content, "Looks"), list))
        if (look.as_array().back() == gender) looks.push_back(&look.as_array());
    // With three looks for the gender, the ids 110, 112 and 114 get 55 % 3 = 1, 56 % 3 = 2 and 57
    // % 3 = 0.
    return *looks.at(id / 2 % looks.size());
}

ItemId ChooseMount(const World& world, PlayerId id) {
    std::vector<ItemId> mounts;
    for (const auto& item : ListIn(world.StaticData, "static_skins"))
        if (item.at("t") == MountItem) mounts.push_back(item.at("id").as_int64());
    // DressOwnPerson gives lasting mounts to every fourth id, so the division by 4 gives 101, 105
    // and 109 successive mounts.
    return mounts.at(id / 4 % mounts.size());
}

// The size is tested before any place is read. Each item must have the type of its place, so hair
// in the place of a face is refused; 0 leaves a place empty.
bool MayWear(const World& world, const Player& player, const array& look) {
    if (look.size() != LookSize || (look.back() != 0 && look.back() != 1)) return false;
    for (int type = SkinColorItem; type <= WeaponItem; ++type) {
        const ItemId* id = look[type - SkinColorItem].if_int64();
        if (!id || (*id != 0 && (NumberIn(ItemOf(world, *id), "t") != type || !HasItem(world, player, *id))))
            return false;
    }
    return true;
}

// Saved players need it too: their look may be of the other product, or of items that the catalogue has lost.
void Dress(World& world, Player& player, std::int64_t) {
    const array& looks = ListIn(DocumentIn(world.Content, "Looks"), "OfNewPlayers");
    if (!MayWear(world, player, ListIn(player.Wire, "skin")))
        player.Wire["skin"] = looks.at((player.Id() - FirstPlayerId) % looks.size());
    // emplace keeps a mount that the player already has.
    player.Wire.emplace("horse", Mount());
}

void Open(World& world, std::int64_t now) {
    for (auto& guild : world.Guilds)
        for (auto& member : DocumentAt(guild.value().as_object(), "members"))
            DressOwnPerson(world, IdOf(member.key()), member.value().as_object());
    for (auto& [id, player] : world.Players) Dress(world, player, now);
}

void SetSkin(const Call& call, Document& answer) {
    array look;
    std::istringstream numbers{std::string(TextIn(call.Request, "skins_csv"))};
    // What is not a number becomes -1, which MayWear accepts in no place.
    for (std::string number; std::getline(numbers, number, ',');) look.push_back(ParseNumber(number).value_or(-1));
    if (MayWear(call.World, *call.Sender, look))
        call.Sender->Wire["skin"] = std::move(look);
    else
        Refuse(answer, "You do not own all of these items.");
    answer["player"] = Only(call.Sender->Wire, {"id", "skin"});  // after a refusal too: the client wears it already
}

void ActivateMount(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    const ItemId id = NumberIn(call.Request, "skin_id");
    const Document& item = ItemOf(call.World, id);
    // Asks for a copy instead of HasItem, because a free item has none to use up.
    if (NumberIn(item, "t") != MountItem || CopiesOf(player, id) < 1) return Refuse(answer, "You do not own this.");
    AddCopies(player, id, -1, answer);
    // Counts from now, so time left on an earlier mount is lost. A "dur" of 24 lasts one day.
    player.Wire["horse"] = Mount(id, call.Now + NumberIn(item, "dur") * Hour);
    answer["player"] = Only(player.Wire, {"id", "horse"});
}

const Registered registered{
    {.Stage = Stage::Looks,
     .Open = Open,
     .Welcome = Dress,
     .Tasks = {{"logged/player/setskin", SetSkin}, {"logged/player/mountskin", ActivateMount}}}};

}  // namespace

// Works once per person, as the gender is gone from the entry afterwards. The look is a copy, so
// the changes for the unusual people leave the content as it is.
void DressOwnPerson(const World& world, PlayerId id, Document& person) {
    const std::int64_t gender = NumberIn(person, "gender");
    person.stable_erase("gender");
    array look = ChooseLook(world, person.at("gm") == true ? "OfMasters" : "OfPeople", id, gender);
    if (id == Undressed) look = array(LookSize, 0);
    if (id == InUnknownArmor) look[ArmorItem - SkinColorItem] = UnknownItem;
    person["skin"] = std::move(look);

    const ItemId mount = ChooseMount(world, id);
    person["horse"] = id == WithEndedMount ? Mount(mount, Day) : id % 4 == 1 ? Mount(mount, Never) : Mount();
}

// Leaves out armor and weapon: a look of 11, 22, 33, 44, 55, 66, 1 gives "11-22-33-44-1".
std::string FaceOf(const Document& person) {
    const array& look = ListIn(person, "skin");
    return fmt::format("{}-{}-{}-{}-{}", look.at(0).as_int64(), look.at(1).as_int64(), look.at(2).as_int64(),
                       look.at(3).as_int64(), look.back().as_int64());
}

std::int64_t MountBonus(const World& world, const Player& player, std::string_view kind, std::int64_t now) {
    const Document& mount = DocumentIn(player.Wire, "horse");
    const std::int64_t end = NumberIn(mount, "ts");
    // `Never` needs its own test, because as a time it lies in the past. No mount has the end 0
    // and so gives no bonus.
    return end == Never || now < end ? NumberIn(ItemOf(world, NumberIn(mount, "id")), kind) : 0;
}

}  // namespace Server
