#include "client/shell/GameServices.h"
#include "devtools/console/CommandSet.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/rules/PlayerInventory.h"

#include <fmt/ranges.h>

namespace Velmora {

namespace {

using enum PlayerGender;

const Bridge::StaticSkins* Catalogue() {
    const auto root = GameServices::Data();
    return root && root->StaticSkins.Present() ? &root->StaticSkins : nullptr;
}

std::string AssetLine(const Bridge::StaticSkin& skin, PlayerGender gender) {
    return fmt::format("{}: asset={}", skin.Id.Value, skin.GetAsset(gender));
}

std::string ListAll() {
    if (!Catalogue()) return "null";
    std::vector<std::string> lines;
    for (const Bridge::StaticSkin& skin : *Catalogue())
        lines.push_back(fmt::format("{}: male={} female={}", skin.Id.Value, TrueOrFalse(skin.IsForGender(Male)),
                                    TrueOrFalse(skin.IsForGender(Female))));
    return fmt::format("{}", fmt::join(lines, "\n"));
}

template <PlayerGender Gender>
std::string ListFor() {
    if (!Catalogue()) return "null";
    std::vector<std::string> lines;
    for (const Bridge::StaticSkin& skin : *Catalogue())
        if (skin.IsForGender(Gender)) lines.push_back(AssetLine(skin, Gender));
    return fmt::format("{}", fmt::join(lines, "\n"));
}

std::string ListOwned(PlayerGender gender, SkinType type) {
    const auto game = GameServices::Game();
    if (!Catalogue() || !game) return "null";
    std::vector<std::string> lines;
    for (const auto& skin : game->PlayerInventory().GetSkins(type, /*disableStacking=*/true, gender))
        lines.push_back(AssetLine(*skin, gender));
    return fmt::format("Gender: {} Type: {}\n{}", NameOf(gender), NameOf(type), fmt::join(lines, "\n"));
}

std::string Describe(std::uint64_t id) {
    const auto skin = Catalogue() ? Catalogue()->Get(id) : nullptr;
    if (!skin) return "null";
    return fmt::format("{}: type:{} gender:{}", id, NameOf(skin->Type.Value),
                       skin->IsForGender(Female) ? "female" : "male");
}

CommandSet SkinsCommands() {
    return {"skins.",
            {{"all", &ListAll},
             {"male", &ListFor<Male>},
             {"female", &ListFor<Female>},
             {"player", &ListOwned, {"gender", "type"}},
             {"get", &Describe, {"id"}}}};
}

const RegisteredCommands registered{&SkinsCommands};

}  // namespace
}  // namespace Velmora
