#include "game/model/guild/GuildBannerLook.h"

#include <utility>

namespace Velmora::Bridge {

namespace {

using Field = int GuildBannerLook::*;

Field FieldOf(GuildBannerLookElement element) {
    using enum GuildBannerLookElement;
    switch (element) {
        case Icon: return &GuildBannerLook::IconId;
        case IconColor: return &GuildBannerLook::IconColorId;
        case Crown: return &GuildBannerLook::CrownId;
        case Flag: return &GuildBannerLook::FlagId;
        case FlagColor: return &GuildBannerLook::FlagColorId;
        case Flag2Color: return &GuildBannerLook::FlagColor2Id;
        case None: break;
    }
    return nullptr;
}

}  // namespace

int GuildBannerLook::GetElementId(GuildBannerLookElement element) const {
    const Field field = FieldOf(element);
    return field ? this->*field : 0;
}

bool GuildBannerLook::ChangeElement(GuildBannerLookElement element, int id) {
    const Field field = FieldOf(element);
    return field && std::exchange(this->*field, id) != id;
}

std::array<int, 6> GuildBannerLook::GetRawData() const {
    return std::apply([this](auto... field) { return std::array{this->*field...}; }, Positions);
}

std::string GuildBannerLook::GenerateKey() const {
    std::string key;
    for (const int id : GetRawData()) {
        if (!key.empty()) key += '_';
        key += std::to_string(id);
    }
    return key;
}

}  // namespace Velmora::Bridge
