/*
 * Shows how long ago an award came, and keeps the text current while time passes. ShowAgeOf stores
 * the time of arrival and writes the text at once; the routine that OnEnable starts writes it
 * again every second.
 */
#include "client/shop/gifts/AwardSlot.h"

#include "client/shell/GameServices.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/gifts/Gifts.h"

namespace Velmora {

void AwardSlot::UpdateTime() {
    _time->SetText(
        _arrival ? TimeFormatter::TimeTillNow(*_arrival, FindLocalization(), GameServices::GetCurrentTimestamp) : "");
}

void AwardSlot::OnEnable() { Run(KeepTimeCurrent()); }

void AwardSlot::ShowAgeOf(const Bridge::Award* award) {
    // Null clears the time, and the text becomes empty.
    _arrival = award ? std::optional(award->Timestamp.Value) : std::nullopt;
    UpdateTime();
}

Routine AwardSlot::KeepTimeCurrent() {
    for (;;) {
        co_await RealSeconds(1);
        UpdateTime();
    }
}

}  // namespace Velmora
