#include "client/guild/search/ChooseGuildPanelV2.h"

#include "engine/canvas/Canvas.h"
#include "engine/content/Registered.h"
#include "engine/input/ScrollRect.h"
#include "framework/ui/scroll/ScrollTools.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace {

constexpr int RecommendedCount = 3;
constexpr int LiftedOrder = 11;  // above the tutorial's cover

void Lift(SceneObject& row) {
    Canvas& canvas = row.Get<Canvas>() ? *row.Get<Canvas>() : row.Add<Canvas>();
    canvas.OverrideSorting = true;
    canvas.SortingLayer = SortingLayer::UI;
    canvas.SortingOrder = LiftedOrder;
}

// Invitations may have pushed it out of the view.
void BringIntoSight(SceneObject& row) {
    const Ref<ScrollRect> list = row.GetAbove<ScrollRect>();
    list->SetVerticalNormalizedPosition(ScrollTools::GetVerticalCenter(list, &row));
}

const Registered<ChooseGuildPanelV2> registered;

}  // namespace

void ChooseGuildPanelV2::Setup(const PanelConfig& config, int tabIndex) {
    GuildSearchPanel::Setup(config, tabIndex);
    HideLegend();
    OnSearch("");
}

void ChooseGuildPanelV2::OnSearch(const std::string& text) { _showRecommendedGuilds = text.empty(); }

// An empty list gets no heading.
void ChooseGuildPanelV2::OnListed(int count) { _showRecommendedSwitch->SetState(_showRecommendedGuilds && count > 0); }

void ChooseGuildPanelV2::SetupSlot(GuildSlot& slot, std::int64_t guildId, int index) {
    GuildSearchPanel::SetupSlot(slot, guildId, index);
    if (index == 0) _firstSlot = &slot;
    if (const auto highlight = slot.Object().Get<MultiSwitch>())
        highlight->SetState(_showRecommendedGuilds && index < RecommendedCount);
}

// ---- The legend

bool ChooseGuildPanelV2::ShowGuildSlotTooltipsLegend() {
    if (!_firstSlot) return false;
    _guildSlotTooltipsLegendSwitch->SetState(true);
    RunUntilDisabled(_explaining, ExplainFirstSlot());
    return true;
}

// It does so in every frame, since a row closes its tooltips when it gets another guild, and a search destroys the row.
Routine ChooseGuildPanelV2::ExplainFirstSlot() {
    for (;; co_await Frames(1)) {
        if (!_firstSlot) continue;
        SceneObject& row = _firstSlot->Object();
        Lift(row);
        BringIntoSight(row);
        _guildSlotTooltipsLegendRect->SetSize(row.LocalRect().Size());
        _guildSlotTooltipsLegendRect->SetWorldPosition(row.WorldBounds().Center());
        _firstSlot->ChangeTooltipsVisibility(true, true);
    }
}

void ChooseGuildPanelV2::DisableGuildSlotTooltipsLegend() {
    HideLegend();
    if (_firstSlot) _firstSlot->ChangeTooltipsVisibility(false, false);
}

void ChooseGuildPanelV2::HideLegend() {
    _explaining.Stop();
    _guildSlotTooltipsLegendSwitch->SetState(false);
    if (const auto canvas = _firstSlot ? _firstSlot->Object().Get<Canvas>() : nullptr) canvas->DestroyComponent();
}

}  // namespace Velmora
