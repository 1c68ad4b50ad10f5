#include "devtools/scene/Exhibit.h"

#include "engine/canvas/Image.h"
#include "engine/content/Template.h"
#include "engine/scene/Scene.h"

namespace Velmora::Exhibit {

SceneObject& Make(std::string name) {
    SceneObject& exhibit = *Instantiate(Template::Load("DevTools/Exhibit"), Scene::Current().Root());
    exhibit.Name = std::move(name);
    exhibit.SetActive(true);
    return exhibit;
}

void Show(SceneObject& exhibit, const Sprite& picture) {
    const Ref<Image> image = exhibit.GetBelow<Image>();
    image->SetSprite(picture);
    image->Object().SetSize(picture->Place().Size());
    image->Object().SetActive(true);
}

}  // namespace Velmora::Exhibit
