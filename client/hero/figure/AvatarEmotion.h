#pragma once
#include <string_view>

namespace Velmora {

// A hero's face. The names are part of the file names of stored portraits.
enum class AvatarEmotion { Normal, Scared, Crying, Happy, Angry, Surprised, Tired, Happy2, Scared2, Sad, Flexing };
constexpr std::string_view NamesOf(AvatarEmotion) {
    return "Normal Scared Crying Happy Angry Surprised Tired Happy2 Scared2 Sad Flexing";
}

}  // namespace Velmora
