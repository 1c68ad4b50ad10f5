/*
 * Keeps the order of the open screens and works out what an opening or closing means for the
 * others. Whether a type is full-screen is asked anew at each step, so its settings must be up to
 * date before an operation. A type without settings counts as a popup, and is left out of ToClose
 * when its entry goes.
 */
#include "framework/ui/panels/PanelStack.h"

namespace Tessane {

bool PanelStack::IsFullScreen(PanelType type) const {
    const PanelSettings* settings = _settingsOf(type);
    return settings && settings->IsFullScreen;
}

// With Home, Shop and the popup Gift on the stack, Shop and Gift are both on top, Home isn't.
bool PanelStack::IsOnTop(PanelType type) const {
    const bool skipsPopups = IsFullScreen(type);
    const auto top = std::find_if(Entries.rbegin(), Entries.rend(), [&](const PanelStackData& entry) {
        return !skipsPopups || IsFullScreen(entry.PanelType);
    });
    return top != Entries.rend() && top->PanelType == type;
}

std::optional<PanelStack::Opening> PanelStack::Open(PanelStackData entry, bool isHome) {
    if (IsOnTop(entry.PanelType)) return std::nullopt;

    Opening opening;
    if (isHome || IsFullScreen(entry.PanelType)) {
        // With Home, Shop and the popup Gift on the stack, and only Home allowing a return, a
        // full-screen Map closes Gift, Shop and Home, replaces Shop, and leaves Home and Map as
        // entries.
        for (auto below = Entries.end(); below != Entries.begin();) {
            const PanelType type = (--below)->PanelType;
            const PanelSettings* settings = _settingsOf(type);
            const bool isFullScreen = settings && settings->IsFullScreen;
            if (settings && type != entry.PanelType) opening.ToClose.push_back(type);
            if (isFullScreen && !opening.Replaced) opening.Replaced = type;
            if (isHome || !isFullScreen || !settings->CanBackToThisPanel) below = Entries.erase(below);
        }
    } else {
        std::erase_if(Entries, [&](const PanelStackData& older) { return older.PanelType == entry.PanelType; });
    }
    Entries.push_back(std::move(entry));
    return opening;
}

// The type must be on the stack: for a popup that isn't, the first loop would take off every
// entry.
PanelStack::Closing PanelStack::Close(PanelType type) {
    Closing closing;
    const auto takeTopOff = [&] {
        const PanelType top = Entries.back().PanelType;
        Entries.pop_back();
        if (_settingsOf(top)) closing.ToClose.push_back(top);
    };
    if (IsFullScreen(type)) {
        const auto isOtherScreen = [&](PanelType top) { return top != type && IsFullScreen(top); };
        while (!Entries.empty() && !isOtherScreen(Entries.back().PanelType)) takeTopOff();
        if (!Entries.empty()) closing.ToShowAgain = Entries.back();
    } else {
        while (!Entries.empty() && !IsOnTop(type)) takeTopOff();
        while (IsOnTop(type)) takeTopOff();  // each switch of a tab has left an entry
    }
    return closing;
}

// The answer points into Entries, so it must not be used after they change.
const PanelStackData* PanelStack::Topmost(PanelType type) const {
    const auto entry = std::ranges::find(Entries.rbegin(), Entries.rend(), type, &PanelStackData::PanelType);
    return entry == Entries.rend() ? nullptr : &*entry;
}

std::vector<PanelType> PanelStack::TypesFromTop() const {
    std::vector<PanelType> types;
    for (auto entry = Entries.rbegin(); entry != Entries.rend(); ++entry)
        if (Topmost(entry->PanelType) == &*entry) types.push_back(entry->PanelType);
    return types;
}

}  // namespace Tessane
