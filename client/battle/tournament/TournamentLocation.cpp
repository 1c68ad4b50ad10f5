/*
 * Runs a tournament battle's scene on a ground chosen by tournament and line. Setup raises the
 * loading cover and requests the ground. OnHeroes passes each event on at once and also keeps it.
 * OnLocationLoaded sets up the ground, lifts the cover and plays the kept event again.
 */
#include "client/battle/scene/BattleLocationBase.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/assets/BundleLoader.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

struct TournamentLocationLoaderConfig {
    StaticTournamentPointer StaticTournament;
    int LineIndex = 0;
};

class TournamentLocationLoader final : public BundleLoader<TournamentLocationLoaderConfig, Location> {
    std::uint64_t GetFileId(const TournamentLocationLoaderConfig& line) const override {
        return line.StaticTournament ? line.StaticTournament->GetLocationAssetId(line.LineIndex) : 0;
    }
    void SetupBundle(const TournamentLocationLoaderConfig&, Location&) override {}
};

// The scene of a tournament battle. Its ground is downloaded, and stays until a line needs another. The heroes fight
// under the loading cover meanwhile.
class TournamentLocation final : public BattleLocationBase {
public:
    void Setup(std::int64_t battleId, int lineIndex) override;

private:
    void OnHeroes(const BattleHeroesEventData& event) override;
    void OnLocationLoaded(Location& location);

    Ref<TournamentLocationLoader> _locationLoader = Field("_locationLoader");
    Ref<MultiSwitch> _loading = Field("_loading");

    int _lineIndex = 0;
    // Empty from Setup until the first heroes event. A later event replaces the earlier one.
    std::optional<BattleHeroesEventData> _lastUpdate;
};

static const Registered<TournamentLocationLoader> registeredLoader;
static const Registered<TournamentLocation> registered;

void TournamentLocation::Setup(std::int64_t battleId, int lineIndex) {
    // An event from the former battle or line must not be played again on the new ground.
    _lastUpdate.reset();
    // OnLocationLoaded reads this and may run inside the load call below, so it is set first.
    _lineIndex = lineIndex;
    _loading->SetState(true);  // a ground that is there already answers inside the call
    _locationLoader->LoadBundleAsync({TournamentOfBattle(*GameServices::Data(), battleId), lineIndex},
                                     Late([this](Location& location) { OnLocationLoaded(location); }));
}

void TournamentLocation::OnHeroes(const BattleHeroesEventData& event) {
    _lastUpdate = event;
    BattleLocationBase::OnHeroes(event);
}

void TournamentLocation::OnLocationLoaded(Location& location) {
    location.Setup(_lineIndex);
    _loading->SetState(false);
    StandOn(location);
    // The new ground is in place by now, so the heroes are handled on it. Without an event since
    // Setup, or while the object is inactive, nothing is repeated.
    if (_lastUpdate && Object().IsActiveInHierarchy()) BattleLocationBase::OnHeroes(*_lastUpdate);
}

}  // namespace Velmora
