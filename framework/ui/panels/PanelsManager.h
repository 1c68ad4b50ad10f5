#pragma once
#include "framework/core/Services.h"
#include "framework/ui/panels/GamePanel.h"
#include "framework/ui/panels/PanelStack.h"
#include "framework/ui/panels/PanelsPrefabSettings.h"
#include "framework/ui/panels/TabSwitchNotifier.h"

namespace Engine {
class Template;
}

namespace Tessane {

struct DiskIsFullEventData;

// Owns all screens: loads them, stacks them, shows and closes them, and answers the back key. Screens that stand below
// `_panelsRoot` when it wakes are adopted.
//
// Requests never interleave. One that is made during another (from a Setup, a hook, a listener) is carried out as soon
// as that is done, before the outer call returns.
class PanelsManager : public Component {
public:
    using PanelData = PanelsPrefabSettings::PanelData;

    // A screen that has to be loaded comes in a later frame. Until then further requests to show one are dropped.
    void ShowPanel(PanelType type, PanelConfig config = {}, int tabIndex = 0);
    // Waits while a screen is being loaded or this popup is open, behind the requests that wait already.
    void ShowPanelWithoutFail(PanelType type, PanelConfig config = {}, int tabIndex = 0);
    // Also closes what lies over the screen. A full-screen screen under another one stays, and so does the only screen.
    void ClosePanel(PanelType typeToClose);
    // At once and without animations. A screen that is being loaded is kept when it comes, but not shown, and the
    // requests that wait are dropped.
    void ForceCloseAllPanels();
    void PreloadPanel(PanelType type, Callback<Ref<GamePanel>> onLoaded);  // missing: it could not be made

    Ref<GamePanel> FindCurrentPanel(PanelType type) const;             // shown or not
    std::vector<PanelType> BackStack() const;                          // bottom first
    std::optional<PanelStackData> OpenedWith(PanelType type) const;    // none: it is not on the stack
    bool IsLoadingPanel() const { return _loadingPanel.IsRunning(); }  // a request to show one would be dropped
    void AssignPanelPrefabs(const std::vector<PanelData>& prefabs) { _prefabs.AssignPrefabs(prefabs); }

    Event<GamePanel&> PanelOpenedEvent;  // both are raised when the animation has begun
    Event<GamePanel&> PanelClosedEvent;

protected:
    using PanelOrder = std::vector<std::pair<PanelType, const PanelSettings*>>;  // bottom first, each type once

    void OnWake() override;  // overrides call these
    void OnUpdate() override;

    virtual void OnTabSwitched(const TabSwitchedDataSet& tabInfo);
    virtual void OnDiskIsFull(const DiskIsFullEventData& event);
    virtual void OnStartPanelLoading(PanelType, bool /*inCache*/) {}  // only for a screen that is there already
    // Called at the end of each request to show a screen, even if none was shown, unless it was dropped or given up.
    virtual void OnEndPanelLoading(PanelType) {}
    virtual void AdditionalConfiguration(const PanelSettings&) {}  // of the screen that gets on top, before its Setup
    virtual void AdditionalSorting(const PanelOrder&) {}           // the screens have just been put in this order
    virtual bool KeepScreen(PanelType) const { return true; }      // false: destroyed once it is off the stack
    virtual void AskToCloseTheGame(Callback<> /*onClose*/) {}
    virtual bool AndroidBackButtonCanBeUsed() const { return true; }

    PanelType FirstPanel() const { return _firstPanel; }
    int FirstPanelTabIndex() const { return _firstPanelTabIndex; }
    const ILogger& Log() const { return _logger; }
    void PrintStack() const;

private:
    void InTurn(std::function<void()> request);
    Callback<> LateInTurn(std::function<void()> request);

    void LoadAndShow(const PanelStackData& entry);
    bool MayShowNow(const PanelStackData& entry) const;  // one that waits
    Ref<GamePanel> MakePanel(PanelType type, const Template& source);

    // A change of the stack, with all that it does to the screens.
    void PutOnStack(GamePanel& panel, const PanelStackData& entry);
    void TakeOffStack(GamePanel& target);
    void ComeBackTo(const PanelStackData& entry, const Ref<GamePanel>& closed);
    void AddTabEntry(const TabSwitchedDataSet& tabInfo, PanelConfig config);

    // One screen alone.
    void FadeIn(GamePanel& panel, const std::function<void()>& onFinished);
    void FadeOut(const Ref<GamePanel>& panel, const std::function<void()>& onClose = {});
    // Returns a function for the end of an animation. It switches the screen off; if the screen has been shown again
    // meanwhile, it does nothing and answers false.
    static std::function<bool()> SwitchOffLater(const Ref<GamePanel>& panel);

    // These bring the screens into line with the stack.
    void SortPanels();
    void UpdatePanelsVisibility();
    void CleanScreens();

    PanelType _firstPanel = Field("_firstPanel");
    int _firstPanelTabIndex = Field("_firstPanelTabIndex");
    PanelsPrefabSettings _prefabs = Field("_prefabs");
    Ref<SceneObject> _panelsRoot = Field("_panelsRoot", SameObject);

    const LoggerWrapper _logger = Services::Log("PANELS");
    std::vector<Ref<GamePanel>> _instantiatedPanels;
    PanelStack _panelsStack{[this](PanelType type) -> const PanelSettings* {
        const Ref<GamePanel> panel = FindCurrentPanel(type);
        return panel ? &panel->Settings() : nullptr;
    }};
    Latest _loadingPanel;                          // runs while a request to show a screen waits for it
    std::vector<std::function<void()>> _requests;  // the first is being carried out
    std::vector<PanelStackData> _waitingPanels;
};

}  // namespace Tessane
