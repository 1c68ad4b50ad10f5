#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/panels/PanelsManager.h"

namespace Velmora {

using TabSwitchedEventData = TabSwitchedDataSet;

class ScreenFlow;

// The game's screens, with the top bar, the bottom menu and the chat notifier among them. It is a service as soon as it
// wakes. Its ScreenFlow decides which screen answers which state of the game.
//
//     PanelsManager::Show(PanelType::Guild, GuildPanel::Config{.GuildId = id});
class PanelsManager : public Tessane::PanelsManager {
public:
    using Panel = Tessane::GamePanel;  // what the events hand over

    PanelsManager();
    ~PanelsManager() override;

    // Without a manager these do nothing. A request is dropped while another screen is being loaded.
    static void Show(PanelType type, int tabIndex = 0);
    static void Show(PanelType type, PanelConfig config);
    // For a screen that the player has not asked for and must not miss. Such requests wait for their turn, in the order
    // in which they came. A restart, a maintenance or a required update drops them.
    static void ShowWithoutFail(PanelType type, PanelConfig config = {}, int tabIndex = 0);

    // Finds the screen whether it is shown or not.
    Ref<GamePanel> FindCurrentPanel(PanelType type) const { return Base::FindCurrentPanel(type).As<GamePanel>(); }
    template <class Screen = GamePanel>  // missing unless it is switched on and of that class
    static Ref<Screen> GetShowedPanel(PanelType type) {
        return dynamic_cast<Screen*>(FindShowed(type));
    }

    void Close(int amount);  // screens from the top, but not `Main` or what lies below it

protected:
    void OnWake() override;
    void OnDiskIsFull(const DiskIsFullEventData& event) override;
    void OnStartPanelLoading(PanelType type, bool inCache) override;
    void OnEndPanelLoading(PanelType type) override;
    void AdditionalConfiguration(const PanelSettings& settings) override;
    void AdditionalSorting(const PanelOrder& order) override;
    bool KeepScreen(PanelType type) const override;
    void AskToCloseTheGame(Callback<> onClose) override;
    bool AndroidBackButtonCanBeUsed() const override;

private:
    friend class ScreenFlow;
    using Base = Tessane::PanelsManager;
    struct Overlay {
        Ref<SceneObject> Object;
        bool GamePanelSettings::*Flag;
        // Every screen of the game has GamePanelSettings, so the cast is safe.
        bool IsWantedBy(const PanelSettings& settings) const {
            return static_cast<const GamePanelSettings&>(settings).*Flag;
        }
    };

    static GamePanel* FindShowed(PanelType type);
    static bool IsTutorialManagerIdle();      // false without one
    std::array<Overlay, 3> Overlays() const;  // the lowest first
    void RefreshPanels();

    Ref<SceneObject> _topMenu = Field("_topMenu", Optional);
    Ref<SceneObject> _bottomMenu = Field("_bottomMenu", Optional);
    Ref<SceneObject> _chatNotifier = Field("_chatNotifier", Optional);

    std::unique_ptr<ScreenFlow> _flow;
    bool _wasDiskFull = false;
};

}  // namespace Velmora
