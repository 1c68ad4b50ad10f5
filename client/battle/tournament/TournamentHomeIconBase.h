#pragma once
#include "framework/assets/AssetImage.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/GenericTimerBehaviour.h"
#include "game/model/season/Tournaments.h"

namespace Velmora {

// An icon of the home screen for the tournament that runs now. It stays, as finished, until the tournament's preview
// ends.
class TournamentHomeIconBase : public Component {
public:
    virtual void Refresh();

protected:
    void OnEnable() override;
    virtual std::uint64_t AssetId(const Bridge::StaticTournament& entry) const = 0;
    virtual bool AreMetRequirements() const { return Tournament != nullptr; }

    std::shared_ptr<const Bridge::Tournament> Tournament;

private:
    Ref<MultiSwitch> _switch = Field("_switch"), _finishedSwitch = Field("_finishedSwitch", Optional);
    Ref<GenericTimerBehaviour> _timer = Field("_timer");
    Ref<AssetImage> _asset = Field("_asset");
};

}  // namespace Velmora
