/*
 * Presents items in turn, each with a sound, and reports when they run out. Setup starts with the
 * first and ShowNext moves _index on. SetupItem calls ShowNext itself for an id it can't show, so
 * several such ids in a row are passed over within one call.
 */
#include "client/shop/chests/NewLegendaryItemPopup.h"

#include "client/shell/GameServices.h"
#include "client/shell/rewards/ItemViews.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

static const Registered<NewLegendaryItemPopup> registered{{"ShowNext", &NewLegendaryItemPopup::ShowNext},
                                                          {"ShowNextButton", &NewLegendaryItemPopup::ShowNextButton}};

void NewLegendaryItemPopup::Setup(std::vector<std::uint64_t> items, Callback<> onFinish) {
    _index = 0;
    _items = std::move(items);
    _onFinish = std::move(onFinish);
    _nextButtonSwitch->SetState(false);
    if (_items.empty()) return;
    _sound->Play();
    SetupItem(_items.front());
}

void NewLegendaryItemPopup::ShowNext() {
    // Steps first and checks after: with two items, the second call reaches index 2 and finishes.
    if (++_index >= _items.size()) return _onFinish();
    _nextButtonSwitch->SetState(false);
    _animator->SetTrigger("next");
    _sound->Play();
    SetupItem(_items[_index]);
}

void NewLegendaryItemPopup::SetupItem(std::uint64_t id) {
    // Without data no id can be shown, so the popup runs through to _onFinish.
    if (const auto data = GameServices::Data(); !data || !data->StaticSkins.Get(id)) return ShowNext();
    const SkinItemConfig item(id, 1);
    _skin->Setup(&item);
}

}  // namespace Velmora
