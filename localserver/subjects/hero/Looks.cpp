#include "localserver/subjects/hero/Looks.h"

#include "localserver/subjects/hero/Items.h"
#include "localserver/world/Subject.h"

#include <algorithm>
#include <sstream>

namespace Server {

namespace {

using boost::json::array;

constexpr std::size_t LookSize = 7;
constexpr std::int64_t Never = -1;

// Three of the first guild, to show what a client does then.
constexpr PlayerId Undressed = 106, InUnknownArmor = 107, WithEndedMount = 108;
constexpr ItemId UnknownItem = 99'999;

Document Mount(ItemId id = 0, std::int64_t end = 0) { return {{"id", id}, {"ts", end}}; }

// 0 when the catalogue has nothing of this type.
ItemId PickItem(const World& world, int type, const array& excluded, std::mt19937& chance) {
    std::vector<ItemId> choice;
    for (const auto& item : ListIn(world.StaticData, "static_skins"))
        if (item.at("t") == type && std::ranges::count(excluded, item.at("id")) == 0)
            choice.push_back(item.at("id").as_int64());
    return choice.empty() ? 0 : choice[chance() % choice.size()];
}

const array& LookOfMaster(const World& world, PlayerId id, std::int64_t gender) {
    std::vector<const array*> looks;
    for (const auto& look : ListIn(DocumentIn(world.Content, "Looks"), "OfMasters"))
        if (look.as_array().back() == gender) looks.push_back(&look.as_array());
    return *looks.at(id % looks.size());
}

bool MayWear(const World& world, const Player& player, const array& look) {
    if (look.size() != LookSize || (look.back() != 0 && look.back() != 1)) return false;
    for (int type = SkinColorItem; type <= WeaponItem; ++type) {
        const ItemId* id = look[type - SkinColorItem].if_int64();
        if (!id || (*id != 0 && (NumberIn(ItemOf(world, *id), "t") != type || !HasItem(world, player, *id))))
            return false;
    }
    return true;
}

// Also for a saved player: his look may be of the other product, or of items that the catalogue has lost.
void Dress(World& world, Player& player, std::int64_t) {
    const array& looks = ListIn(DocumentIn(world.Content, "Looks"), "OfNewPlayers");
    if (!MayWear(world, player, ListIn(player.Wire, "skin")))
        player.Wire["skin"] = looks.at((player.Id() - FirstPlayerId) % looks.size());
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
    if (NumberIn(item, "t") != MountItem || CopiesOf(player, id) < 1)
        return Refuse(answer, "You do not own this mount.");
    AddCopies(player, id, -1, answer);
    player.Wire["horse"] = Mount(id, call.Now + NumberIn(item, "dur") * Hour);
    answer["player"] = Only(player.Wire, {"id", "horse"});
}

const Registered registered{
    {.Stage = Stage::Looks,
     .Open = Open,
     .Welcome = Dress,
     .Tasks = {{"logged/player/setskin", SetSkin}, {"logged/player/mountskin", ActivateMount}}}};

}  // namespace

void DressOwnPerson(const World& world, PlayerId id, Document& person) {
    const std::int64_t gender = NumberIn(person, "gender");
    person.stable_erase("gender");
    const array& excluded = ListIn(DocumentIn(world.Content, "Looks"), gender == 0 ? "NotForMen" : "NotForWomen");
    std::mt19937 chance(static_cast<std::uint32_t>(world.Settings.Seed * 100'000 + id));

    array look;
    for (int type = SkinColorItem; type <= WeaponItem; ++type) look.push_back(PickItem(world, type, excluded, chance));
    look.push_back(gender);
    if (person.at("gm") == true) look = LookOfMaster(world, id, gender);
    if (id == Undressed) look = array(LookSize, 0);
    if (id == InUnknownArmor) look[ArmorItem - SkinColorItem] = UnknownItem;
    person["skin"] = std::move(look);

    const ItemId mount = PickItem(world, MountItem, excluded, chance);
    person["horse"] = id == WithEndedMount ? Mount(mount, Day) : id % 4 == 1 ? Mount(mount, Never) : Mount();
}

}  // namespace Server
