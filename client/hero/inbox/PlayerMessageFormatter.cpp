#include "client/hero/inbox/PlayerMessageFormatter.h"

namespace Velmora {

namespace {

using Kind = PlayerMessageConfig::Kind;
constexpr std::string_view TagOpening = "[file=";

void AddParagraph(std::vector<PlayerMessageConfig>& blocks, std::string_view text) {
    if (text.starts_with('\n')) text.remove_prefix(1);
    if (text.ends_with('\n')) text.remove_suffix(1);
    if (!text.empty()) blocks.push_back({Kind::Text, std::string(text)});
}

}  // namespace

std::vector<PlayerMessageConfig> PlayerMessageFormatter::FormatMessage(std::string_view message) {
    std::vector<PlayerMessageConfig> blocks;
    std::size_t paragraph = 0;
    for (std::size_t tag = message.find(TagOpening); tag != message.npos;) {
        const std::size_t name = tag + TagOpening.size(), end = message.find_first_of("]\n", name);
        if (end != message.npos && message[end] == ']') {
            AddParagraph(blocks, message.substr(paragraph, tag - paragraph));
            blocks.push_back({Kind::Image, std::string(message.substr(name, end - name))});
            paragraph = end + 1;
        }
        tag = message.find(TagOpening, end);
    }
    AddParagraph(blocks, message.substr(paragraph));
    return blocks;
}

std::vector<std::string> PlayerMessageFormatter::GetImages(std::string_view message) {
    std::vector<std::string> names;
    for (PlayerMessageConfig& block : FormatMessage(message))
        if (block.Type == Kind::Image) names.push_back(std::move(block.Key));
    return names;
}

}  // namespace Velmora
