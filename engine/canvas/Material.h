// Materials: a shader, with the colours, numbers and pictures that it reads. In a template, in place:
//
//     "_material": { "name": "Ended", "shader": "Grayscale", "numbers": { "_EffectAmount": 0.8 } }
//
// with "colors" and "pictures" in the same way. A material is a value: a copy shares no change with its original.
#pragma once
#include "engine/canvas/Sprite.h"

#include <map>
#include <string>

namespace Engine {

class Material;

// Changes the pixels of a picture. It runs when picture or material have changed, not in each frame.
using Shader = void (*)(Pixels& pixels, const Material& material);

// Shaders are code, so content can only name them. One line in a .cpp file makes one known:
//
//     static const RegisteredShader registered{"Grayscale", &Grayscale};
struct RegisteredShader {
    RegisteredShader(const char* name, Shader shader);
};
Shader FindShader(const std::string& name);  // null when the program has none of that name

class Material {
public:
    bool operator==(const Material&) const = default;

    // Takes the program's shader of the name `ShaderName`. False, and the former one stays, when there is none.
    bool BindShader();
    Sprite Apply(const Sprite& sprite) const;  // a new picture; without a shader or a sprite, the one given

    std::string Name, ShaderName;
    std::map<std::string, Color> Colors;
    std::map<std::string, float> Numbers;
    std::map<std::string, Sprite> Pictures;

private:
    Shader _shader = nullptr;
};

// Binds the shader. An unknown one is no fault: a downloaded file may be newer than the program.
void ReadValue(const Value& value, Material& target);

}  // namespace Engine
