#include "client/account/EditPlayerPanel.h"

#include "client/shell/SocialNetwork.h"
#include "client/shell/players/UserAvatars.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/widgets/TextureScaler.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

constexpr int AvatarSide = 256;

const Registered<EditPlayerPanel> registered{{"EditName", &EditPlayerPanel::EditName},
                                             {"ChangeName", &EditPlayerPanel::ChangeName},
                                             {"ToggleFacebookInfo", &EditPlayerPanel::ToggleFacebookInfo},
                                             {"UploadFacebookAvatar", &EditPlayerPanel::UploadFacebookAvatar}};

}  // namespace

void EditPlayerPanel::OnEnable() {
    const Bridge::Player& player = GameServices::Data()->Player;
    _currentName = player.Name.Value;
    _refusedName.clear();
    NamePanel::OnEnable();
    _playerName->SetText(_currentName);
    _avatar->Setup(player.Id.Value);
    _facebookSwitch->SetState(static_cast<bool>(SocialNetwork::IfLoggedIn()));
    _facebookInfoSwitch->SetState(false);
    _inputField->SetEditable(false);
    _inputFocusedSwitch->SetState(false);
}

void EditPlayerPanel::Close() {
    const std::string name = _inputField->Text();
    if (!NeedsCheck(name) || name == _refusedName) return GamePanel::Close();
    SendName(LateUntilDisabled([this, name](Verdict verdict) {
        if (verdict) return GamePanel::Close();
        if (!verdict.IsLost()) _refusedName = name;
    }));
}

void EditPlayerPanel::EditName() {
    _inputField->SetEditable(true);
    OnInputFieldFocus();
    _inputField->ActivateInputField();
}

void EditPlayerPanel::OnInputFieldFocus() {
    if (_inputField->Text().empty()) _inputField->SetText(_currentName);
    _inputFocusedSwitch->SetState(true);
}

void EditPlayerPanel::UploadFacebookAvatar() {
    const auto facebook = SocialNetwork::IfLoggedIn();
    if (!facebook) return Services::Log().Info("cannot get facebook avatar");
    facebook->GetProfilePicture(Late(&EditPlayerPanel::OnAvatarTextureLoaded), ProfilePictureType::Large);
}

void EditPlayerPanel::OnAvatarTextureLoaded(Sprite picture) {
    if (!picture) return Services::Log().Info("avatar texture is null");
    if (picture->Size().X > AvatarSide) {
        Pixels pixels = picture->ToPixels();
        TextureScaler::Point(pixels, AvatarSide, AvatarSide);
        picture = MakeSprite(std::move(pixels));
    }
    _avatar->SetImage(picture);
    _uploadingSwitch->SetState(true);
    GameServices::GetService<UserAvatars>()->UploadMyAvatar(picture,
                                                            Late([this] { _uploadingSwitch->SetState(false); }));
}

}  // namespace Velmora
