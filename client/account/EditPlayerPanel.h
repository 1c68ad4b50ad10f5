#pragma once
#include "client/account/NamePanel.h"
#include "client/shell/players/UserAvatar.h"

namespace Velmora {

// The player's name and picture. Closing it saves an edited name, whatever the check has said: the server decides. When
// it refuses, the screen stays, and the next closing gives the name up.
class EditPlayerPanel : public NamePanel {
public:
    EditPlayerPanel() : NamePanel(Field("_nameInputField").As<Ref<InputField>>()) {}
    PanelType Type() const override { return PanelType::EditPlayer; }
    void Close() override;

    void EditName();
    void ChangeName() { SendName({}); }
    void OnInputFieldFocus();
    void ToggleFacebookInfo() { _facebookInfoSwitch->SetState(_facebookInfoSwitch->State() != 1); }
    void UploadFacebookAvatar();

private:
    void OnEnable() override;
    bool NeedsCheck(const std::string& name) const override { return !name.empty() && name != _currentName; }
    void OnAvatarTextureLoaded(Sprite picture);

    Ref<Label> _playerName = Field("_playerName");
    Ref<UserAvatar> _avatar = Field("_avatar");
    Ref<MultiSwitch> _uploadingSwitch = Field("_uploadingSwitch");
    Ref<MultiSwitch> _facebookSwitch = Field("_facebookSwitch");
    Ref<MultiSwitch> _facebookInfoSwitch = Field("_facebookInfoSwitch");
    Ref<MultiSwitch> _inputFocusedSwitch = Field("_inputFocusedSwitch");
    std::string _currentName, _refusedName;
};

}  // namespace Velmora
