#pragma once
#include "client/shell/panels/PanelType.h"
#include "game/model/gifts/Gifts.h"

namespace Velmora {

// One result at the end of a season: which hidden gifts it shows, on which screen, and whose trophy.
struct SeasonResult {
    PanelType Screen;
    Bridge::Gift::Group Rewards, Trophy;  // None: doesn't look for one
    bool IsGuild;
    std::optional<int> RankWhenMissing;
};

const SeasonResult& SeasonResultOn(PanelType screen);  // throws std::invalid_argument for another screen

}  // namespace Velmora
