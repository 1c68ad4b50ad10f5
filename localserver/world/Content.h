// The files in localserver/data/.
#pragma once
#include "localserver/wire/Documents.h"

namespace Server {

std::filesystem::path ContentFolder();
Document ReadContent(std::string_view name);  // throws std::runtime_error

// "StaticData", "Belongings" and "Guilds" out of the files of these names, then each subject's file merged in. The
// product's file goes before them all: it adds to them, and changes what it names again. A text "file:scout" becomes
// the id of that row of content/assets/assets.json, or 0 without one.
Document GatherContent(std::string_view product);

}  // namespace Server
