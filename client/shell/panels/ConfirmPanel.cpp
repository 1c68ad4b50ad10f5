/*
 * Asks a yes-or-no question on a screen. Show sends the Config through the panels manager, Setup
 * takes the callback and the translated text from it, and both buttons end in Answer, which closes
 * the screen and reports the choice.
 */
#include "client/shell/panels/ConfirmPanel.h"

#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

static const Registered<ConfirmPanel> registered{{"Confirm", &ConfirmPanel::Confirm},
                                                 {"Decline", &ConfirmPanel::Decline}};
static const Registered<ConfirmLowerDivisionTransfer> registeredTransfer;

void ConfirmPanel::Show(Config config) { PanelsManager::Show(PanelType::Confirm, std::move(config)); }

void ConfirmPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    const Config& own = config.As<Config>();
    const ILocalization* texts = FindLocalization();
    _onConfirm = own.OnConfirm;
    _prefersNoSwitch->SetState(own.PrefersNo);
    _messageLabel->SetText(texts ? texts->Translate(own.TranslationTag, own.Parameters) : "");
}

void ConfirmPanel::Answer(bool isYes) {
    // The closure holds its own copy of the callback, because the answer may open another
    // question, whose Setup overwrites _onConfirm.
    ForceClose([onConfirm = _onConfirm, isYes] { onConfirm(isYes); });
}

}  // namespace Velmora
