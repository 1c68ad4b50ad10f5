#pragma once
#include "client/shell/players/PictureQueue.h"
#include "engine/scene/Component.h"

namespace Velmora {

// The service for the pictures in messages: downloads them, and keeps their files while any message names them.
class PlayerMessageImages : public Component {
public:
    static constexpr std::string_view DIR = "player_messages/";

    // Gives none when it cannot be had, and for a name that is no plain file name.
    void GetMessageGraphic(const std::string& graphicName, Callback<Sprite> onFinish);

private:
    void OnWake() override;
    void OnDestroy() override;

    PictureQueue _pictures{"player message image", PictureQueue::Memory::UnlessScarce};
};

}  // namespace Velmora
