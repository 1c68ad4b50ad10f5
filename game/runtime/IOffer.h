#pragma once
#include <cstdint>
#include <string>

namespace Velmora {

// What the store needs to know of an offer in order to sell it.
class IOffer {
public:
    virtual ~IOffer() = default;

    virtual bool IsFree() const = 0;
    virtual int Id() const = 0;
    virtual std::uint32_t SubId() const = 0;
    virtual std::string StoreProductId() const = 0;  // with or without the application's id in front
    virtual std::string Name() const = 0;
    virtual int Price() const = 0;
    virtual std::string Type() const = 0;
    virtual std::uint64_t GraphicAssetId() const = 0;
};

}  // namespace Velmora
