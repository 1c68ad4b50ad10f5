// What pack_bundles has made for the servers: "files_list.json" and the folder "assets". Both are read anew at each
// request, so a build shows without a restart.
#pragma once
#include "localserver/wire/Documents.h"

namespace Server {

struct AssetFiles {
    std::filesystem::path Folder{};
    std::string Url{};  // under which the files are served

    std::int64_t Timestamp() const;               // of the list; 0 without one
    Document ListOf(std::int64_t quality) const;  // {"files_list": […]}, an empty one for an unknown quality
};

}  // namespace Server
