#pragma once
#include "client/hero/figure/Cosmetics.h"
#include "client/shell/players/HeroLooks.h"
#include "framework/assets/AssetsLoader.h"
#include "tests/support/client/ShellTest.h"

#include <fmt/format.h>

namespace Velmora {

// At home, with the local server's catalogue and the figures' own pieces in their full quality.
class FigureTest : LargePhone, public ShellTest {
protected:
    // Of Velmora's catalogue.
    static constexpr std::uint64_t Ranger = 36, Knight = 35, Raider = 256, Helmet = 277, Wolf = 601, Stag = 602;
    // In order: skin colour, hair, face addition, eyes, armour, weapon and gender.
    static constexpr Bridge::PlayerSkin Plain{17, 70, 97, 13, Ranger, 161, 0};

    explicit FigureTest(std::string product = "velmora") : ShellTest(std::move(product)) { GoHomeAndGetSharp(); }

    // A method of its own because ASSERT_TRUE returns from the function it stands in, which a
    // constructor does not allow.
    void GoHomeAndGetSharp() {
        GoHome();
        ASSERT_TRUE(WaitUntil([] { return !Cosmetics::SharedBundle()->IsStandIn(); }));
    }
    SceneObject& Place(const std::string& widget, const std::string& more = R"("name": "Placed")") {
        return Show(fmt::format(R"({{ "use": "Widgets/{}", {} }})", widget, more));
    }
    // Changes a copy, so calls can be nested to vary several parts.
    static Bridge::PlayerSkin With(std::uint64_t Bridge::PlayerSkin::*part, std::uint64_t id,
                                   Bridge::PlayerSkin skin = Plain) {
        skin.*part = id;
        return skin;
    }
    static Bridge::PlayerMount Riding(std::uint64_t id) { return {id, Bridge::PlayerMount::NeverExpires}; }

    void AddToCatalogue(std::string_view items) {
        std::string known;
        // The known items are written as a JSON array; without its opening bracket it continues
        // the new one: x and [a,b] give [x, a,b].
        Data().StaticSkins.Write(known);
        Fill(fmt::format(R"({{"static_skins": [{}, {}}})", items, known.substr(1)));
    }
    // The extra text follows the skin's array inside the profile, so it must begin with a comma.
    void FillProfile(std::int64_t id, const Bridge::PlayerSkin& skin, std::string_view more = "") {
        Fill(fmt::format(R"({{"pinfo": {{"{}": {{"skin": [{}]{}}}}}}})", id, fmt::join(skin.GetRawData(), ","), more));
        Step();  // for what HeroLooks raises
    }
    auto CountLines(std::string_view text) {
        return std::ranges::count_if(Log(), [&](const std::string& line) { return line.find(text) != line.npos; });
    }
    HeroLooks& Looks() { return *Core().GetService<HeroLooks>(); }
    AssetsLoader& Assets() { return *Core().GetService<AssetsLoader>(); }
};

}  // namespace Velmora
