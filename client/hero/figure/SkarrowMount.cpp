#include "client/hero/figure/SkarrowMount.h"

#include "client/hero/figure/Cosmetics.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/catalogue/StaticSkins.h"

namespace Velmora {

static const Registered<SkarrowMount> registered;

void SkarrowMount::Setup(const Bridge::PlayerMount& mount) {
    _type = MountType::None;
    if (const auto item =
            mount.IsActive(GameServices::GetCurrentTimestamp()) ? Cosmetics::FindItem(mount.Id.Value) : nullptr) {
        if (item->AttackBonus.Value > 0)
            _type = MountType::Attack;
        else if (item->GiftBonus.Value > 0)
            _type = MountType::Gift;
        if (_preview) _preview->LoadAssetAsync(item->GetAsset(PlayerGender::Male));
    }
    _mountTypeSwitch->SetState(_type);
    _battleHeroHighlight->SetColor(_type);
}

}  // namespace Velmora
