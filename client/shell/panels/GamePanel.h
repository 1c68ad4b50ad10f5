#pragma once
#include "client/shell/panels/PanelType.h"
#include "framework/ui/panels/GamePanel.h"

namespace Velmora {

// Stands beside a screen, on the same object. When it answers false, the screen opens without the bottom menu.
class ShowBottomMenuCondition : public Component {
public:
    virtual bool GetCondition(const PanelConfig& config) const = 0;
};

// Adds the overlays that a screen wants. A full-screen screen switches the others off; a popup leaves them as they are.
class GamePanelSettings : public PanelSettings {
public:
    void GenerateSettings(const PanelConfig& config, const Component& panel) override;

    bool ShowsTopMenu = false;
    bool ShowsBottomMenu = false;
    bool ShowsChatNotifier = false;

private:
    bool _showsTopMenu = Field("_showsTopMenu", false);
    bool _showsBottomMenu = Field("_showsBottomMenu", false);
    bool _showsChatNotifier = Field("_showsChatNotifier", false);
};

// The base of the game's screens. PanelsManager::Show opens one.
class GamePanel : public Tessane::GamePanel {
public:
    GamePanel() : Tessane::GamePanel(std::make_unique<GamePanelSettings>(Field("_settings").As<GamePanelSettings>())) {}

    PanelType Type() const override = 0;
    const GamePanelSettings& Settings() const {
        return static_cast<const GamePanelSettings&>(Tessane::GamePanel::Settings());
    }
    virtual void RequestRefreshedData();  // after a reload, while it is open: ask the server again
    virtual bool ShouldPlayMusic() const { return true; }

    void SendBiClickMessage(const std::string& playerClick);  // for the server's statistics

protected:
    // Closes the screen when its time ends, but not before the player has closed what lies over it. If the time has
    // passed already, the screen stays open, and answers a tap as for anything that has ended.
    void CloseAt(std::int64_t timestamp);
    void CloseWhenOnTop() { RunUntilDisabled(_closing, WaitAndClose(0)); }  // once nothing lies over it

    Routine GenerateShowTween() override;
    Routine GenerateHideTween() override;

private:
    Routine WaitAndClose(std::int64_t timestamp);

    Ref<TweenAnimation> _showAnimation = Field("_showAnimation", Optional);
    Ref<TweenAnimation> _hideAnimation = Field("_hideAnimation", Optional);
    Latest _closing;
};

}  // namespace Velmora
