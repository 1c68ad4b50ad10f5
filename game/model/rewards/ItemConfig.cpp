#include "game/model/rewards/ItemConfig.h"

#include "framework/core/Services.h"

namespace Velmora {

namespace {

template <class Kind, class Number>
std::shared_ptr<ItemConfig> Sum(const Kind& one, const ItemConfig* other, Number Kind::*number) {
    if (const Kind* same = other ? other->As<Kind>() : nullptr)
        return std::make_shared<Kind>(one.*number + same->*number);
    Services::Log().Error("Incompatible item configs added");
    return nullptr;
}

}  // namespace

template <class Kind>
std::shared_ptr<ItemConfig> AmountItemConfig<Kind>::Add(const ItemConfig* other) const {
    return Sum<Kind, std::uint64_t>(static_cast<const Kind&>(*this), other, &Kind::Amount);
}

template <class Kind>
void AmountItemConfig<Kind>::AppendUnlessZero(ItemConfigs& items, std::uint64_t amount) {
    if (amount != 0) items.push_back(std::make_shared<Kind>(amount));
}

template class AmountItemConfig<GemItemConfig>;
template class AmountItemConfig<EnergyItemConfig>;
template class AmountItemConfig<XpItemConfig>;
template class AmountItemConfig<SeasonPointsItemConfig>;
template class AmountItemConfig<AttackPointsItemConfig>;

std::shared_ptr<ItemConfig> XpPercentItemConfig::Add(const ItemConfig* other) const {
    return Sum(*this, other, &XpPercentItemConfig::Percent);
}

std::shared_ptr<ItemConfig> SkinItemConfig::Add(const ItemConfig*) const {
    Services::Log().Error("Cannot add skin item configs");
    return nullptr;
}

std::uint64_t LazyEvaluatedSkinItemConfig::Id() const {
    if (!_answer) _answer = _idGetter();
    return *_answer;
}

}  // namespace Velmora
