#include "client/account/LanguagePanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "engine/text/Utf8.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<LanguagePanel> registered{{"ChooseLanguage", &LanguagePanel::ChooseLanguage}};

void LanguagePanel::Refresh() {
    const std::string preferred = FoldCase(GameServices::LocalData()->PreferredLanguage.Get());
    for (const LanguageConfig& row : _languages) {
        if (!row.Switch) continue;
        if (const auto name = GameServices::Data()->StaticClientStrings.Get(row.Language, "T_SETTINGS_PANEL_LANGUAGE"))
            row.Label->SetText(*name);
        row.Switch->SetState(row.Language == preferred);
    }
}

void LanguagePanel::ChooseLanguage(const std::string& language) {
    auto& preferred = GameServices::LocalData()->PreferredLanguage;
    if (language == preferred.Get()) return;
    preferred.Set(language);
    if (GameServices::Data()->StaticClientStrings.Present()) {
        // It belongs to nobody: the texts must be redrawn also when this screen is gone.
        const auto redraw = [language] { GameServices::Rise(LocalizationChangedEvent{language}); };
        GameServices::Game()->ServerActions.GetClientStrings(language, LateCall{nullptr, redraw});
    }
    Refresh();
}

}  // namespace Velmora
