#pragma once
#include "framework/core/log/ILogger.h"
#include "framework/net/mirror/Document.h"

namespace Tessane {

// What one frame of the server held.
struct NetworkResponse {
    std::vector<Document> DataUpdates;  // in the frame's order; each is an object
};

// The pieces between the separators (a zero byte and a line feed), without the empty ones.
std::vector<std::string_view> SplitFrame(std::string_view frame);

// For the log: the pieces, each on a line of its own, with their secrets masked. Of a long frame only the beginning.
std::string LogTextOf(std::string_view frame);

// On any thread. A piece that is no JSON object is an Error, and the others are read. Of more than 10,000 pieces the
// rest is left out, with an Error. `spare` bytes behind the frame may be read: with enough of them no piece is copied.
NetworkResponse ParseFrame(std::string_view frame, const ILogger& logger, std::size_t spare = 0);

}  // namespace Tessane
