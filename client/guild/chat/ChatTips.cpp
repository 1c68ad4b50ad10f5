// The two kinds of tips that the chat opens. They differ from those of the guild screen in their templates.
#include "client/guild/tips/GuildMasterTips.h"
#include "engine/content/Registered.h"

namespace Velmora {

namespace {

class GuildMasterChatTips : public GuildMasterTips {
    PanelType Type() const override { return PanelType::GuildMasterChatTips; }
};

class GuildMasterPinMessageTips : public GuildMasterTips {
    PanelType Type() const override { return PanelType::GuildMasterPinMessageTips; }
};

const Registered<GuildMasterChatTips> registeredChatTips;
const Registered<GuildMasterPinMessageTips> registeredPinTips;

}  // namespace

}  // namespace Velmora
