/*
 * Answers from the list file in Folder: its modification time is the stamp, and its top-level
 * members, keyed by the quality as decimal text, are the lists.
 */
#include "localserver/wire/AssetFiles.h"

#include "engine/base/Files.h"

#include <boost/json.hpp>
#include <sys/stat.h>

namespace Server {

namespace {

constexpr std::string_view ListName = "files_list.json";

}  // namespace

std::int64_t AssetFiles::Timestamp() const {
    struct stat list {};
    return stat((Folder / ListName).c_str(), &list) == 0 ? list.st_mtime : 0;
}

Document AssetFiles::ListOf(std::int64_t quality) const {
    // An unreadable file counts as empty text, which is no JSON object.
    const auto lists = ParseDocument(Engine::ReadWholeFile(Folder / ListName).value_or(""));
    const auto* list = lists ? lists->if_contains(Key(quality)) : nullptr;
    Document answer;
    answer["files_list"] = list ? *list : boost::json::value(boost::json::array_kind);
    return answer;
}

}  // namespace Server
