#include "localserver/wire/AssetFiles.h"

#include "engine/base/Files.h"

#include <boost/json.hpp>
#include <charconv>
#include <sys/stat.h>

namespace Server {

namespace {

constexpr std::string_view ListName = "files_list.json";

std::string Unescape(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        unsigned char byte = 0;
        const bool isEscape = text[0] == '%' && text.size() >= 3 &&
                              std::from_chars(text.data() + 1, text.data() + 3, byte, 16).ptr == text.data() + 3;
        plain += isEscape ? static_cast<char>(byte) : text[0];
        text.remove_prefix(isEscape ? 3 : 1);
    }
    return plain;
}

}  // namespace

std::int64_t AssetFiles::Timestamp() const {
    struct stat list {};
    return stat((Folder / ListName).c_str(), &list) == 0 ? list.st_mtime : 0;
}

Document AssetFiles::ListOf(std::int64_t quality) const {
    const auto lists = ParseDocument(Engine::ReadWholeFile(Folder / ListName).value_or(""));
    const auto* list = lists ? lists->if_contains(Key(quality)) : nullptr;
    Document answer;
    answer["files_list"] = list ? *list : boost::json::value(boost::json::array_kind);
    return answer;
}

std::optional<std::string> AssetFiles::Read(std::string_view escapedName) const {
    const std::string name = Unescape(escapedName);
    if (name.find_first_of(std::string_view("/\\\0", 3)) != name.npos) return std::nullopt;
    const std::filesystem::path file = Folder / "assets" / name;
    std::error_code error;
    return is_regular_file(file, error) ? Engine::ReadWholeFile(file) : std::nullopt;
}

}  // namespace Server
