#include "client/guild/search/GuildKickedPanel.h"

#include "client/guild/search/GuildSearchPanel.h"
#include "client/guild/search/Joining.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

std::int64_t LostGuildId() { return GameServices::Data()->Player.KickedFromGuild.Value; }

const Registered<GuildKickedPanel> registered{{"SearchGuilds", &GuildKickedPanel::SearchGuilds}};

}  // namespace

void GuildKickedPanel::OnEnable() {
    AskForSuggestions();
    ShowSuggestions();  // none yet: the question has emptied the list
    if (_heroRenderer) _heroRenderer->SetupEmotion(_emotion);
    Listen<Bridge::Guilds>(&GuildKickedPanel::ShowLostGuild);
    ShowLostGuild();
}

void GuildKickedPanel::ShowLostGuild() {
    const auto guild = KnownGuild(LostGuildId());
    if (!guild) GameServices::Game()->GuildActions.GetMissingGuild(LostGuildId());
    _guildBanner->Setup(BannerOf(guild), true);
    _guildName->SetText(guild ? guild->Name.Value : "");
    _countryFlag->Setup(guild);
}

void GuildKickedPanel::RequestRefreshedData() {
    if (!_suggestedGuilds.front()->Object().IsActive()) AskForSuggestions();
}

// The list may hold what another screen has searched for, so only the own answer is shown.
void GuildKickedPanel::AskForSuggestions() {
    SearchGuildsNamed("", Late([this](bool success) {
                          if (success) ShowSuggestions();
                      }));
}

void GuildKickedPanel::ShowSuggestions() {
    const auto& ids = GameServices::Data()->GuildSearchResult;
    for (std::size_t index = 0; index < _suggestedGuilds.size(); ++index) {
        const auto guild = index < ids.Size() ? KnownGuild(ids[index]) : nullptr;
        if (guild) _suggestedGuilds[index]->Setup(guild, false, GuildMemberLimit());
        _suggestedGuilds[index]->Object().SetActive(guild != nullptr);
    }
}

void GuildKickedPanel::SearchGuilds() {
    PanelsManager::Show(PanelType::GuildSearch, GuildSearchPanel::Config{.ShowBottom = true, .TapToClose = true});
}

}  // namespace Velmora
