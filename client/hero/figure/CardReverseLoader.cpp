#include "client/hero/figure/Cosmetics.h"
#include "client/shell/GameServices.h"
#include "engine/canvas/Image.h"
#include "engine/content/Registered.h"
#include "framework/assets/AssetHandle.h"
#include "game/model/Root.h"
#include "game/runtime/SkinChangedEventData.h"

namespace Velmora {
namespace {

// The back of a card shows the item that the player wears in the place of hair. Without one it keeps its picture.
class CardReverseLoader : public Component {
    void OnEnable() override {
        Listen<SkinChangedEventData>([this](const SkinChangedEventData& change) {
            if (change.PlayerId == GameServices::Data()->Player.Id.Value) Load(change.Skin);
        });
        if (const auto data = GameServices::Data(); data && data->Player.Skin.Present()) Load(data->Player.Skin.Value);
    }

    void Load(const Bridge::PlayerSkin& look) {
        const auto item = GameServices::Data()->StaticSkins.Get(look.HairId);
        _file = Cosmetics::Load(item ? item->AssetMaleId.Value : 0);
        _file->OnCompleted(Late(_arrival, [this] {
            if (const Sprite picture = _file->GetAsset<Sprite>()) _cardReverseRenderer->SetSprite(picture);
        }));
    }

    Ref<Image> _cardReverseRenderer = Field("_cardReverseRenderer", SameObject);

    AssetRef _file;
    Latest _arrival;
};

const Registered<CardReverseLoader> registered;

}  // namespace
}  // namespace Velmora
