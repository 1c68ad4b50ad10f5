// Included by PanelsBodies.h alone.
#pragma once
#include "engine/content/Template.h"
#include "engine/platform/Application.h"
#include "framework/core/files/FileStorage.h"
#include "framework/ui/panels/CloseWithBackKey.h"
#include "framework/ui/panels/PanelsManager.h"
#include "framework/ui/templates/ResourceManager.h"

namespace Tessane {

// Runs each change to the screens as a queued request, and the bookkeeping lives in a stack of
// entries separate from the screen objects. Showing finds or loads the screen, records it on the
// stack, closes what the stack says must go and starts the animation. The end of an animation is
// itself queued; it switches replaced screens off, brings visibility into line and cleans up. A
// running count of showings tells such a late step whether its screen has been shown again
// meanwhile. The stack reads settings from the screens, so a screen must exist and have its
// settings before it is recorded.
template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::OnWake() {
    Listen<TabSwitchedDataSet<Kind>>(&PanelsManager::OnTabSwitched);
    Listen<DiskIsFullEventData>(&PanelsManager::OnDiskIsFull);
    _prefabs.Validate();
    for (const auto& child : _panelsRoot->Children()) {
        const Ref<Panel> panel = child->template Get<Panel>();
        if (!panel) continue;
        // Switched-off screens are registered too, so a later request finds them here instead of
        // loading a template. Only the active ones get a stack entry, in child order, so the last
        // active child counts as the top.
        _instantiatedPanels.push_back(panel);
        if (child->IsActive()) _panelsStack.Entries.push_back({panel->PanelTypeValue()});
    }
    PrintStack();
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::OnUpdate() {
    if (!Input::Current().KeyWentDown(Key::Escape) || !AndroidBackButtonCanBeUsed()) return;
    // What covers the screens keeps the key from them, as it keeps taps.
    const Seen* front = Display::Current().FrontMost({});
    if (front && !front->Element->Object().IsAtOrBelow(*_panelsRoot)) return;

    // The key goes to the first taker: something inside the top screen that closes with it, then
    // the top screen itself. Only with an empty stack, or with the first screen as its single
    // entry, does it lead to the question about closing the game.
    const std::vector<Kind> stack = BackStack();
    const Ref<Panel> top = stack.empty() ? nullptr : FindCurrentPanel(stack.back());
    if (top && CloseWithBackKey::CloseFrontMost(top->Object())) return;
    if (!stack.empty() && stack != std::vector{_firstPanel}) return top->OnAndroidBackButton();
    AskToCloseTheGame(Late([this] {
        _logger.Info("closing game");
        Application::Current().Quit();
    }));
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::OnDiskIsFull(const DiskIsFullEventData& event) {
    Services::Log().Exception(event.Exception);
}

// ---- One thing at a time. Animations that a request brings to their end call back in the middle of it.

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::InTurn(std::function<void()> request) {
    // The running request keeps its place at the front until the loop erases it, so a size above
    // one means that a loop further up the call chain will get to this one. A ShowPanel called
    // from a Setup thus makes the size 2 and returns at once; the outer loop carries it out next.
    _requests.push_back(std::move(request));
    if (_requests.size() > 1) return;
    for (; !_requests.empty(); _requests.erase(_requests.begin())) {
        Guard(std::move(_requests.front()));
        // A waiting screen gets its chance only when no other request is queued, and one at a
        // time, since showing it may start a load or open a popup that the next one must wait for.
        if (_requests.size() > 1 || _waitingPanels.empty() || !MayShowNow(_waitingPanels.front())) continue;
        _requests.push_back([this, entry = std::move(_waitingPanels.front())] { LoadAndOpen(entry); });
        _waitingPanels.erase(_waitingPanels.begin());
    }
}

// Wraps a step for an animation to call at its end. If that happens in the middle of a request,
// the step is queued behind it and never sees a half-changed stack.
template <class Kind, class Flags>
Callback<> PanelsManager<Kind, Flags>::LateInTurn(std::function<void()> request) {
    return Late([this, request = std::move(request)] { InTurn(request); });
}

// ---- Getting a screen

template <class Kind, class Flags>
auto PanelsManager<Kind, Flags>::FindCurrentPanel(Kind type) const -> Ref<Panel> {
    for (const Ref<Panel>& panel : _instantiatedPanels) {
        if (!panel)
            _logger.Error("null panel in instantiated panels");
        else if (panel->Type() == type)
            return panel;
    }
    return {};
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::PreloadPanel(Kind type, Callback<Ref<Panel>> onLoaded) {
    // A screen that exists is handed over within this call, with no frame in between, so callers
    // must be ready for the callback before PreloadPanel returns.
    if (const Ref<Panel> panel = FindCurrentPanel(type)) {
        Guard([&] { OnStartPanelLoading(type, true); });
        return onLoaded(panel);
    }
    const auto handOn = [this, type, onLoaded](const Ref<Panel>& panel) {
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
                                        // Two loads of the same type can be under way, for example
                                        // a preload and a show request. The first to arrive makes
                                        // the screen; the second finds it here, so there are not
                                        // two copies.
                                        const Ref<Panel> madeMeanwhile = FindCurrentPanel(type);
                                        handOn(madeMeanwhile ? madeMeanwhile : MakePanel(type, source));
                                    });
                                })));
}

template <class Kind, class Flags>
auto PanelsManager<Kind, Flags>::MakePanel(Kind type, const Template& source) -> Ref<Panel> {
    Ref<SceneObject> copy;
    if (source) Guard([&] { copy = ResourceManager::Instantiate(source, *_panelsRoot); });
    const Ref<Panel> panel = copy->template Get<Panel>();
    // The new screen is registered at once, so the next FindCurrentPanel returns it. A copy
    // without the Panel component is destroyed below, and the caller gets an empty reference.
    if (panel) return _instantiatedPanels.emplace_back(panel);
    _logger.Error("cannot find panel: " + NameOf(type));
    ResourceManager::Destroy(copy);
    return {};
}

// ---- Showing

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::ShowPanel(Kind type, PanelConfig config, int tabIndex) {
    InTurn([this, type, config = std::move(config), tabIndex] {
        // Checked when the request's turn comes, not when ShowPanel is called, so a load begun by
        // an earlier request in the queue also causes the skip.
        if (_loadingPanel.IsRunning())
            return _logger.Info("loading panel, skipping request to show panel " + NameOf(type));
        LoadAndOpen({static_cast<int>(type), config, tabIndex});
    });
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::ShowPanelWithoutFail(Kind type, PanelConfig config, int tabIndex) {
    // The request only joins the waiting list. The loop in InTurn looks at that list right after
    // each request, so with nothing in the way the screen is opened in the same call.
    InTurn([this, entry = PanelStackData{static_cast<int>(type), std::move(config), tabIndex}] {
        _waitingPanels.push_back(entry);
    });
}

template <class Kind, class Flags>
bool PanelsManager<Kind, Flags>::MayShowNow(const PanelStackData& entry) const {
    if (IsLoadingPanel()) return false;
    // A full-screen screen that is open does not hold the request back; an open popup does, until
    // it has left the stack.
    const Ref<Panel> open = _panelsStack.Topmost(entry.PanelType) ? PanelOf(entry.PanelType) : nullptr;
    return !open || open->Settings().IsFullScreen;
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::LoadAndOpen(const PanelStackData& entry) {
    const auto type = static_cast<Kind>(entry.PanelType);
    // The callback is tied to `_loadingPanel`, which is how ForceCloseAllPanels can drop the
    // showing while the loaded screen is still made and registered. It stops `_loadingPanel`
    // first, so requests that Setup or a listener queues are not refused as made during a load.
    PreloadPanel(type, Late(_loadingPanel, [this, type, entry](const Ref<Panel>& panel) {
                     _loadingPanel.Stop();
                     if (panel)
                         Guard([&] { Open(*panel, {panel->PanelTypeValue(), entry.PanelConfig, entry.TabIndex}); });
                     OnEndPanelLoading(type);
                 }));
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::Open(Panel& panel, const PanelStackData& entry) {
    // Must come before the stack is asked: the stack looks up the settings of screens through
    // FindCurrentPanel, and they depend on this config.
    panel.GenerateSettings(entry.PanelConfig);
    auto opening = _panelsStack.Open(entry, panel.Type() == _firstPanel && entry.TabIndex == _firstPanelTabIndex);
    if (!opening) return _logger.Info("same panel " + NameOf(panel.Type()) + ", skipping");

    SortPanels();
    panel.CloseAction = Late([this](Kind type, const std::function<void()>& lastWord) {
        InTurn([this, type, lastWord] {
            // This runs inside a request, so ClosePanel merely queues. `lastWord` therefore runs
            // while the screen is still on the stack, and whatever it requests comes after the
            // close.
            ClosePanel(type);  // takes the next turn
            if (lastWord) lastWord();
        });
    });
    // Screens that are already on their way out are left alone, or their hide animation would
    // start again and PanelClosedEvent would be raised twice.
    std::erase_if(opening->ToClose, [this](int type) { return PanelOf(type)->_isClosed; });
    for (const int type : opening->ToClose) ClosePanelInternal(PanelOf(type));
    AdditionalConfiguration(panel.Settings());
    panel.Guard([&] { panel.Setup(entry.PanelConfig, entry.TabIndex); });

    const Ref<Panel> replaced = opening->Replaced ? PanelOf(*opening->Replaced) : nullptr;
    // `_showings` is captured before ShowPanelInternal raises it. If it is 4 here, the new screen
    // gets 5; should the replaced one be shown again before the animation ends, it gets 6, which
    // is above 4, so it stays on and keeps its entries.
    ShowPanelInternal(panel, [this, replaced, showings = _showings] {
        if (SwitchOffUnlessShownSince(replaced, showings) && !replaced->Settings().CanBackToThisPanel)
            std::erase_if(_panelsStack.Entries, [&](const PanelStackData& recorded) {
                return recorded.PanelType == replaced->PanelTypeValue();
            });
        UpdatePanelsVisibility();
        CleanScreens();
    });
    PrintStack();
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::ShowAgain(const PanelStackData& entry, const Ref<Panel>& closed) {
    Panel& panel = *PanelOf(entry.PanelType);
    panel.Guard([&] { panel.Setup(entry.PanelConfig, entry.TabIndex); });
    _logger.Info("showing current panel: " + NameOf(panel.Type()));
    AdditionalConfiguration(panel.Settings());
    SortPanels();
    // The closed screen is switched off only when this one has finished its animation.
    // ClosePanelInternal leaves a full-screen screen active for that, so no gap appears between
    // the two.
    ShowPanelInternal(panel, [this, closed, showings = _showings] {
        SwitchOffUnlessShownSince(closed, showings);
        UpdatePanelsVisibility();
    });
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::ShowPanelInternal(Panel& panel, const std::function<void()>& onFinished) {
    _logger.Info("showing panel " + NameOf(panel.Type()));
    MarkShown(panel);
    // When no animation starts, the final step runs directly, within the current request, and so
    // before PanelOpenedEvent. With an animation it is queued and comes after the event.
    if (!panel.StartShowAnimation(LateInTurn(onFinished), false)) onFinished();
    Guard([&] { PanelOpenedEvent(panel); });
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::MarkShown(Panel& panel) {
    // The count only grows, so a number captured earlier is lower than that of any later showing.
    // Every path that starts a show animation must come through here, or a pending end of a hide
    // animation would switch the screen off again.
    panel._latestShowing = ++_showings;
    panel._isClosed = false;
}

// ---- Closing

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::ClosePanel(Kind typeToClose) {
    if (typeToClose == Kind{}) return;
    InTurn([this, typeToClose] {
        const std::string name = NameOf(typeToClose);
        // Tested before the type is looked at: with one entry left, nothing is closed, whichever
        // type was asked for.
        if (_panelsStack.Entries.size() == 1) {
            _logger.Info("last panel, not closing");
        } else if (const Ref<Panel> target = FindCurrentPanel(typeToClose); !target) {
            _logger.Info("panel to close is null: " + name + ", neglecting close");
        } else if (!_panelsStack.Topmost(target->PanelTypeValue())) {
            _logger.Info("panel to close is not on stack: " + name + ", neglecting close");
        } else {
            _logger.Info("closing panel: " + name);
            CloseOnStack(*target);
        }
        PrintStack();
    });
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::CloseOnStack(Panel& target) {
    const PanelStack::Closing closing = _panelsStack.Close(target.PanelTypeValue());
    for (const int type : closing.ToClose) {
        if (type != target.PanelTypeValue()) {
            ClosePanelInternal(PanelOf(type));
            PrintStack();
            continue;
        }
        // Done before the target begins to hide, so that a popup fades out over screens that are
        // already being shown.
        UpdatePanelsVisibility();
        if (!_panelsStack.Entries.empty())
            AdditionalConfiguration(PanelOf(_panelsStack.Entries.back().PanelType)->Settings());
        // The order is put right once more at the end of the hiding, since until then a fading
        // popup holds a place among the screens.
        ClosePanelInternal(&target, [this] { SortPanels(); });
    }
    if (closing.ToShowAgain) ShowAgain(*closing.ToShowAgain, &target);
}

// A full-screen screen stays on until the one that replaces it stands.
template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::ClosePanelInternal(const Ref<Panel>& panel, const std::function<void()>& onClose) {
    // A screen that is switched off already gets no animation and no event, and `onClose` is not
    // called.
    if (!panel || !panel->Object().IsActive()) return;
    Panel& closed = *panel;
    closed._isClosed = true;
    // A popup is switched off here unless it was reopened while fading: closed at count 7 and
    // shown again as 8, it stays on. CleanScreens merely queues, so the screen still exists when
    // PanelClosedEvent is raised below, even if there was no animation.
    const auto afterHide = [this, panel, onClose, showings = _showings] {
        if (!panel->Settings().IsFullScreen) SwitchOffUnlessShownSince(panel, showings);
        if (onClose) onClose();
        CleanScreens();
    };
    if (!closed.StartHideAnimation(LateInTurn(afterHide))) afterHide();
    Guard([&] { PanelClosedEvent(closed); });
}

template <class Kind, class Flags>
bool PanelsManager<Kind, Flags>::SwitchOffUnlessShownSince(const Ref<Panel>& panel, int showings) {
    if (!panel || panel->_latestShowing > showings) return false;
    panel->Object().SetActive(false);
    return true;
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::ForceCloseAllPanels() {
    InTurn([this] {
        // Both steps keep closed screens from coming back: the pending show callback is dropped,
        // and the waiting list is emptied before InTurn looks at it after this request.
        _loadingPanel.Stop();
        _waitingPanels.clear();
        for (const int type : _panelsStack.TypesFromTop())
            if (const Ref<Panel> panel = PanelOf(type); panel && panel->Object().SetActive(false) && !panel->_isClosed)
                Guard([&] { PanelClosedEvent(*panel); });
        // Those that were fading out, or waiting for their successor to stand.
        for (const Ref<Panel>& panel : std::vector(_instantiatedPanels))
            if (panel->_isClosed) panel->Object().SetActive(false);
        _panelsStack.Entries.clear();
        PrintStack();
    });
}

// ---- Tabs

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::OnTabSwitched(const TabSwitchedDataSet<Kind>& tabInfo) {
    InTurn([this, tabInfo] {
        if (tabInfo.PanelType != _firstPanel) {
            const PanelStackData* last = _panelsStack.Topmost(static_cast<int>(tabInfo.PanelType));
            // A tab change in another screen is recorded only if that screen is on the stack, as a
            // second entry with the same config, so that the way back leads through the former
            // tab. The config is passed by value, so it is copied before the push can move the
            // entries.
            if (last && last->TabIndex != tabInfo.TabIndex) AddTabEntry(tabInfo, last->PanelConfig);
            return;
        }
        // The first screen on its first tab is the starting point: there is nothing to go back to,
        // and an empty stack makes the back key ask about closing the game.
        if (tabInfo.TabIndex == _firstPanelTabIndex)
            _panelsStack.Entries.clear();
        else
            AddTabEntry(tabInfo, {});
        PrintStack();
    });
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::AddTabEntry(const TabSwitchedDataSet<Kind>& tabInfo, PanelConfig config) {
    _logger.Info("adding tab switch to " + NameOf(tabInfo.PanelType) +
                 " tab index: " + std::to_string(tabInfo.TabIndex));
    const Ref<Panel> panel = FindCurrentPanel(tabInfo.PanelType);
    if (!panel) return;
    panel->GenerateSettings(config);
    _panelsStack.Entries.push_back({panel->PanelTypeValue(), std::move(config), tabInfo.TabIndex});
    PrintStack();
}

// ---- Bringing the screens into line with the stack

// A popup that is still fading out is off the stack, and stays right over what it lies on.
template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::SortPanels() {
    std::vector<Ref<Panel>> panels;  // bottom first
    for (const int type : _panelsStack.TypesFromTop())
        if (const Ref<Panel> panel = PanelOf(type)) panels.insert(panels.begin(), panel);
    for (const auto& child : _panelsRoot->Children()) {
        const Ref<Panel> fading = child->template Get<Panel>();
        if (!fading || !child->IsActive() || fading->Settings().IsFullScreen) continue;
        if (std::ranges::count(panels, fading) > 0) continue;
        // Looks from the top down for the highest active screen that the popup lies over;
        // `below.base()` is the place right above it. With siblings A 0, popup 1 and C 2, where A
        // and C are on the stack, C is passed over and A found, which gives A, popup, C. If none
        // is found, the popup goes to the bottom.
        const auto below = std::find_if(panels.rbegin(), panels.rend(), [&](const Ref<Panel>& panel) {
            return panel->Object().IsActive() && panel->Object().SiblingIndex() < child->SiblingIndex();
        });
        panels.insert(below.base(), fading);
    }

    PanelOrder order;
    for (const Ref<Panel>& panel : panels) {
        // Moving starts with the bottom screen, so each next one lands above it and the last ends
        // in front. Sibling indexes change only here, after all the comparisons above.
        panel->Object().MoveToFront();
        order.emplace_back(panel->Type(), &panel->Settings());
    }
    AdditionalSorting(order);
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::UpdatePanelsVisibility() {
    bool isCovered = false;
    // Goes from the top down until something covers the rest. With a popup over full-screen A over
    // B, the popup and A are shown and B is hidden.
    for (const int type : _panelsStack.TypesFromTop()) {
        const Ref<Panel> panel = PanelOf(type);
        if (!panel) continue;
        if (isCovered) {
            panel->ChangeVisibility(false);
            continue;
        }
        // Where it is going counts, not what its animation shows just now.
        if (panel->_isClosed || (!panel->IsAnimating() && !panel->IsVisible())) {
            // A fresh number keeps the end of an earlier hide animation from switching the screen
            // off after it has come back.
            MarkShown(*panel);
            panel->StartShowAnimation({}, true);
        }
        isCovered = panel->Settings().IsFullScreen || panel->Settings().CoverWholeScreen;
        // What lies below is left as it is while the cover is still moving, since it can still be
        // seen around or through it.
        if (isCovered && panel->IsAnimating()) break;  // not yet: the end of its animation comes here again
    }
    PrintStack();
}

// After the running request: the screens that it has still to close are off the stack already.
template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::CleanScreens() {
    InTurn([this] {
        std::erase(_instantiatedPanels, Ref<Panel>());
        // Works on a copy, newest screen first, because destroying one takes it out of
        // `_instantiatedPanels` during the loop.
        const std::vector<Ref<Panel>> panels(_instantiatedPanels.rbegin(), _instantiatedPanels.rend());
        for (const Ref<Panel>& panel : panels) {
            if (!panel || _panelsStack.Topmost(panel->PanelTypeValue())) continue;
            if (KeepScreen(panel->Type())) {
                panel->Clean();
            } else {
                // Taken off the list before it is destroyed, so that FindCurrentPanel no longer
                // hands it out, not even to code that BeforeDestroy runs.
                std::erase(_instantiatedPanels, panel);
                panel->BeforeDestroy();
                ResourceManager::Destroy(&panel->Object());
            }
        }
    });
}

template <class Kind, class Flags>
std::vector<Kind> PanelsManager<Kind, Flags>::BackStack() const {
    std::vector<Kind> types;
    // A type can come up more than once, since a tab change adds an entry for a screen that is on
    // the stack already.
    for (const PanelStackData& entry : _panelsStack.Entries) types.push_back(static_cast<Kind>(entry.PanelType));
    return types;
}

template <class Kind, class Flags>
std::optional<PanelStackData> PanelsManager<Kind, Flags>::OpenedWith(Kind type) const {
    // Answers with a copy of the newest entry, so after a tab change it gives the latest recorded
    // tab, and later changes of the stack do not touch it.
    const PanelStackData* entry = _panelsStack.Topmost(static_cast<int>(type));
    return entry ? std::optional(*entry) : std::nullopt;
}

template <class Kind, class Flags>
void PanelsManager<Kind, Flags>::PrintStack() const {
    std::string lines;
    for (const Kind type : BackStack()) {
        const Ref<Panel> panel = FindCurrentPanel(type);
        const auto text = [&](bool value) { return !panel ? "null" : value ? "True" : "False"; };
        lines += NameOf(type) + " enabled: " + text(panel->Object().IsActive()) +
                 " visible: " + text(panel->IsVisible()) + "\n";
    }
    _logger.Info("STACK:\n" + lines);
}

}  // namespace Tessane
