#include "client/battle/messages/GuildMasterHomeMessageConfig.h"
#include "client/battle/messages/HomeMessages.h"
#include "client/shell/GameServices.h"
#include "engine/content/Registered.h"
#include "framework/ui/ITutorialState.h"
#include "game/runtime/LocalDataManager.h"

namespace Velmora {

namespace {

// Has the guild master greet a player who has just joined, once.
class WelcomeInGuildMessage : public Component {
    void OnEnable() override {
        const auto localData = GameServices::LocalData();
        if (!localData || !localData->ShowWelcomeInGuildAnimation || IsAnyTutorialActive()) return;
        const auto config = std::make_shared<GuildMasterHomeMessageConfig>();
        config->Tag = "T_GM_WELCOME";
        config->TagIfDummyGm = "T_GM_WELCOME_DUMMY";
        config->Priority = 99;
        config->Animate = config->ShowBackpack = config->ShowGuildMaster = true;
        config->BlockHomePopups = config->DisableOnPanelClose = true;
        _homeMessage->AddOrUpdate("welcome_in_guild", config);
        localData->ShowWelcomeInGuildAnimation = false;
    }

    Ref<HomeMessages> _homeMessage = Field("_homeMessage");
};

const Registered<WelcomeInGuildMessage> registered;

}  // namespace

}  // namespace Velmora
