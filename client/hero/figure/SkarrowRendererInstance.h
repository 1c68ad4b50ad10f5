#pragma once
#include "client/hero/figure/SkarrowRendererData.h"
#include "engine/effects/SpriteRenderer.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

class BattleSkarrowAnimator;

// Shows the character that its SkarrowDataLoader has loaded.
class SkarrowRendererInstance : public Component {
public:
    // A miniature of the same character stays as it is, in the middle of what it does.
    void Setup(std::shared_ptr<const SkarrowRendererData> data, RenderContext context);
    void Clear();  // destroys the miniature

    SkarrowWeaponType WeaponType() const { return _data ? _data->WeaponType : SkarrowWeaponType::Undefined; }
    PlayerGender Gender() const { return _data ? _data->Gender : PlayerGender::Male; }
    Ref<Velmora::BattleSkarrowAnimator> BattleSkarrowAnimator() const { return _miniature; }
    bool IsVisible(const Camera& camera) const;  // the miniature

    // Dropped unless a miniature is shown.
    void Attack(bool attack);
    void GetHit(bool getHit, std::optional<SkarrowWeaponType> attacker = {});

protected:
    void OnStart() override { ShowPicture(); }

private:
    void ShowPicture();

    Ref<MultiSwitch> _contextSwitch = Field("_contextSwitch", Optional);
    Ref<SpriteRenderer> _generalViewSpriteRenderer = Field("_generalViewSpriteRenderer", Optional);
    Ref<Image> _generalViewImage = Field("_generalViewImage", Optional);
    Ref<SceneObject> _battleMiniatureRoot = Field("_battleMiniatureRoot", Optional);

    Ref<Velmora::BattleSkarrowAnimator> _miniature;
    std::shared_ptr<const SkarrowRendererData> _data;
};

}  // namespace Velmora
