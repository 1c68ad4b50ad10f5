#pragma once
#include "client/shell/panels/GamePanel.h"

namespace Velmora {

// The help text behind a question mark.
class QmarkPanel : public GamePanel {
public:
    struct Config {
        std::string Tag;
    };
    PanelType Type() const override { return PanelType::QmarkPanel; }
    void Setup(const PanelConfig& config, int tabIndex) override;

private:
    Ref<Label> _text = Field("_text");
};

}  // namespace Velmora
