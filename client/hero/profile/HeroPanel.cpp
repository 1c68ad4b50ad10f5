#include "client/hero/profile/HeroPanel.h"

#include "client/hero/profile/HeroHistoryPanel.h"
#include "client/shell/GameServices.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<HeroPanel> registered{{"ChangeMessage", &HeroPanel::ChangeMessage},
                                              {"OpenHistory", &HeroPanel::OpenHistory}};

void HeroPanel::OnWake() {
    Listen(_inputField->SelectEvent, [this] {
        CountCharacters();
        _characterLimitText->Object().SetActive(true);
    });
    Listen(_inputField->ValueChangedEvent, &HeroPanel::CountCharacters);
    Listen(_inputField->EndEditEvent, [this](const std::string& message) {
        _characterLimitText->Object().SetActive(false);
        GameServices::Game()->PlayerActions.SetPlayerInfoMessage(message);
    });
}

void HeroPanel::OnEnable() {
    Listen<Bridge::Player>(&HeroPanel::Refresh);
    GameServices::LocalData()->HeroPanelSeenTs.Set(GameServices::GetCurrentTimestamp());
    Refresh();
}

void HeroPanel::Refresh() {
    const auto data = GameServices::Data();
    const Bridge::Player& player = data->Player;
    _head->Avatar->Setup(player.Id.Value, {.Level = true, .CountryFlag = true});
    _head->Setup(player.Name.Value, player.GuildId.Value);
    if (!_inputField->IsEditing()) _inputField->SetText(player.InfoMessage.Value);

    const bool isRiding = player.Mount.IsActive(GameServices::GetCurrentTimestamp());
    if (_activeMount)
        _activeMount->Setup(isRiding ? data->StaticSkins.Get(player.Mount.Id.Value) : nullptr, {.IsActive = true});
}

void HeroPanel::CountCharacters() {
    _characterLimitText->SetText(_inputField->Length(), _inputField->CharacterLimit());
}

void HeroPanel::OpenHistory() {
    PanelsManager::Show(PanelType::HeroHistory,
                        HeroHistoryPanel::Config{.HeroId = GameServices::Data()->Player.Id.Value});
}

}  // namespace Velmora
