#include "client/shell/players/UserAvatar.h"

#include "client/hero/profile/HeroPreviewPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shell/players/CountryFlags.h"
#include "client/shell/players/OnlineMarkers.h"
#include "client/shell/players/PlayerFacts.h"
#include "client/shell/players/UserAvatars.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<UserAvatar> registered{{"ShowHero", &UserAvatar::ShowHero}};

void UserAvatar::Setup(std::int64_t userId, const Extras& shown) {
    if (userId == _id && shown == _shown) return;
    _onlineRefresh.Stop();
    if (userId == 0) return;

    if (userId != _id) {  // rows are reused, and nothing of the former player may stay
        _level->SetText("");
        _isLevelGiven = false;
        if (const auto avatars = GameServices::TryGetService<UserAvatars>()) SetImage(avatars->DefaultAvatar());
    }
    _id = userId;
    _shown = shown;
    _showLevelSwitch->SetState(shown.Level);
    _showOnlineSwitch->SetState(shown.Online);
    _showCountryFlagSwitch->SetState(shown.CountryFlag);
    _askedVersion.reset();
    Refresh();
}

void UserAvatar::SetImage(Sprite picture) {
    if (!picture) return;
    _picture.Stop();
    _avatar->SetSprite(std::move(picture));
    _avatar->SetEnabled(true);
}

void UserAvatar::UpdateLevel(int level) {
    _isLevelGiven = true;
    _level->SetText(std::to_string(level));
}

void UserAvatar::UpdateOnlineMarker() {
    if (_showOnlineSwitch->State() != 1) return;
    const auto markers = GameServices::TryGetService<OnlineMarkers>();
    _onlineSwitch->SetState(markers && markers->IsOnline(_id));
}

void UserAvatar::ShowHero() {
    if (_showHeroPreview && _id > 0) PanelsManager::Show(PanelType::HeroPreview, HeroPreviewPanel::Config{_id});
}

void UserAvatar::OnEnable() {
    Listen<Bridge::Guilds>(&UserAvatar::Refresh);
    Listen<Bridge::PlayersInfo>(&UserAvatar::Refresh);
    Listen<Bridge::BattleLog>(&UserAvatar::Refresh);
    Listen<Bridge::Player>([this](const Bridge::Player& player) {
        if (player.Id.Value == _id) Refresh();
    });
    _askedVersion.reset();
    Refresh();
}

// The rows of a closed list are only switched off, and their pictures would hold up those of the next screen.
void UserAvatar::OnDisable() {
    _picture.Stop();
    _flag.Stop();
}

void UserAvatar::Refresh() {
    if (_id == 0 || !GameServices::Data()) return;
    if (_showLevelSwitch->State() == 1) RefreshLevel();
    if (_showOnlineSwitch->State() == 1) RefreshOnline();
    if (_showCountryFlagSwitch->State() == 1) RefreshFlag();
    if (_avatar) RefreshPicture();
}

void UserAvatar::RefreshPicture() {
    const std::int64_t version = PlayerFacts::AvatarTimestampOf(*GameServices::Data(), _id);
    if (std::exchange(_askedVersion, version) == version) return;  // else each event would repeat a failed download
    GameServices::GetService<UserAvatars>()->GetAvatar(_id, Late(_picture, &UserAvatar::SetImage));
}

void UserAvatar::RefreshLevel() {
    const Bridge::Root& data = *GameServices::Data();
    if (const auto level = PlayerFacts::LevelOf(data, _id); level && !_isLevelGiven)
        _level->SetText(std::to_string(*level));
    _divisionLevelCapReachedSwitch->SetState(_shown.DivisionLevelCap && PlayerFacts::HasReachedLevelCap(data, _id));
}

void UserAvatar::RefreshOnline() {
    UpdateOnlineMarker();
    RunUntilDisabled(_onlineRefresh, Every(1, [this] { UpdateOnlineMarker(); }));
}

void UserAvatar::RefreshFlag() {
    _countryFlag->SetEnabled(false);
    const auto show = [this](const Sprite& flag) {
        _countryFlag->SetSprite(flag);
        _countryFlag->SetEnabled(flag != nullptr);
    };
    const std::string code = PlayerFacts::CountryCodeOf(*GameServices::Data(), _id);
    GameServices::GetService<CountryFlags>()->GetFlag(code, Late(_flag, show));
}

}  // namespace Velmora
