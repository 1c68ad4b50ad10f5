#pragma once
#include "client/hero/figure/AvatarEmotion.h"
#include "engine/scene/Component.h"
#include "game/runtime/SkinChangedEventData.h"

namespace Velmora {

class HeroRendererInstance;

// Velmora's hero as a figure, in Widgets/Hero. It follows the changes of its player's look, unless their id is 0.
//
//     _heroRenderer->Setup(looks->GetSkin(id), looks->GetMount(id, now), id);
class HeroRenderer : public Component {
public:
    // Without a look there is no figure. A mount that is absent or has ended is not shown.
    void Setup(const std::optional<Bridge::PlayerSkin>& skin, const Bridge::PlayerMount& mount, std::int64_t playerId);
    void Clear();  // destroys the figure, and follows nobody

    // The figure of the last look's gender, made if need be. Missing before the first look.
    Ref<HeroRendererInstance> Instance();

    bool IsLoading();  // also true without a figure, and while it waits to be switched on
    bool ElementsLoadedSuccessfully();
    bool UsesStandIns();                   // shipped files, which sharper ones are to replace
    void AfterLoading(Callback<> action);  // at once when nothing is loading

    void SetupEmotion(AvatarEmotion emotion);  // stays through all looks
    void Run(bool run);
    void Attack(bool attack);
    void GetHit(bool hit);
    void EnableRendering(bool enabled);
    Ref<Engine::Animator> Animator();
    bool IsVisible(const Camera& camera);

protected:
    void OnWake() override;

private:
    void MakeInstance();
    void TakeSharperPieces();
    Routine CallAfterLoading(Callback<> action);

    bool _disableRenderingOnSetup = Field("_disableRenderingOnSetup", true);
    // Paths of templates. They lie in "ui_shared", which is loaded after the scene.
    std::string _male = Field("_male"), _female = Field("_female");
    Ref<SceneObject> _maleParent = Field("_maleParent", SameObject), _femaleParent = Field("_femaleParent", SameObject);
    bool _isBattle = Field("_isBattle");
    float _ridersScale = Field("_ridersScale", 1.0f);  // where a mount has no room in its full size

    Ref<HeroRendererInstance> _instance;
    std::optional<PlayerGender> _gender;
    std::optional<SkinChangedEventData> _shown;
    AvatarEmotion _emotion = AvatarEmotion::Normal;
    Latest _sharperPieces;
};

}  // namespace Velmora
