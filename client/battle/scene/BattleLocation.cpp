#include "client/battle/scene/BattleLocationBase.h"
#include "client/battle/scene/BattleMoveBehaviour.h"
#include "engine/content/Registered.h"
#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "framework/core/Services.h"

namespace Velmora {

enum class LocationPickingPolicy { LocationPerIndex, LocationPerPointsTier };
constexpr std::string_view NamesOf(LocationPickingPolicy) { return "LocationPerIndex LocationPerPointsTier"; }

// The scene of a guild battle. It has its backdrops at hand, and its teams run along with the view.
class BattleLocation final : public BattleLocationBase {
public:
    void Setup(std::int64_t battleId, int lineIndex) override;
    void OnCameraMoveStart(const Ref<BattleMapThreshold>& stop);
    void OnCameraMoveEnd(const Ref<BattleMapThreshold>& stop);

private:
    void SpawnLocation(int index);
    void PutTeamsAt(Vector2 team1, Vector2 team2);

    Ref<SceneObject> _team1Container = Field("_team1Container"), _team2Container = Field("_team2Container");
    Ref<SceneObject> _locationContainer = Field("_locationContainer");
    LocationPickingPolicy _locationPickingPolicy =
        Field("_locationPickingPolicy", LocationPickingPolicy::LocationPerPointsTier);
    std::vector<Template> _locations = Field("_locations");

    Ref<SceneObject> _spawnedLocation;
    std::optional<int> _spawnedLocationIndex;
    Latest _teamsMove;
};

static const Registered<BattleLocation> registered{{"OnCameraMoveStart", &BattleLocation::OnCameraMoveStart},
                                                   {"OnCameraMoveEnd", &BattleLocation::OnCameraMoveEnd}};

void BattleLocation::Setup(std::int64_t /*battleId*/, int lineIndex) {
    const bool isPerIndex = _locationPickingPolicy == LocationPickingPolicy::LocationPerIndex;
    const int index = isPerIndex ? lineIndex : Location::PointsOfLine(lineIndex) - 1;
    if (index != _spawnedLocationIndex) SpawnLocation(index);
    const Ref<Location> location = _spawnedLocation ? _spawnedLocation->Get<Location>() : nullptr;
    if (!location) return;
    location->Setup(lineIndex);

    // The backdrop's points are those of the middle of the line, wherever the teams have run since.
    const Vector2 team1 = _team1Container->LocalPosition(), team2 = _team2Container->LocalPosition();
    PutTeamsAt({}, {});
    StandOn(*location);
    PutTeamsAt(team1, team2);
}

void BattleLocation::SpawnLocation(int index) {
    if (_spawnedLocation) _spawnedLocation->Destroy();
    _spawnedLocationIndex.reset();
    if (index < 0 || index >= std::ssize(_locations))
        return Services::Log("BattleLocation").Warning("no location template with index " + std::to_string(index));
    _spawnedLocation = Instantiate(_locations[index], *_locationContainer);
    _spawnedLocation->SetActive(true);
    _spawnedLocationIndex = index;
}

void BattleLocation::OnCameraMoveStart(const Ref<BattleMapThreshold>& stop) {
    for (const auto& hero : AllHeroes()) hero->SetRunning(true);
    const Vector2 from1 = _team1Container->LocalPosition(), from2 = _team2Container->LocalPosition();
    const Vector2 to1 = stop->Team1->LocalPosition(), to2 = stop->Team2->LocalPosition();
    RunUntilDisabled(_teamsMove,
                     Tween(0.75, [=, this](float way) { PutTeamsAt(Lerp(from1, to1, way), Lerp(from2, to2, way)); }));
}

void BattleLocation::OnCameraMoveEnd(const Ref<BattleMapThreshold>& stop) {
    for (const auto& hero : AllHeroes()) hero->SetRunning(false);
    _teamsMove.Stop();
    PutTeamsAt(stop->Team1->LocalPosition(), stop->Team2->LocalPosition());
}

void BattleLocation::PutTeamsAt(Vector2 team1, Vector2 team2) {
    _team1Container->SetLocalPosition(team1);
    _team2Container->SetLocalPosition(team2);
}

}  // namespace Velmora
