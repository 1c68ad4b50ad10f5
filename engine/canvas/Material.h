// Materials: a shader by its name. In a template, in place:
//
//     "_material": { "name": "Ended", "shader": "Grayscale" }
#pragma once
#include "engine/canvas/Sprite.h"

#include <string>

namespace Engine {

// Changes the pixels of a picture. It runs when picture or material have changed, not in each frame.
using Shader = void (*)(Pixels& pixels);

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

    // Takes the program's shader named `ShaderName`. If there is none, it answers false and the former shader stays.
    bool BindShader();
    Sprite Apply(const Sprite& sprite) const;  // a new picture; without a shader or a sprite, the one given

    std::string Name, ShaderName;

private:
    Shader _shader = nullptr;
};

// Binds the shader. An unknown one is no fault: a downloaded file may be newer than the program.
void ReadValue(const Value& value, Material& target);

}  // namespace Engine
