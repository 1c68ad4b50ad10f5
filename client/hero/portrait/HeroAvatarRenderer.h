#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "client/shell/players/PictureQueue.h"
#include "engine/scene/Component.h"
#include "game/model/player/PlayerMount.h"
#include "game/model/player/PlayerSkin.h"

namespace Velmora {

class HeroLooks;
class HeroRenderer;
class SkarrowDataLoader;

// Makes portraits of heroes, with a figure in front of a camera, and stores those that lack nothing. A service of the
// scene; screens use a HeroImage.
class HeroAvatarRenderer : public Component {
public:
    // Answers inside the call when the portrait is in memory.
    void GetAvatar(std::int64_t playerId, bool showMount, AvatarEmotion emotion, Callback<Sprite> onPortrait);
    Bridge::PlayerSkin GetSkin(std::int64_t playerId);
    Bridge::PlayerMount GetMount(std::int64_t playerId, std::int64_t currentTimestamp);
    void ClearSavedRenders();

protected:
    void OnWake() override;
    void OnDestroy() override;

private:
    struct Sitter {
        std::int64_t PlayerId = 0;
        Bridge::PlayerSkin Skin;
        Bridge::PlayerMount Mount;
        AvatarEmotion Emotion = AvatarEmotion::Normal;
        std::string Key() const;
    };
    Routine Render(Sitter sitter, Callback<PictureQueue::Made> onMade);
    Routine DressRiggedFigure(Sitter sitter);

    Ref<HeroLooks> _heroLooks = Field("_heroLooks");
    Ref<Camera> _avatarsCamera = Field("_avatarsCamera");  // its target has the size of a portrait
    Ref<HeroRenderer> _heroRenderer = Field("_heroRenderer", Optional);
    Ref<SkarrowDataLoader> _skarrowDataLoader = Field("_skarrowDataLoader", Optional);
    // Where the face of a rigged figure is brought, and how large the figure is there.
    Ref<SceneObject> _facePlace = Field("_facePlace", Optional), _riderFacePlace = Field("_riderFacePlace", Optional);

    PictureQueue _portraits{"hero avatar", PictureQueue::Memory::UnlessScarce};
    SpriteCache _incomplete;  // those that lack a part: kept while they are shown, but never stored
    Latest _tidying;
};

}  // namespace Velmora
