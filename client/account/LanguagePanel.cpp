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

void LanguagePanel::ShowChosen() { Mark(GameServices::LocalData()->PreferredLanguage.Get()); }

void LanguagePanel::Mark(std::string_view language) {
    for (const LanguageConfig& row : _languages) {
        if (!row.Switch) continue;
        if (const auto name = GameServices::Data()->StaticClientStrings.Get(row.Language, "T_SETTINGS_PANEL_LANGUAGE"))
            row.Label->SetText(*name);
        row.Switch->SetState(row.Language == FoldCase(language));
    }
}

void LanguagePanel::ChooseLanguage(const std::string& language) {
    auto& preferred = GameServices::LocalData()->PreferredLanguage;
    if (language == preferred.Get()) return;
    Mark(language);
    if (!GameServices::Data()->StaticClientStrings.Present()) return preferred.Set(language);

    // It belongs to nobody: the language must change also when this screen is gone.
    const auto answered = [language, showChosen = Callback<>(Late(&LanguagePanel::ShowChosen))](bool isAccepted) {
        if (isAccepted) {
            GameServices::LocalData()->PreferredLanguage.Set(language);
            GameServices::Rise(LocalizationChangedEvent{language});
        }
        showChosen();
    };
    GameServices::Game()->ServerActions.GetClientStrings(language, LateCall{nullptr, answered});
}

}  // namespace Velmora
