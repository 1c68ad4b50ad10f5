// The offer of a newer version, which the player may put off.
#pragma once
#include "client/shell/panels/HomePopup.h"

namespace Velmora {

bool IsNewerThanClient(std::string_view version);  // false for a text that is no version

class UpdateAvailablePanel : public HomePopup {
public:
    PanelType Type() const override { return PanelType::UpdateAvailable; }
    void OpenStore();
    void OnRemindMeLater() { Close(); }
};

// Makes the offer at most once a day on each device.
class UpdateChecker : public HomePopupOpener {
public:
    static constexpr std::int64_t DAY_IN_SECONDS = 86400;

    void OpenPopup(Callback<bool> onOpen, Callback<> onClose) override;
    static void TryShowUpdatePanel(const Callback<bool>& onOpen, Callback<> onClose);  // goes by what the root knows
};

}  // namespace Velmora
