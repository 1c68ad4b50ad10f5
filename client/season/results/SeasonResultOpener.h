#pragma once
#include "client/shell/panels/HomePopup.h"

namespace Velmora {

// Opens one screen of SeasonResults when a gift for it waits, with the newest.
class SeasonResultOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override;

private:
    PanelType _screen = Field("_screen");
};

// Sums up the results of battles that nobody claimed before their season ended.
class SeasonBattlesRewardsPopupOpener : public HomePopupOpener {
public:
    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override;
};

}  // namespace Velmora
