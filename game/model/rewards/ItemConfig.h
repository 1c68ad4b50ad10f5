// What the player can receive, as the screens get it: one small object for each good.
#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace Velmora {

class ItemConfig {
public:
    virtual ~ItemConfig() = default;

    // A new config with the sum, and with neither flag set. Skins, and configs of different kinds, cannot be added:
    // they give null and an error in the log.
    virtual std::shared_ptr<ItemConfig> Add(const ItemConfig* other) const = 0;

    template <class Kind>
    const Kind* As() const {  // null if it is of another kind
        return dynamic_cast<const Kind*>(this);
    }

    bool Duplicate = false;  // it came in place of something that the player owns
    bool IsTaken = false;    // set by the screens that show what has been claimed
};

// Each query makes new configs, so the caller may mark them.
using ItemConfigs = std::vector<std::shared_ptr<ItemConfig>>;

// The kinds that are one whole number.
template <class Kind>
class AmountItemConfig : public ItemConfig {
public:
    explicit AmountItemConfig(std::uint64_t amount) : Amount(amount) {}
    std::shared_ptr<ItemConfig> Add(const ItemConfig* other) const override;

    static void AppendUnlessZero(ItemConfigs& items, std::uint64_t amount);

    std::uint64_t Amount;
};

class GemItemConfig : public AmountItemConfig<GemItemConfig> {
    using AmountItemConfig::AmountItemConfig;
};
class EnergyItemConfig : public AmountItemConfig<EnergyItemConfig> {
    using AmountItemConfig::AmountItemConfig;
};
class XpItemConfig : public AmountItemConfig<XpItemConfig> {
    using AmountItemConfig::AmountItemConfig;
};
class SeasonPointsItemConfig : public AmountItemConfig<SeasonPointsItemConfig> {
    using AmountItemConfig::AmountItemConfig;
};
// Score to spend on a line of a battle.
class AttackPointsItemConfig : public AmountItemConfig<AttackPointsItemConfig> {
    using AmountItemConfig::AmountItemConfig;
};

// Experience as a share of the player's current level.
class XpPercentItemConfig : public ItemConfig {
public:
    explicit XpPercentItemConfig(float percent) : Percent(percent) {}
    std::shared_ptr<ItemConfig> Add(const ItemConfig* other) const override;

    float Percent;
};

// An item of the catalogue StaticSkins.
class SkinItemConfig : public ItemConfig {
public:
    SkinItemConfig(std::uint64_t id, std::int64_t amount) : Amount(amount), _id(id) {}
    std::shared_ptr<ItemConfig> Add(const ItemConfig* other) const override;
    virtual std::uint64_t Id() const { return _id; }

    std::int64_t Amount;

private:
    std::uint64_t _id;
};

// A skin whose id is known only later. The getter is asked once, when the id is first read.
class LazyEvaluatedSkinItemConfig : public SkinItemConfig {
public:
    LazyEvaluatedSkinItemConfig(std::function<std::uint64_t()> idGetter, std::int64_t amount)
        : SkinItemConfig(0, amount), _idGetter(std::move(idGetter)) {}
    std::uint64_t Id() const override;

private:
    std::function<std::uint64_t()> _idGetter;
    mutable std::optional<std::uint64_t> _answer;
};

}  // namespace Velmora
