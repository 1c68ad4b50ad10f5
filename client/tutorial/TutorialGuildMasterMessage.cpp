/*
 * Shows a speech in two stages. Show sets the switches, the figure and the text at once, then
 * FadeIn raises the label's alpha and only afterwards sets the two buttons as the config asks.
 */
#include "client/tutorial/TutorialGuildMasterMessage.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "client/tutorial/GuildMasterFigure.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace {

constexpr double FadeSeconds = 1;

const Registered<TutorialGuildMasterMessage> registered{{"Disable", &TutorialGuildMasterMessage::Disable}};

}  // namespace

void TutorialGuildMasterMessage::OnEnable() { GameServices::AddService(this); }

void TutorialGuildMasterMessage::OnDisable() { GameServices::RemoveService(this); }

void TutorialGuildMasterMessage::Show(const TutorialGuildMasterMessageConfig& config) {
    _switch->SetState(true);
    // An earlier speech may have left its buttons on, so both go off until this text has faded in.
    _dialogueButtonSwitch->SetState(false);
    _closeButtonSwitch->SetState(false);
    _darkSwitch->SetState(config.ShowDark);
    DressAsGuildMaster(_guildMaster, _skarrowDataLoader);
    if (_guildMaster) _guildMaster->SetupEmotion(config.GuildMasterEmotion);
    Run(_labelFadeAnimation, FadeIn(config));
    // An empty tag skips the lookup. A tag without a translation, or a missing localization, gives
    // Msg.
    const ILocalization* localization = config.Tag.empty() ? nullptr : FindLocalization();
    _label->SetText(localization ? localization->TryTranslate(config.Tag).value_or(config.Msg) : config.Msg);
}

// The config is a copy because the button flags are read after the fade, when the caller's object
// may be gone.
Routine TutorialGuildMasterMessage::FadeIn(TutorialGuildMasterMessageConfig config) {
    const auto fade = [this](float shown) { _label->SetAlpha(shown); };
    co_await Tween(FadeSeconds, fade, {}, Clock::Real);
    _dialogueButtonSwitch->SetState(config.ShowDialogueButton);
    _closeButtonSwitch->SetState(config.ShowCloseButton);
}

void TutorialGuildMasterMessage::Disable() { _switch->SetState(false); }

}  // namespace Velmora
