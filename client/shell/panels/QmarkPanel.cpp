#include "client/shell/panels/QmarkPanel.h"

#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/ILocalization.h"

namespace Velmora {

static const Registered<QmarkPanel> registered;

void QmarkPanel::Setup(const PanelConfig& config, int) {
    const ILocalization* texts = FindLocalization();
    _text->SetText(texts ? texts->Translate(config.As<Config>().Tag) : "");
}

}  // namespace Velmora
