#pragma once
#include "framework/assets/BundleLoader.h"
#include "game/model/battle/BattleData.h"
#include "game/runtime/rules/TournamentRules.h"

#include <span>

namespace Velmora {

class BattleChampionAndTankInfo;
class BattleLineGroups;

// On the root of a tournament's downloaded preview: its ground, and on that the lines of a battle.
class TournamentBattleLocationPreview : public Component {
public:
    void RefreshSlots(const std::shared_ptr<const Bridge::Battle>& battle, std::span<const BattleData> dataUpdates,
                      bool isPreview);

private:
    Ref<BattleLineGroups> _lines = Field("_lines");
    Ref<BattleChampionAndTankInfo> _info = Field("_info");
};

class TournamentBattleLocationPreviewLoader
    : public BundleLoader<StaticTournamentPointer, TournamentBattleLocationPreview> {
public:
    std::uint64_t GetFileId(const StaticTournamentPointer& tournament) const override {
        return tournament ? tournament->LocationPreviewAssetId.Value : 0;
    }

private:
    void SetupBundle(const StaticTournamentPointer&, TournamentBattleLocationPreview&) override {}
};

}  // namespace Velmora
