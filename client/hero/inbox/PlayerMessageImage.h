#pragma once
#include "engine/canvas/Sprite.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Velmora {

// A picture between the paragraphs of a message. It has its own size, unless it is wider than this element, and the
// element is as high as the picture: without one it takes no room.
class PlayerMessageImage : public Component {
public:
    void Setup(const std::string& imageName);

private:
    void Show(const Sprite& picture);
    void SetHeight(float height);

    Ref<MultiSwitch> _loading = Field("_loading");
    Ref<Image> _image = Field("_image");
    float _loadingHeight = Field("_loadingHeight");
    Latest _picture;
};

}  // namespace Velmora
