/*
 * Opens, closes and destroys screens, and keeps what is seen in line with the stack. Requests to
 * show or close pass through one queue, so that one ends before the next begins, and the ends of
 * animations enter the same queue. Showing goes from finding or loading the screen to its stack
 * entry, its setup and its fade-in. Closing takes the entries off first, then fades their screens
 * out and sets up the one to come back to. Screens that are off the stack are emptied or destroyed
 * in a later turn.
 */
#include "framework/ui/panels/PanelsManager.h"

#include "engine/canvas/Display.h"
#include "engine/canvas/Graphic.h"
#include "engine/content/Template.h"
#include "engine/platform/Application.h"
#include "framework/core/files/FileStorage.h"
#include "framework/ui/panels/CloseWithBackKey.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Tessane {

void PanelsManager::OnWake() {
    Listen<TabSwitchedDataSet>(&PanelsManager::OnTabSwitched);
    Listen<DiskIsFullEventData>(&PanelsManager::OnDiskIsFull);
    _prefabs.Validate();
    // Screens that already stand below the root are taken over. The active ones enter the stack in
    // child order, so the last is on top.
    for (const auto& child : _panelsRoot->Children()) {
        const Ref<GamePanel> panel = child->Get<GamePanel>();
        if (!panel) continue;
        _instantiatedPanels.push_back(panel);
        if (child->IsActive()) _panelsStack.Entries.push_back({panel->Type()});
    }
    PrintStack();
}

void PanelsManager::OnUpdate() {
    if (!Input::Current().KeyWentDown(Key::Escape) || !AndroidBackButtonCanBeUsed()) return;
    // What covers the screens keeps the key from them, as it keeps taps.
    const Seen* front = Display::Current().FrontMost({});
    if (front && !front->Element->Object().IsAtOrBelow(*_panelsRoot)) return;

    // The key goes first to an open list or menu in the top screen, then to that screen, and last
    // to the question whether to quit. The question comes when the stack is empty or holds just
    // one entry, of the first screen.
    const std::vector<PanelType> stack = BackStack();
    const Ref<GamePanel> top = stack.empty() ? nullptr : FindCurrentPanel(stack.back());
    if (top && CloseWithBackKey::CloseFrontMost(top->Object())) return;
    if (!stack.empty() && stack != std::vector{_firstPanel}) return top->OnAndroidBackButton();
    AskToCloseTheGame(Late([this] {
        _logger.Info("closing game");
        Application::Current().Quit();
    }));
}

void PanelsManager::OnDiskIsFull(const DiskIsFullEventData& event) { Services::Log().Exception(event.Exception); }

// ---- One thing at a time. Animations that a request brings to their end call back in the middle of it.

void PanelsManager::InTurn(std::function<void()> request) {
    // The entry stays at the front while its request runs, so a request made meanwhile finds more
    // than one and only joins the queue. If A asks for B and C, A runs to its end, then B, then C.
    _requests.push_back(std::move(request));
    if (_requests.size() > 1) return;
    for (; !_requests.empty(); _requests.erase(_requests.begin())) {
        Guard(std::move(_requests.front()));
        // A waiting screen gets its turn only when nothing else is queued. Only the first in line
        // is tried: while it can't be shown, those behind it wait too.
        if (_requests.size() > 1 || _waitingPanels.empty() || !MayShowNow(_waitingPanels.front())) continue;
        _requests.push_back([this, entry = std::move(_waitingPanels.front())] { LoadAndShow(entry); });
        _waitingPanels.erase(_waitingPanels.begin());
    }
}

// Makes the end of an animation a request of its own, so that it can't change the stack halfway
// through another one.
Callback<> PanelsManager::LateInTurn(std::function<void()> request) {
    return Late([this, request = std::move(request)] { InTurn(request); });
}

// ---- Getting a screen

Ref<GamePanel> PanelsManager::FindCurrentPanel(PanelType type) const {
    for (const Ref<GamePanel>& panel : _instantiatedPanels) {
        if (!panel)
            _logger.Error("null panel in instantiated panels");
        else if (panel->Type() == type)
            return panel;
    }
    return {};
}

// The callback comes at once for a screen that exists or has no path, otherwise in a later turn.
// It gets null when no screen could be made.
void PanelsManager::PreloadPanel(PanelType type, Callback<Ref<GamePanel>> onLoaded) {
    if (const Ref<GamePanel> panel = FindCurrentPanel(type)) {
        Guard([&] { OnStartPanelLoading(type, true); });
        return onLoaded(panel);
    }
    const auto handOn = [this, type, onLoaded](const Ref<GamePanel>& panel) {
        if (!panel) _logger.Error("Could not find panel of type: " + NameOf(type));
        onLoaded(panel);
    };
    const std::string path = _prefabs.GetPanelAssetPath(type);
    if (path.empty()) {
        _logger.Error("cannot find panel prefab resource path", {NameOf(type)});
        return handOn({});
    }
    _logger.Info("loading panel from resources: " + path);
    Run(Template::LoadNextFrame(path, Late([this, type, handOn](const Template& source) {
                                    InTurn([this, type, handOn, source] {
                                        // Loading takes until a later frame, and another request
                                        // may have made this screen by then. Using that one avoids
                                        // a second copy of the type.
                                        const Ref<GamePanel> madeMeanwhile = FindCurrentPanel(type);
                                        handOn(madeMeanwhile ? madeMeanwhile : MakePanel(type, source));
                                    });
                                })));
}

Ref<GamePanel> PanelsManager::MakePanel(PanelType type, const Template& source) {
    Ref<SceneObject> copy;
    if (source) Guard([&] { copy = ResourceManager::Instantiate(source, *_panelsRoot); });
    const Ref<GamePanel> panel = copy->Get<GamePanel>();
    if (panel) return _instantiatedPanels.emplace_back(panel);
    _logger.Error("cannot find panel: " + NameOf(type));
    ResourceManager::Destroy(copy);
    return {};
}

// ---- Showing

void PanelsManager::ShowPanel(PanelType type, PanelConfig config, int tabIndex) {
    InTurn([this, type, config = std::move(config), tabIndex] {
        // The request is dropped, not delayed, while another screen loads; ShowPanelWithoutFail
        // puts its request in the waiting line instead.
        if (IsLoadingPanel()) return _logger.Info("loading panel, skipping request to show panel " + NameOf(type));
        LoadAndShow({type, config, tabIndex});
    });
}

void PanelsManager::ShowPanelWithoutFail(PanelType type, PanelConfig config, int tabIndex) {
    InTurn([this, entry = PanelStackData{type, std::move(config), tabIndex}] { _waitingPanels.push_back(entry); });
}

// A popup that is open has to be closed first: opening it again would be skipped, or would only
// move its entry. An open full-screen screen doesn't hold the request back.
bool PanelsManager::MayShowNow(const PanelStackData& entry) const {
    if (IsLoadingPanel()) return false;
    const Ref<GamePanel> open = _panelsStack.Topmost(entry.PanelType) ? FindCurrentPanel(entry.PanelType) : nullptr;
    return !open || open->Settings().IsFullScreen;
}

void PanelsManager::LoadAndShow(const PanelStackData& entry) {
    const PanelType type = entry.PanelType;
    PreloadPanel(type, Late(_loadingPanel, [this, type, entry](const Ref<GamePanel>& panel) {
                     _loadingPanel.Stop();
                     if (panel) Guard([&] { PutOnStack(*panel, {panel->Type(), entry.PanelConfig, entry.TabIndex}); });
                     OnEndPanelLoading(type);
                 }));
}

void PanelsManager::PutOnStack(GamePanel& panel, const PanelStackData& entry) {
    // This comes before the stack is asked, because the stack decides by these flags whether the
    // screen opens as full-screen or as a popup.
    panel.GenerateSettings(entry.PanelConfig);
    auto opening = _panelsStack.Open(entry, panel.Type() == _firstPanel && entry.TabIndex == _firstPanelTabIndex);
    if (!opening) return _logger.Info("same panel " + NameOf(panel.Type()) + ", skipping");

    SortPanels();
    panel.CloseAction = Late([this](PanelType type, const std::function<void()>& lastWord) {
        InTurn([this, type, lastWord] {
            ClosePanel(type);  // takes the next turn
            if (lastWord) lastWord();
        });
    });
    // Screens further down were closed already when the one above them opened.
    std::erase_if(opening->ToClose, [this](PanelType type) { return FindCurrentPanel(type)->IsClosed(); });
    for (const PanelType type : opening->ToClose) FadeOut(FindCurrentPanel(type));
    AdditionalConfiguration(panel.Settings());
    panel.Guard([&] { panel.Setup(entry.PanelConfig, entry.TabIndex); });

    // The replaced screen stays on until the new one stands, and then goes unless it has been shown again. A late turn
    // of its pages may have put it back on the stack: that entry goes too.
    const Ref<GamePanel> replaced = opening->Replaced ? FindCurrentPanel(*opening->Replaced) : nullptr;
    // SwitchOffLater notes the showings of the replaced screen now, before the animation. If that
    // screen is shown again meanwhile, it is left on and keeps its entries.
    FadeIn(panel, [this, replaced, switchOff = SwitchOffLater(replaced)] {
        if (switchOff() && !replaced->Settings().CanBackToThisPanel)
            std::erase_if(_panelsStack.Entries,
                          [&](const PanelStackData& recorded) { return recorded.PanelType == replaced->Type(); });
        UpdatePanelsVisibility();
        CleanScreens();
    });
    PrintStack();
}

void PanelsManager::ComeBackTo(const PanelStackData& entry, const Ref<GamePanel>& closed) {
    GamePanel& panel = *FindCurrentPanel(entry.PanelType);
    panel.Guard([&] { panel.Setup(entry.PanelConfig, entry.TabIndex); });
    _logger.Info("showing current panel: " + NameOf(panel.Type()));
    AdditionalConfiguration(panel.Settings());
    SortPanels();
    FadeIn(panel, [this, switchOff = SwitchOffLater(closed)] {
        switchOff();
        UpdatePanelsVisibility();
    });
}

void PanelsManager::FadeIn(GamePanel& panel, const std::function<void()>& onFinished) {
    _logger.Info("showing panel " + NameOf(panel.Type()));
    // False means no animation and no callback, so the end is handled here, before the event goes
    // out. With an animation, the event goes out while it still runs.
    if (!panel.StartShowAnimation(LateInTurn(onFinished), false)) onFinished();
    Guard([&] { PanelOpenedEvent(panel); });
}

// ---- Closing

void PanelsManager::ClosePanel(PanelType typeToClose) {
    if (typeToClose == PanelType{}) return;
    InTurn([this, typeToClose] {
        const std::string name = NameOf(typeToClose);
        // A single entry is kept, whichever type was asked for. The later check that the target is
        // on the stack is needed too, because PanelStack::Close relies on it.
        if (_panelsStack.Entries.size() == 1) {
            _logger.Info("last panel, not closing");
        } else if (const Ref<GamePanel> target = FindCurrentPanel(typeToClose); !target) {
            _logger.Info("panel to close is null: " + name + ", neglecting close");
        } else if (!_panelsStack.Topmost(target->Type())) {
            _logger.Info("panel to close is not on stack: " + name + ", neglecting close");
        } else {
            _logger.Info("closing panel: " + name);
            TakeOffStack(*target);
        }
        PrintStack();
    });
}

void PanelsManager::TakeOffStack(GamePanel& target) {
    // The entries go before any screen is touched, because the visibility update below must see
    // only what remains.
    const PanelStack::Closing closing = _panelsStack.Close(target.Type());
    for (const PanelType type : closing.ToClose) {
        if (type == target.Type()) {
            UpdatePanelsVisibility();  // what lies below must be seen while this one fades
            const Ref<GamePanel> newTop =
                _panelsStack.Entries.empty() ? nullptr : FindCurrentPanel(_panelsStack.Entries.back().PanelType);
            if (newTop) AdditionalConfiguration(newTop->Settings());
            FadeOut(&target, [this] { SortPanels(); });
        } else {  // it lay over the target
            FadeOut(FindCurrentPanel(type));
            PrintStack();
        }
    }
    if (closing.ToShowAgain) ComeBackTo(*closing.ToShowAgain, &target);
}

// A full-screen screen stays on until the one that replaces it stands.
void PanelsManager::FadeOut(const Ref<GamePanel>& panel, const std::function<void()>& onClose) {
    if (!panel || !panel->Object().IsActive()) return;
    GamePanel& closed = *panel;
    // The showings are noted before the hide starts. A full-screen screen is left on here; the end
    // of its successor's fade-in switches it off.
    const auto afterHide = [this, panel, onClose, switchOff = SwitchOffLater(panel)] {
        if (!panel->Settings().IsFullScreen) switchOff();
        if (onClose) onClose();
        CleanScreens();
    };
    if (!closed.StartHideAnimation(LateInTurn(afterHide))) afterHide();
    Guard([&] { PanelClosedEvent(closed); });
}

// The returned function switches the screen off only if it hasn't been shown since. With 3
// showings noted and 4 at the call, it does nothing and answers false; with 3 still, the screen
// goes off and the answer is true.
std::function<bool()> PanelsManager::SwitchOffLater(const Ref<GamePanel>& panel) {
    return [panel, showings = panel ? panel->_showings : 0] {
        if (!panel || panel->_showings != showings) return false;
        panel->Object().SetActive(false);
        return true;
    };
}

void PanelsManager::ForceCloseAllPanels() {
    InTurn([this] {
        // The load and the waiting screens go first, or they would open later on the cleared
        // stack.
        _loadingPanel.Stop();
        _waitingPanels.clear();
        // Each type comes once, so a screen with several tab entries is announced once. One that
        // was closed before had its event when its fade-out began.
        for (const PanelType type : _panelsStack.TypesFromTop())
            if (const Ref<GamePanel> panel = FindCurrentPanel(type);
                panel && panel->Object().SetActive(false) && !panel->IsClosed())
                Guard([&] { PanelClosedEvent(*panel); });
        // Some were closed already, but still fading out, or on until their successor stood.
        for (const Ref<GamePanel>& panel : std::vector(_instantiatedPanels))
            if (panel->IsClosed()) panel->Object().SetActive(false);
        _panelsStack.Entries.clear();
        PrintStack();
    });
}

// ---- Tabs

void PanelsManager::OnTabSwitched(const TabSwitchedDataSet& tabInfo) {
    InTurn([this, tabInfo] {
        if (tabInfo.PanelType != _firstPanel) {
            // Shop, opened on tab 0 and switched to tab 2, has two entries. When a full-screen
            // screen above it closes, the upper entry brings it back on tab 2.
            const PanelStackData* last = _panelsStack.Topmost(tabInfo.PanelType);
            if (last && last->TabIndex != tabInfo.TabIndex) AddTabEntry(tabInfo, last->PanelConfig);
            return;
        }
        if (tabInfo.TabIndex == _firstPanelTabIndex)
            _panelsStack.Entries.clear();  // home itself needs no entry: there is nothing to go back to
        else
            AddTabEntry(tabInfo, {});
        PrintStack();
    });
}

// `config` has to be a value: it can come from an entry of the same vector, which push_back may
// reallocate.
void PanelsManager::AddTabEntry(const TabSwitchedDataSet& tabInfo, PanelConfig config) {
    _logger.Info("adding tab switch to " + NameOf(tabInfo.PanelType) +
                 " tab index: " + std::to_string(tabInfo.TabIndex));
    const Ref<GamePanel> panel = FindCurrentPanel(tabInfo.PanelType);
    if (!panel) return;
    panel->GenerateSettings(config);
    _panelsStack.Entries.push_back({panel->Type(), std::move(config), tabInfo.TabIndex});
    PrintStack();
}

// ---- Bringing the screens into line with the stack

// A popup that is still fading out is off the stack, and stays right over what it lies on.
void PanelsManager::SortPanels() {
    std::vector<Ref<GamePanel>> panels;  // bottom first
    for (const PanelType type : _panelsStack.TypesFromTop())
        if (const Ref<GamePanel> panel = FindCurrentPanel(type)) panels.insert(panels.begin(), panel);
    for (const auto& child : _panelsRoot->Children()) {
        const Ref<GamePanel> fading = child->Get<GamePanel>();
        if (!fading || !child->IsActive() || fading->Settings().IsFullScreen) continue;
        if (std::ranges::count(panels, fading) > 0) continue;
        // The popup goes right after the highest active screen that stands before it among the
        // children. With Home at 0, the fading Gift at 1 and Shop at 2, the list becomes Home,
        // Gift, Shop. If there is no such screen, it goes to the bottom.
        const auto below = std::find_if(panels.rbegin(), panels.rend(), [&](const Ref<GamePanel>& panel) {
            return panel->Object().IsActive() && panel->Object().SiblingIndex() < child->SiblingIndex();
        });
        panels.insert(below.base(), fading);
    }

    PanelOrder order;
    for (const Ref<GamePanel>& panel : panels) {
        // The positions were read above, before anything moves. Going from the bottom up leaves
        // the last screen of the list front-most.
        panel->Object().MoveToFront();
        order.emplace_back(panel->Type(), &panel->Settings());
    }
    AdditionalSorting(order);
}

// Walks down from the top, shows screens until one covers the rest, and hides those below it. With
// Home, a full-screen Shop and the popup Gift, Gift and Shop are shown and Home is hidden. While
// Shop is still animated, Home is left as it is.
void PanelsManager::UpdatePanelsVisibility() {
    bool isCovered = false;
    for (const PanelType type : _panelsStack.TypesFromTop()) {
        const Ref<GamePanel> panel = FindCurrentPanel(type);
        if (!panel) continue;
        if (isCovered) {
            // The object stays switched on, so a later walk can show the screen again once nothing
            // covers it.
            panel->ChangeVisibility(false);
            continue;
        }
        // While a screen is animated, it counts where the animation leads, not what can be seen just now.
        if (panel->IsClosed() || (!panel->IsAnimating() && !panel->IsVisible())) panel->StartShowAnimation({}, true);
        isCovered = panel->Settings().IsFullScreen || panel->Settings().CoverWholeScreen;
        if (isCovered && panel->IsAnimating()) break;  // not yet: the end of its animation comes here again
    }
    PrintStack();
}

// It waits for the end of the running request, which may still have to close screens that are off the stack already.
void PanelsManager::CleanScreens() {
    InTurn([this] {
        std::erase(_instantiatedPanels, Ref<GamePanel>());
        // Newest first, and from a copy, because the loop takes screens out of the list itself.
        const std::vector<Ref<GamePanel>> panels(_instantiatedPanels.rbegin(), _instantiatedPanels.rend());
        for (const Ref<GamePanel>& panel : panels) {
            if (!panel || _panelsStack.Topmost(panel->Type())) continue;
            if (KeepScreen(panel->Type())) {
                panel->Clean();
            } else {
                std::erase(_instantiatedPanels, panel);
                // A hide may still be running, and has to stop before its object goes.
                panel->BeforeDestroy();
                ResourceManager::Destroy(&panel->Object());
            }
        }
    });
}

std::vector<PanelType> PanelsManager::BackStack() const {
    std::vector<PanelType> types;
    for (const PanelStackData& entry : _panelsStack.Entries) types.push_back(entry.PanelType);
    return types;
}

// The entry is copied, so the answer stays valid when the stack changes.
std::optional<PanelStackData> PanelsManager::OpenedWith(PanelType type) const {
    const PanelStackData* entry = _panelsStack.Topmost(type);
    return entry ? std::optional(*entry) : std::nullopt;
}

void PanelsManager::PrintStack() const {
    std::string lines;
    for (const PanelType type : BackStack()) {
        const Ref<GamePanel> panel = FindCurrentPanel(type);
        const auto text = [&](bool value) { return !panel ? "null" : value ? "True" : "False"; };
        lines += NameOf(type) + " enabled: " + text(panel->Object().IsActive()) +
                 " visible: " + text(panel->IsVisible()) + "\n";
    }
    _logger.Info("STACK:\n" + lines);
}

}  // namespace Tessane
