#include "engine/canvas/Material.h"

#include "engine/content/Field.h"

namespace Engine {

namespace {

std::map<std::string, Shader>& KnownShaders() {
    static std::map<std::string, Shader> known;
    return known;
}

// "_EffectAmount": from 0, the picture as it is, to 1, all grey, which is the default.
void Grayscale(Pixels& pixels, const Material& material) {
    const auto given = material.Numbers.find("_EffectAmount");
    const float amount = given == material.Numbers.end() ? 1 : std::clamp(given->second, 0.0f, 1.0f);
    for (Pixel& pixel : pixels.Data) {
        const float grey = 0.299f * pixel.R + 0.587f * pixel.G + 0.114f * pixel.B;
        const auto mix = [&](float own) { return static_cast<std::uint8_t>(own + (grey - own) * amount + 0.5f); };
        pixel = {mix(pixel.R), mix(pixel.G), mix(pixel.B), pixel.A};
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
    _shader(pixels, *this);
    return MakeSprite(std::move(pixels));
}

void ReadValue(const Value& value, Material& target) {
    const Fields::Record record(&value);
    target.Name = Field("name").As<std::string>();
    target.ShaderName = Field("shader").As<std::string>();
    target.Colors = Field("colors").As<decltype(target.Colors)>();
    target.Numbers = Field("numbers").As<decltype(target.Numbers)>();
    target.Pictures = Field("pictures").As<decltype(target.Pictures)>();
    target.BindShader();
}

}  // namespace Engine
