#pragma once
#include "client/shell/panels/GamePanel.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/lists/SlotsWithDifferentTemplates.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/texts/TextSetter.h"

namespace Velmora {

namespace Bridge {
class PlayerMessage;
}

// One message of the inbox, with its pictures and its reward. Opening it marks it as read.
class PlayerMessagePopup : public GamePanel {
public:
    struct Config {
        std::shared_ptr<const Bridge::PlayerMessage> Message;
    };
    PanelType Type() const override { return PanelType::PlayerMessagePopup; }
    void Setup(const PanelConfig& config, int tabIndex) override;
    void Clean() override;
    void Claim();

private:
    void ShowBlocks(std::string_view text);
    void OnClaimed(bool success);

    Ref<TextSetter> _title = Field("_title");
    Ref<SlotsWithDifferentTemplates> _content = Field("_content");
    Template _textTemplate = Field("_textTemplate"), _imageTemplate = Field("_imageTemplate");
    Ref<TextSetter> _time = Field("_time");
    Ref<Slots> _rewards = Field("_rewards");
    Ref<MultiSwitch> _rewardsSwitch = Field("_rewardsSwitch");
    Ref<MultiSwitch> _claimed = Field("_claimed");
    std::shared_ptr<const Bridge::PlayerMessage> _message;
};

}  // namespace Velmora
