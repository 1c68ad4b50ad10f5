#pragma once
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
// `_panelsRoot` when it wakes are adopted. TPanelType is an enumeration with names, whose 0 means no screen.
//
// Requests never interleave. One that is made during another (from a Setup, a hook, a listener) is carried out as soon
// as that is done, before the outer call returns. The bodies are in PanelsBodies.h.
template <class TPanelType, class TPanelSettings>
class PanelsManager : public Component {
public:
    using Panel = Tessane::GamePanel<TPanelType, TPanelSettings>;
    using PanelData = typename PanelsPrefabSettings<TPanelType>::PanelData;

    // A screen that has to be loaded comes in a later frame. Until then further requests to show one are dropped.
    void ShowPanel(TPanelType type, PanelConfig config = {}, int tabIndex = 0);
    // Waits instead, behind those that wait already: while a screen is being loaded, and while this popup is open.
    void ShowPanelWithoutFail(TPanelType type, PanelConfig config = {}, int tabIndex = 0);
    void ClosePanel(TPanelType typeToClose);  // and what lies over it; never the only one
    // At once and without animations. A screen that is being loaded is kept when it comes, but not shown, and the
    // requests that wait are dropped.
    void ForceCloseAllPanels();
    void PreloadPanel(TPanelType type, Callback<Ref<Panel>> onLoaded);  // missing: it could not be made

    Ref<Panel> FindCurrentPanel(TPanelType type) const;                // shown or not
    std::vector<TPanelType> BackStack() const;                         // bottom first
    std::optional<PanelStackData> OpenedWith(TPanelType type) const;   // none: it is not on the stack
    bool IsLoadingPanel() const { return _loadingPanel.IsRunning(); }  // a request to show one would be dropped
    void AssignPanelPrefabs(const std::vector<PanelData>& prefabs) { _prefabs.AssignPrefabs(prefabs); }

    Event<Panel&> PanelOpenedEvent;  // both when the animation has begun
    Event<Panel&> PanelClosedEvent;

protected:
    using PanelOrder = std::vector<std::pair<TPanelType, const TPanelSettings*>>;  // bottom first, each type once

    void OnWake() override;  // overrides call these
    void OnUpdate() override;

    virtual void OnTabSwitched(const TabSwitchedDataSet<TPanelType>& tabInfo);
    virtual void OnDiskIsFull(const DiskIsFullEventData& event);
    virtual void OnStartPanelLoading(TPanelType, bool /*inCache*/) {}  // only for a screen that is there already
    // Ends each request to show a screen that was neither dropped nor given up, whether it showed one or not.
    virtual void OnEndPanelLoading(TPanelType) {}
    virtual void AdditionalConfiguration(const TPanelSettings&) {}  // of the screen that gets on top, before its Setup
    virtual void AdditionalSorting(const PanelOrder&) {}            // the screens have just been put in this order
    virtual bool KeepScreen(TPanelType) const { return true; }      // false: destroyed once it is off the stack
    virtual void AskToCloseTheGame(Callback<> /*onClose*/) {}
    virtual bool AndroidBackButtonCanBeUsed() const { return true; }

    TPanelType FirstPanel() const { return _firstPanel; }
    int FirstPanelTabIndex() const { return _firstPanelTabIndex; }
    const ILogger& Log() const { return _logger; }
    void PrintStack() const;

private:
    void InTurn(std::function<void()> request);
    Callback<> LateInTurn(std::function<void()> request);

    Ref<Panel> MakePanel(TPanelType type, const Template& source);
    Ref<Panel> PanelOf(int type) const { return FindCurrentPanel(static_cast<TPanelType>(type)); }

    void LoadAndOpen(const PanelStackData& entry);
    bool MayShowNow(const PanelStackData& entry) const;
    void Open(Panel& panel, const PanelStackData& entry);
    void CloseOnStack(Panel& target);
    void ShowAgain(const PanelStackData& entry, const Ref<Panel>& closed);
    void AddTabEntry(const TabSwitchedDataSet<TPanelType>& tabInfo, PanelConfig config);

    void ShowPanelInternal(Panel& panel, const std::function<void()>& onFinished);
    void ClosePanelInternal(const Ref<Panel>& panel, const std::function<void()>& onClose = {});
    void MarkShown(Panel& panel);
    bool SwitchOffUnlessShownSince(const Ref<Panel>& panel, int showings);

    void SortPanels();
    void UpdatePanelsVisibility();
    void CleanScreens();

    TPanelType _firstPanel = Field("_firstPanel");
    int _firstPanelTabIndex = Field("_firstPanelTabIndex");
    PanelsPrefabSettings<TPanelType> _prefabs = Field("_prefabs");
    Ref<SceneObject> _panelsRoot = Field("_panelsRoot", SameObject);

    const LoggerWrapper _logger = Services::Log("PANELS");
    std::vector<Ref<Panel>> _instantiatedPanels;
    PanelStack _panelsStack{[this](int type) -> const PanelSettings* {
        const Ref<Panel> panel = PanelOf(type);
        return panel ? &panel->Settings() : nullptr;
    }};
    int _showings = 0;     // of all screens so far: tells an animation's end what has been shown since it began
    Latest _loadingPanel;  // the request to show a screen that has not got it yet
    std::vector<std::function<void()>> _requests;  // the first is being carried out
    std::vector<PanelStackData> _waitingPanels;
};

}  // namespace Tessane
