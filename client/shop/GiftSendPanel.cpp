#include "client/shop/GiftSendPanel.h"

#include "client/battle/roll/GiftPresenter.h"
#include "engine/content/Registered.h"

namespace Velmora {

static const Registered<GiftSendPanel> registered{{"AfterGiftSend", &GiftSendPanel::AfterGiftSend}};

void GiftSendPanel::Setup(const PanelConfig& /*config*/, int /*tabIndex*/) { ShowGiftSelection(_presenters); }

}  // namespace Velmora
