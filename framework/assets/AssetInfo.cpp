#include "framework/assets/AssetInfo.h"

#include <cctype>
#include <climits>

namespace Tessane {

namespace {

bool IsPlainFileName(std::string_view name) {
    constexpr std::string_view Refused{"/\\\0", 3};  // the system would read a name only up to a zero byte
    return name != "." && name != ".." && name.size() <= NAME_MAX && name.find_first_of(Refused) == name.npos;
}

}  // namespace

AssetInfo::AssetInfo(std::uint64_t id, std::string fileName) : ID(id) {
    if (!IsPlainFileName(fileName)) return;
    FileName = std::move(fileName);
    if (const auto dot = FileName.rfind('.'); dot != FileName.npos)
        for (const unsigned char letter : FileName.substr(dot + 1)) Type += static_cast<char>(std::tolower(letter));
}

std::string AssetInfo::ToString() const {
    return "ID:" + std::to_string(ID) + "\nFileName:" + FileName + "\nType:" + Type;
}

}  // namespace Tessane
