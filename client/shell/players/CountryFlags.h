#pragma once
#include "client/shell/players/PictureQueue.h"
#include "engine/scene/Component.h"

namespace Velmora {

enum class CountryFlagRegion { Africa, America, Asia, Europe, International };
constexpr std::string_view NamesOf(CountryFlagRegion) { return "Africa America Asia Europe International"; }

// The service for the flags in Sprites/Flags/<region>/<code>.
class CountryFlags : public Component {
public:
    using Codes = std::vector<std::string>;

    // Answers at once while somebody shows the flag, and with none for a code without a flag.
    void GetFlag(const std::string& countryCode, Callback<Sprite> onLoaded);
    // None for a region that the resource "CountryCodes" does not list.
    void GetCountyCodes(CountryFlagRegion region, Callback<std::optional<Codes>> onFinish);

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    PictureQueue _pictures{"country flag", PictureQueue::Memory::Always};
    std::optional<std::map<std::string, Codes>> _countryCodes;  // by the region's name, once they are read
};

}  // namespace Velmora
