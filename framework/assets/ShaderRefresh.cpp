#include "framework/assets/ShaderRefresh.h"

#include "engine/canvas/Image.h"
#include "framework/core/Services.h"

namespace Tessane::ShaderRefresh {

void RefreshShaders(Material& material) {
    if (!material.ShaderName.empty() && !material.BindShader() && Services::Initialized())
        Services::Log().Info("unable to refresh shader: " + material.ShaderName + " in material " + material.Name);
}

void RefreshShaders(SceneObject& object) {
    for (const Ref<Image>& image : object.GetAll<Image>()) {
        if (std::optional<Material> material = image->GetMaterial()) {
            RefreshShaders(*material);
            image->SetMaterial(std::move(material));
        }
    }
}

}  // namespace Tessane::ShaderRefresh
