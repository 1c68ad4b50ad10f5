#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Velmora {

// One block of a message.
struct PlayerMessageConfig {
    enum class Kind { Text, Image };
    bool operator==(const PlayerMessageConfig&) const = default;

    Kind Type = Kind::Text;
    std::string Key;  // the paragraph, or the picture's name
};

// A message is plain text, in which "[file=name]" on one line places a picture.
namespace PlayerMessageFormatter {

// A paragraph loses one line feed at each end, and is left out when nothing remains.
std::vector<PlayerMessageConfig> FormatMessage(std::string_view message);
std::vector<std::string> GetImages(std::string_view message);

}  // namespace PlayerMessageFormatter

}  // namespace Velmora
