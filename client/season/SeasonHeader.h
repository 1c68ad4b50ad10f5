#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"

#include <string_view>

namespace Tessane {
class GenericTimerBehaviour;
class TextSetter;
}  // namespace Tessane

namespace Velmora {

class AssetImageLoader;

enum class SeasonPicture { Main, Home, Hub };
constexpr std::string_view NamesOf(SeasonPicture) { return "Main Home Hub"; }

// Shows the current season on those of its parts that the template has, and follows it while it is enabled. At the top
// of a screen it is Widgets/Season/Header.
class SeasonHeader : public Component {
public:
    void Refresh();

protected:
    void OnEnable() override;

private:
    Ref<TextSetter> _no = Field("_no", Optional);
    Ref<Label> _name = Field("_name", Optional);
    Ref<AssetImageLoader> _background = Field("_background", Optional);
    SeasonPicture _picture = Field("_picture", SeasonPicture::Main);
    Ref<TextSetter> _division = Field("_division", Optional);  // of the own guild
    Ref<GenericTimerBehaviour> _timer = Field("_timer", Optional);
    // Whether a season that the catalogue lacks is shown, without name and picture. Otherwise all stays as it was.
    bool _showsUnknownSeason = Field("_showsUnknownSeason", false);
};

int OwnDivision();  // of the player's guild; 0 while that is not known

}  // namespace Velmora
