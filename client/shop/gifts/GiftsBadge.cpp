#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"
#include "game/model/Root.h"
#include "game/runtime/GameEvents.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

bool NeedsAttention(const Bridge::Root& data, std::int64_t lastSeen, std::int64_t now) {
    return data.Gifts.GetUnseenGiftsCount(lastSeen) > 0 || data.Gifts.GetAwardsExpireSoonCount(now) > 0 ||
           data.PlayerMessages.GetAwardsToClaimCount() > 0 || data.PlayerMessages.GetAwardsExpireSoonCount(now) > 0 ||
           data.UnreadMessagesCount.Value > 0;
}

}  // namespace

// On a button to the gifts: a mark while something there is new or urgent, else the number of gifts to collect.
class GiftsBadge : public Component {
public:
    enum class State { Nothing, Attention, Number };

    void Refresh() {
        const auto data = GameServices::Data();
        if (!data) return _switch->SetState(State::Nothing);
        const auto localData = GameServices::LocalData();
        if (NeedsAttention(*data, localData ? localData->GiftsLastSeenTs.Get() : 0,
                           GameServices::GetCurrentTimestamp()))
            return _switch->SetState(State::Attention);
        const int toCollect = data->Gifts.GetAwardsToClaimCount();
        _number->SetText(toCollect);
        _switch->SetState(toCollect > 0 ? State::Number : State::Nothing);
    }

protected:
    void OnEnable() override {
        Listen<Bridge::Gifts>(&GiftsBadge::Refresh);
        Listen<GiftsSeenEventData>(&GiftsBadge::Refresh);
        Listen<Bridge::UnreadMessagesCount>(&GiftsBadge::Refresh);
        Refresh();
    }

private:
    Ref<MultiSwitch> _switch = Field("_switch");
    Ref<TextSetter> _number = Field("_number");
};

static const Registered<GiftsBadge> registered;

}  // namespace Velmora
