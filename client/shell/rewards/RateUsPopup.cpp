/*
 * Runs the popup that asks for a rating, from the question to the way out. Great, feedback and
 * close each send a rating through Rate and wait for the verdict under the shared _wayOut; while
 * that is set, all three handlers return at once, so one choice is under way at a time. A verdict
 * either closes the popup or calls OpenWaysOut, which frees the choices again. The button for four
 * stars or fewer sends nothing and just turns to the form.
 */
#include "client/shell/rewards/RateUsPopup.h"

#include "client/shell/GameServices.h"
#include "client/shell/StorePage.h"
#include "client/shell/alerts/ErrorNotifier.h"
#include "client/shell/rewards/ItemSlot.h"
#include "client/shell/stats/FlyIn.h"
#include "engine/content/Registered.h"
#include "engine/input/Button.h"
#include "engine/input/InputField.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

#include <algorithm>

namespace Velmora {

namespace {

constexpr int GreatStars = 5, FeedbackStars = 4, NoStars = -1;

const Registered<RateUsPopup> registered{{"OnRateFourOrLessButtonPressed", &RateUsPopup::OnRateFourOrLessButtonPressed},
                                         {"OnRateGreatButtonPressed", &RateUsPopup::OnRateGreatButtonPressed},
                                         {"OnSendFeedbackButtonPressed", &RateUsPopup::OnSendFeedbackButtonPressed},
                                         {"OnCloseButtonPressed", &RateUsPopup::OnCloseButtonPressed}};

// Either side of the "@": words with single dots between them. Letters of any script count.
bool IsDottedWords(std::string_view text) {
    // The parameter is unsigned because bytes of non-Latin letters in UTF-8 are 0x80 and up; as a
    // signed char they would be negative and fail the comparison with the space.
    const auto isForbidden = [](unsigned char character) {
        return character <= ' ' || std::string_view("()<>[]:;@\\,\"\x7f").find(character) != std::string_view::npos;
    };
    return !text.empty() && !text.starts_with('.') && !text.ends_with('.') && text.find("..") == text.npos &&
           std::ranges::none_of(text, isForbidden);
}

void Rate(std::string_view email, std::string_view message, int stars, Callback<Verdict> onFinish) {
    if (const auto game = GameServices::Game()) game->GameActions.RateGame(email, message, stars, std::move(onFinish));
}

}  // namespace

// Splits at the first "@". A second one lands in the right half, where it is forbidden, so "a@b@c"
// fails. The right half needs no dot: "a@b" passes.
bool IsBareMailAddress(std::string_view text) {
    const std::size_t at = text.find('@');
    return at != text.npos && IsDottedWords(text.substr(0, at)) && IsDottedWords(text.substr(at + 1));
}

void RateUsPopup::Setup(const PanelConfig&, int /*tabIndex*/) {
    _panelSwitch->SetState(State::RateUs);
    // Clears what an earlier showing may have left: a pending answer or a disabled send button.
    OpenWaysOut();
    const auto data = GameServices::Data();
    const EnergyItemConfig reward(data ? data->Setup.RatePopupEnergy.Value : 0);
    // A local config is enough, since the slot does not keep it.
    _reward->Setup(&reward);
    if (const auto localData = GameServices::LocalData())
        localData->RateUsPopupShownCount.Set(localData->RateUsPopupShownCount.Get() + 1);
}

void RateUsPopup::OpenWaysOut() {
    _wayOut.Stop();
    _sendFeedbackButton->SetInteractable(true);
}

void RateUsPopup::OnRateFourOrLessButtonPressed() { _panelSwitch->SetState(State::FeedbackForm); }

void RateUsPopup::OnRateGreatButtonPressed() {
    if (_wayOut.IsSet()) return;
    Rate("", "Great!", GreatStars, Late(_wayOut, [this](bool isAccepted) {
             // The store opens and the energy flies in only after an accepted rating; a refusal
             // leaves the popup open for another try.
             if (!isAccepted) return OpenWaysOut();
             OpenStorePage();
             ClaimAndClose();
         }));
}

void RateUsPopup::OnSendFeedbackButtonPressed() {
    if (_wayOut.IsSet()) return;
    // Both checks come before the button is disabled, so a rejected form can be corrected and sent
    // again.
    if (!IsBareMailAddress(_emailInputField->Text())) return ErrorNotifier::ShowAlert("T_RATE_US_INVALID_EMAIL");
    if (_suggestionsInputField->Text().empty()) return ErrorNotifier::ShowAlert("T_RATE_US_NO_FEEDBACK");
    _sendFeedbackButton->SetInteractable(false);
    Rate(_emailInputField->Text(), _suggestionsInputField->Text(), FeedbackStars,
         Late(_wayOut, [this](bool isAccepted) { isAccepted ? ClaimAndClose() : OpenWaysOut(); }));
}

void RateUsPopup::OnCloseButtonPressed() {
    if (_wayOut.IsSet()) return;
    // PostponeAndClose takes no verdict, which is why a refusal closes the popup too.
    Rate("", "No thanks", NoStars, Late(_wayOut, &RateUsPopup::PostponeAndClose));
}

void RateUsPopup::ClaimAndClose() {
    const Vector2 middle;
    FlyIn::Now(middle, {Stat::Energy});
    Close();
}

void RateUsPopup::PostponeAndClose() {
    const auto data = GameServices::Data();
    const std::int64_t minutes = data ? data->StaticGameSettings.RateUsCancelMinutes.Value : 0;
    // The setting is in minutes and the timestamp in seconds: 30 minutes add 1800. Without game
    // data the next time is now.
    if (const auto localData = GameServices::LocalData())
        localData->NextRateUsPopupTs.Set(GameServices::GetCurrentTimestamp() + minutes * MINUTE_IN_SECONDS);
    Close();
}

}  // namespace Velmora
