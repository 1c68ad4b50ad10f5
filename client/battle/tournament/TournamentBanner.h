#pragma once
#include "engine/canvas/Image.h"
#include "framework/assets/BundleLoader.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/runtime/rules/TournamentRules.h"

namespace Velmora {

// On the root of a tournament's downloaded banner, which lies behind a slot of the home screen.
class TournamentBanner : public Component {
public:
    enum class State { FutureTournament, NotStarted, Running, Ended };
    void Setup(State battleState) { _battleStateSwitch->SetState(battleState); }

    Ref<Image> Background = Field("_background", Optional);

private:
    Ref<MultiSwitch> _battleStateSwitch = Field("_battleStateSwitch");
};

class TournamentBannerLoader : public BundleLoader<StaticTournamentPointer, TournamentBanner> {
public:
    // The former banner goes, even if the tournament has none.
    void Show(const StaticTournamentPointer& tournament, Callback<TournamentBanner&> onLoaded);

private:
    std::uint64_t GetFileId(const StaticTournamentPointer& tournament) const override;
    void SetupBundle(const StaticTournamentPointer&, TournamentBanner&) override {}
};

}  // namespace Velmora
