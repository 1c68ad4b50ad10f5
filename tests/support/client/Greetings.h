// The popups that greet every player on the home screen, for fixtures that want to get past them. Whoever gives the
// local world another one adds its line to `Greetings`.
#pragma once
#include "client/season/league/SeasonStartInfoPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "client/shop/daily/DailyRewardsPanel.h"

#include <stdexcept>

namespace Velmora {

struct Greeting {
    PanelType Type;
    void (*Take)(GamePanel& popup) = [](GamePanel& popup) { popup.Close(); };  // in each frame, until it is closed
};

inline const Greeting Greetings[] = {
    {PanelType::SeasonStartInfo, [](GamePanel& popup) { static_cast<SeasonStartInfoPanel&>(popup).StartSeason(); }},
    {PanelType::DailyRewards, [](GamePanel& popup) { static_cast<DailyRewardsPanel&>(popup).Claim(); }},
    {PanelType::EventInfo},
    {PanelType::FlashOfferPopup},
    {PanelType::OfferInfoPopup},
};

// Takes them as they come, until none has been there for some frames. `step` plays one, and lets open requests end.
inline void TakeGreetings(const std::function<void()>& step) {
    constexpr int CalmFrames = 6, MostFrames = 900;
    for (int frame = 0, calm = 0; calm < CalmFrames; ++frame, ++calm) {
        if (frame == MostFrames) throw std::runtime_error("the greeting popups do not end");
        step();
        for (const Greeting& greeting : Greetings) {
            const Ref<GamePanel> popup = PanelsManager::GetShowedPanel(greeting.Type);
            if (popup) calm = 0;
            if (popup && !popup->IsClosed()) greeting.Take(*popup);
        }
    }
}

}  // namespace Velmora
