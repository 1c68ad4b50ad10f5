#pragma once
#include "client/shell/players/PictureQueue.h"
#include "engine/scene/Component.h"

namespace Velmora {

// The service for the players' pictures: downloads and keeps them, and uploads the player's own.
class UserAvatars : public Component {
public:
    const Sprite& DefaultAvatar() const { return _avatarOther; }

    // Answers at once, unless the picture has to be read or downloaded. If that fails the answer is none, and a later
    // call tries again.
    void GetAvatar(std::int64_t userId, Callback<Sprite> onPicture);
    // After a success the server is asked for the new version, which every widget of the player then fetches.
    void UploadMyAvatar(const Sprite& picture, Callback<bool> onFinish);

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    struct TutorialAvatar {
        std::int64_t UserId = Field("UserId");
        Engine::Sprite Sprite = Field("Sprite");
    };

    Routine Download(std::int64_t userId, std::int64_t timestamp, Callback<PictureQueue::Made> onMade);

    Sprite _avatarBot = Field("_avatarBot");
    Sprite _avatarOther = Field("_avatarOther");
    std::vector<TutorialAvatar> _tutorialAvatars = Field("_tutorialAvatars");
    PictureQueue _pictures{"user avatar", PictureQueue::Memory::UnlessScarce};
};

}  // namespace Velmora
