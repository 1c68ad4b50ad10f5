#include "client/guild/search/ChooseGuildPanel.h"

#include "client/guild/search/Joining.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

constexpr const char* CloseTrigger = "close";

const Registered<ChooseGuildPanel> registered{{"OnAnimationEnd", &ChooseGuildPanel::OnAnimationEnd}};

}  // namespace

void ChooseGuildPanel::OnEnable() {
    Listen<Bridge::GuildSearchResult>(&ChooseGuildPanel::Refresh);
    _guildToJoin = 0;
    _blocker->SetState(false);
    Refresh();
    RequestRefreshedData();
}

void ChooseGuildPanel::RequestRefreshedData() {
    if (!GameServices::Data()->GuildSearchResult.IsAnswered()) SearchGuildsNamed("");
}

void ChooseGuildPanel::Refresh() {
    auto guilds = FoundGuildsWithRoom(*GameServices::Data());
    guilds.resize(_slots.size());
    for (std::size_t index = 0; index < _slots.size(); ++index) {
        _slots[index]->Setup(guilds[index], Late(&ChooseGuildPanel::OnClick));
        _slots[index]->Object().SetActive(guilds[index] != nullptr);
    }
}

void ChooseGuildPanel::OnClick(std::int64_t guildId) {
    _guildToJoin = guildId;
    _blocker->SetState(true);
    _animator->SetTrigger(CloseTrigger);
}

void ChooseGuildPanel::OnAnimationEnd() {
    if (_guildToJoin != 0) RequestJoin(_guildToJoin, std::nullopt, Late(&ChooseGuildPanel::OnAnswer));
}

void ChooseGuildPanel::OnAnswer(bool hasJoined) {
    if (hasJoined) return _tutorialTag->OnClick();
    if (Object().SetActive(false)) Object().SetActive(true);  // animator and blocker begin anew
}

}  // namespace Velmora
