#include "game/runtime/EmojiSlotData.h"

#include "framework/core/ServiceLocator.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"

namespace Velmora {

std::shared_ptr<const Bridge::StaticSkin> EmojiSlotData::Skin() const {
    if (!SkinId || !Services::Initialized()) return nullptr;
    const auto provider = Services::Core()->TryGetService<DataProvider>();
    return provider ? provider->Data->StaticSkins.Get(*SkinId) : nullptr;
}

EmojiSlots GenerateEmptySet() { return {{{526, 0}, {525, 1}, {524, 2}, {523, 3}, {{}, 4}, {{}, 5}, {{}, 6}, {{}, 7}}}; }

}  // namespace Velmora
