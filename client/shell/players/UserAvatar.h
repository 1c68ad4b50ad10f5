#pragma once
#include "engine/canvas/Sprite.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// Shows a player's picture, and at will their level, their flag and whether they are online. Follows the model while it
// is enabled. A tap opens their profile. Its template is Widgets/UserAvatar.
class UserAvatar : public Component {
public:
    struct Extras {  // beside the picture
        bool Level = false, Online = false, CountryFlag = false;
        bool DivisionLevelCap = false;  // a mark on a level that can't rise further in the guild's division
        bool operator==(const Extras&) const = default;
    };

    // Ids below 0 are bots. With id 0 it keeps what it shows.
    void Setup(std::int64_t userId, const Extras& shown);
    void Setup(std::int64_t userId) { Setup(userId, {}); }
    void SetImage(Sprite picture);  // ignored without a picture
    void UpdateLevel(int level);    // from then on the caller tells this player's level, and not the model
    void UpdateOnlineMarker();
    void ShowHero();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void Refresh();
    void RefreshPicture();
    void RefreshLevel();
    void RefreshOnline();
    void RefreshFlag();

    Ref<Image> _avatar = Field("_avatar", Optional);
    Ref<Image> _countryFlag = Field("_countryFlag", Optional);
    Ref<Label> _level = Field("_level", Optional);
    Ref<MultiSwitch> _onlineSwitch = Field("_onlineSwitch", Optional);
    Ref<MultiSwitch> _showLevelSwitch = Field("_showLevelSwitch", Optional);
    Ref<MultiSwitch> _showOnlineSwitch = Field("_showOnlineSwitch", Optional);
    Ref<MultiSwitch> _showCountryFlagSwitch = Field("_showCountryFlagSwitch", Optional);
    Ref<MultiSwitch> _divisionLevelCapReachedSwitch = Field("_divisionLevelCapReachedSwitch", Optional);
    bool _showHeroPreview = Field("_showHeroPreview", true);

    std::int64_t _id = 0;
    Extras _shown;
    bool _isLevelGiven = false;
    std::optional<std::int64_t> _askedVersion;  // of the picture
    Latest _picture, _flag, _onlineRefresh;
};

}  // namespace Velmora
