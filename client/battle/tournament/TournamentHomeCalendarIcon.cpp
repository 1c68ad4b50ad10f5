/*
 * A home icon that opens the calendar of tournament battles and takes its picture from the
 * calendar icon's asset id.
 */
#include "client/battle/tournament/TournamentHomeIconBase.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"

namespace Velmora {

class TournamentHomeCalendarIcon final : public TournamentHomeIconBase {
public:
    void Enter() {
        // Tournament is what the last Refresh found. Without one, Enter does nothing.
        if (Tournament) PanelsManager::Show(PanelType::TournamentBattlesCalendar);
    }

private:
    std::uint64_t AssetId(const Bridge::StaticTournament& entry) const override {
        return entry.HomeCalendarIconAssetId.Value;
    }
};

static const Registered<TournamentHomeCalendarIcon> registered{{"Enter", &TournamentHomeCalendarIcon::Enter}};

}  // namespace Velmora
