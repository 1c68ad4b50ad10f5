#pragma once
#include "engine/base/Namespaces.h"

#include <cstdint>
#include <string>

namespace Tessane {

// The service that keeps the game's sales figures.
class GameAnalyticsSdk {
public:
    struct BusinessEvent {
        std::string Currency;
        std::int32_t Amount = 0;  // hundredths
        std::string ItemType, ItemId, CartType, Receipt, Signature;
    };

    void Initialize();
    void SendBusinessEvent(const BusinessEvent& event);
};

}  // namespace Tessane
