/*
 * Shows the guild master's speech, with or without him walking in. Show stores the config and
 * resets the view. Arrive and Speak then finish the job, either at once or as callbacks of the
 * walk, and read the stored config. Walk and fade are kept in two handles, so that a new Show or
 * Disable can stop what an earlier one began.
 */
#include "client/tutorial/training/GuildMasterMessageAnimation.h"

#include "client/hero/figure/HeroRenderer.h"
#include "client/hero/figure/SkarrowDataLoader.h"
#include "client/shell/GameServices.h"
#include "client/shell/widgets/WalkIn.h"
#include "client/tutorial/GuildMasterFigure.h"
#include "engine/content/Registered.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

namespace {

const Registered<GuildMasterMessageAnimation> registered;

// The translation of the tag wins. Msg is used when the tag is empty, when there is no
// localization or when it doesn't know the tag.
std::string TextOf(const GuildMasterMessageConfig& config) {
    const ILocalization* localization = config.Tag.empty() ? nullptr : FindLocalization();
    return localization ? localization->TryTranslate(config.Tag).value_or(config.Msg) : config.Msg;
}

}  // namespace

void GuildMasterMessageAnimation::OnEnable() { GameServices::AddService(this); }

void GuildMasterMessageAnimation::OnDisable() {
    GameServices::RemoveService(this);
    Disable();
}

void GuildMasterMessageAnimation::Show(const GuildMasterMessageConfig& config) {
    _config = config;
    // Stops an earlier walk first, since its callbacks would otherwise act on the new config.
    _walk.Stop();
    // Stays off until Arrive, so that the speech can't be tapped away while he is still walking.
    _dialogueButtonSwitch->SetState(false);
    _tapToContinueSwitch->SetState(config.ShowTapToContinue);
    _label->SetText(TextOf(config));
    DressAsGuildMaster(_guildMaster, _skarrowDataLoader);

    if (config.Animate) {
        SetRunning(true);
        // He walks with a normal face; the configured emotion comes with Speak.
        ChangeEmotion(AvatarEmotion::Normal);
        RunUntilDisabled(_walk, WalkInAndSpeak({.Figure = _guildMasterRect,
                                                .From = _startPosition->LocalPosition(),
                                                .To = _endPosition->LocalPosition(),
                                                .Seconds = 1,
                                                .Arrive = Late(&GuildMasterMessageAnimation::Arrive),
                                                .Speak = Late(&GuildMasterMessageAnimation::Speak)}));
    } else {
        if (_guildMasterRect) _guildMasterRect->SetLocalPosition(_endPosition->LocalPosition());
        Arrive();
        Speak();
    }

    const float from = Time::Scale() == 1 ? 0 : 1;  // in a paused game the text is there at once
    // Runs on the real clock, because at time scale 0 a fade on game time would stand still. Where
    // the way is 0.3, the alpha is 0.3 in a running game and 1 in a paused one.
    RunUntilDisabled(_fade,
                     Tween(
                         1, [this, from](float way) { _label->SetAlpha(std::max(from, way)); }, {}, Clock::Real));
}

// The figure and the animator are both optional, so each is told separately.
void GuildMasterMessageAnimation::SetRunning(bool isRunning) {
    if (_heroAnimator) _heroAnimator->SetBool("run", isRunning);
    if (_guildMaster) _guildMaster->Run(isRunning);
}

void GuildMasterMessageAnimation::Arrive() {
    SetRunning(false);
    _dialogueButtonSwitch->SetState(_config.ShowDialogueButton);
}

void GuildMasterMessageAnimation::Speak() {
    ChangeEmotion(_config.GuildMasterEmotion);
    _messageSwitch->SetState(true);
}

void GuildMasterMessageAnimation::ChangeEmotion(AvatarEmotion emotion) {
    if (_guildMaster) _guildMaster->SetupEmotion(emotion);
}

// Can be called when nothing is shown. Stopping the walk matters as much as the switches: a late
// Arrive or Speak would turn the button or the message on again.
void GuildMasterMessageAnimation::Disable() {
    _dialogueButtonSwitch->SetState(false);
    _messageSwitch->SetState(false);
    _fade.Stop();
    _walk.Stop();
    SetRunning(false);
}

}  // namespace Velmora
