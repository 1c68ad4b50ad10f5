#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/content/Template.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

// The item of that number among those of its kind; beyond the last they come round again.
std::uint64_t ItemOf(SkinType type, PlayerGender gender, int number) {
    std::vector<std::uint64_t> ids;
    for (const Bridge::StaticSkin& item : GameServices::Data()->StaticSkins)
        if (item.Type.Value == type && item.IsForGender(gender)) ids.push_back(item.Id.Value);
    return ids.empty() ? 0 : ids[number % ids.size()];
}

Bridge::PlayerSkin LookOf(PlayerGender gender, int number) {
    using enum SkinType;
    const auto item = [&](SkinType type) { return ItemOf(type, gender, number); };
    return {item(SkinColor),
            item(Hair),
            item(FaceAdd),
            item(Eyes),
            item(Armor),
            item(Weapon),
            static_cast<std::uint64_t>(gender)};
}

// Fills the screen with heroes of both genders, who wear the catalogue's items in turn.
class HeroesRenderTest : public Component {
    void OnStart() override {
        for (const PlayerGender gender : {PlayerGender::Male, PlayerGender::Female})
            for (int number = 0; number < _heroesPerGender; ++number) AddHero(LookOf(gender, number));
    }

    void AddHero(const Bridge::PlayerSkin& look) {
        const Ref<SceneObject> cell = Instantiate(_cell, Object());
        cell->SetActive(true);
        if (const auto hero = cell->GetBelow<HeroRenderer>()) hero->Setup(look, {}, 0);
        if (const auto hero = cell->GetBelow<SkarrowDataLoader>()) hero->Load(look, 0);
    }

    Template _cell = Field("_cell");
    int _heroesPerGender = Field("_heroesPerGender");
};

const Registered<HeroesRenderTest> registered;

}  // namespace
}  // namespace Velmora
