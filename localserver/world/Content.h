// The files in localserver/data/.
#pragma once
#include "localserver/wire/Documents.h"

namespace Server {

std::filesystem::path ContentFolder();
Document ReadContent(std::string_view name);  // throws std::runtime_error

// Reads "StaticData", "Belongings" and "Guilds" from the files of these names, and merges each subject's file into
// them. The product's file comes last: it adds to the others, and changes what it names again. A text "file:scout"
// becomes the id of that row of content/assets/assets.json, or 0 if there is none.
Document GatherContent(std::string_view product);

}  // namespace Server
