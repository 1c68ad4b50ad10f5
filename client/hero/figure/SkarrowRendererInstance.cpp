#include "client/hero/figure/SkarrowRendererInstance.h"

#include "client/hero/figure/BattleSkarrowAnimator.h"
#include "client/hero/figure/RendererExtensions.h"
#include "engine/canvas/Image.h"
#include "engine/content/AssetBundle.h"
#include "engine/content/Registered.h"
#include "engine/content/Resources.h"
#include "framework/ui/templates/ResourceManager.h"

#include <algorithm>

namespace Velmora {

static const Registered<SkarrowRendererInstance> registered;
static const RegisteredAssetKind<SkarrowRendererData> registeredData;
static const RegisteredSettings<SkarrowRendererData> registeredDefault{"DefaultCharacter"};

void SkarrowRendererInstance::Setup(std::shared_ptr<const SkarrowRendererData> data, RenderContext context) {
    if (std::exchange(_data, data) != data) Clear();
    _contextSwitch->SetState(context);
    if (context == RenderContext::GeneralView) return ShowPicture();
    if (_miniature || !_battleMiniatureRoot || !_data) return;

    const Ref<SceneObject> copy = ResourceManager::Instantiate(_data->BattleMiniature, *_battleMiniatureRoot);
    _miniature = copy->Get<Velmora::BattleSkarrowAnimator>();
    _miniature->Setup(_data->WeaponType);
    copy->SetActive(true);
}

void SkarrowRendererInstance::ShowPicture() {
    const Sprite picture = _data ? _data->GeneralView : nullptr;
    _generalViewSpriteRenderer->SetSprite(picture);
    _generalViewImage->SetSprite(picture);
    _generalViewImage->SetColor({1, 1, 1, picture ? 1.0f : 0.0f});
}

void SkarrowRendererInstance::Clear() { _battleMiniatureRoot->DestroyChildren(); }

bool SkarrowRendererInstance::IsVisible(const Camera& camera) const {
    return _miniature && std::ranges::any_of(_miniature->Object().GetAll<SpriteRenderer>(), [&](const auto& part) {
               return RendererExtensions::IsVisibleFrom(*part, camera);
           });
}

void SkarrowRendererInstance::Attack(bool attack) {
    if (_miniature && _miniature->IsEnabled()) _miniature->Attack(attack);
}

void SkarrowRendererInstance::GetHit(bool getHit, std::optional<SkarrowWeaponType> attacker) {
    if (_miniature && _miniature->IsEnabled()) _miniature->GetHit(getHit, attacker);
}

}  // namespace Velmora
