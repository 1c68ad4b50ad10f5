#pragma once
#include "engine/effects/SpriteLibrary.h"
#include "engine/scene/Component.h"

namespace Engine {

// Where the SpriteResolvers below it get their pieces: from the first of its libraries that has one. They follow each
// change at once.
class SpriteSource : public Component {
public:
    Sprite Get(const std::string& category, const std::string& label) const;

    void SetLibrary(std::size_t place, std::shared_ptr<const SpriteLibrary> library);  // none leaves the place empty
    void AddOverride(const std::string& category, const std::string& label, Sprite sprite);  // before all libraries

private:
    void TellResolvers();

    std::vector<std::shared_ptr<const SpriteLibrary>> _libraries = Field("_libraries");
    std::map<std::pair<std::string, std::string>, Sprite> _overrides;
};

}  // namespace Engine
