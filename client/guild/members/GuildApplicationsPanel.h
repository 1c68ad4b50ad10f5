#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// The applications to the player's guild, the newest first; those that come while it is open follow below. What it has
// shown counts as seen.
class GuildApplicationsPanel : public GamePanel {
public:
    PanelType Type() const override { return PanelType::GuildApplications; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void RequestRefreshedData() override;

protected:
    void OnEnable() override;

private:
    void Refresh();

    Ref<Slots> _slots = Field("_slots");
    Ref<MultiSwitch> _isEmpty = Field("_isEmpty");

    std::vector<std::int64_t> _shown;  // ids, from the top
};

}  // namespace Velmora
