#include "client/season/league/SeasonStartInfoPanel.h"

#include "client/guild/banner/GuildBannerDisplay.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/PanelsManager.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "game/model/Root.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

static const Registered<SeasonStartInfoPanel> registered{{"StartSeason", &SeasonStartInfoPanel::StartSeason}};
static const Registered<SeasonStartPopupOpener> registeredOpener;

void SeasonStartInfoPanel::Setup(const PanelConfig& config, int tabIndex) {
    GamePanel::Setup(config, tabIndex);
    _onClose = config.As<Config>().OnClose;
}

void SeasonStartInfoPanel::OnEnable() {
    const auto guild = OwnGuild();
    _guildName->SetText(guild ? guild->Name.Value : "");
    _guildBanner->Object().SetActive(BannerOf(guild).has_value());
    _guildBanner->Setup(BannerOf(guild), /*animate=*/false);
}

void SeasonStartInfoPanel::StartSeason() {
    if (const int number = GameServices::Data()->Season.No.Value)
        GameServices::LocalData()->SeasonInfoShown.Set(number);
    ForceClose([onClose = std::exchange(_onClose, {})] { onClose(); });
}

void SeasonStartPopupOpener::OpenPopup(Callback<bool> onOpen, Callback<> onClose) {
    const auto local = GameServices::LocalData();
    const int number = GameServices::Data()->Season.No.Value;
    const bool isNew = number != 0 && number != (local ? local->SeasonInfoShown.Get() : 0);
    if (isNew)
        PanelsManager::Show(PanelType::SeasonStartInfo, SeasonStartInfoPanel::Config{.OnClose = std::move(onClose)});
    onOpen(isNew);
}

}  // namespace Velmora
