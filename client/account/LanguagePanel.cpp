#include "client/account/LanguagePanel.h"

#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "engine/text/Utf8.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

const Registered<LanguagePanel> registered{{"ChooseLanguage", &LanguagePanel::ChooseLanguage}};

// The texts are shown even if the screen is gone by then.
void AskForServerTexts(const std::string& language, bool isLastTry = false) {
    const auto answered = [=](bool isAccepted) {
        if (!isAccepted && !isLastTry) return AskForServerTexts(language, /*isLastTry=*/true);
        GameServices::Rise(LocalizationChangedEvent{language});
    };
    GameServices::Game()->ServerActions.GetClientStrings(language, WithoutOwner(answered));
}

}  // namespace

void LanguagePanel::ShowChosen() {
    const std::string chosen = FoldCase(GameServices::LocalData()->PreferredLanguage.Get());
    for (const LanguageConfig& row : _languages) {
        if (!row.Switch) continue;
        if (const auto name = GameServices::Data()->StaticClientStrings.Get(row.Language, "T_SETTINGS_PANEL_LANGUAGE"))
            row.Label->SetText(*name);
        row.Switch->SetState(row.Language == chosen);
    }
}

void LanguagePanel::ChooseLanguage(const std::string& language) {
    auto& preferred = GameServices::LocalData()->PreferredLanguage;
    if (language == preferred.Get()) return;
    preferred.Set(language);
    ShowChosen();
    if (GameServices::Data()->StaticClientStrings.Present()) AskForServerTexts(language);
}

}  // namespace Velmora
