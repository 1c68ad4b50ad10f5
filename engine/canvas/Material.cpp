#include "engine/canvas/Material.h"

#include "engine/content/Field.h"

#include <map>

namespace Engine {

namespace {

std::map<std::string, Shader>& KnownShaders() {
    static std::map<std::string, Shader> known;
    return known;
}

void Grayscale(Pixels& pixels) {
    for (Pixel& pixel : pixels.Data) {
        const auto grey = static_cast<std::uint8_t>(0.299f * pixel.R + 0.587f * pixel.G + 0.114f * pixel.B + 0.5f);
        pixel = {grey, grey, grey, pixel.A};
    }
}

const RegisteredShader registered{"Grayscale", &Grayscale};

}  // namespace

RegisteredShader::RegisteredShader(const char* name, Shader shader) { KnownShaders()[name] = shader; }

Shader FindShader(const std::string& name) {
    const auto found = KnownShaders().find(name);
    return found == KnownShaders().end() ? nullptr : found->second;
}

bool Material::BindShader() {
    const Shader found = FindShader(ShaderName);
    if (found) _shader = found;
    return found != nullptr;
}

Sprite Material::Apply(const Sprite& sprite) const {
    if (!_shader || !sprite) return sprite;
    Pixels pixels = sprite->ToPixels();
    _shader(pixels);
    return MakeSprite(std::move(pixels));
}

void ReadValue(const Value& value, Material& target) {
    const Fields::Record record(&value);
    target.Name = Field("name").As<std::string>();
    target.ShaderName = Field("shader").As<std::string>();
    target.BindShader();
}

}  // namespace Engine
