/*
 * Reads the steps of a prepared world from a JSON array and applies them to a root.
 */
#include "tests/support/game/World.h"

#include "engine/base/Files.h"
#include "game/model/Root.h"

#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>

namespace Velmora {

std::string WorldDocument(WorldStep step) {
    const std::string text = ReadWholeFile(ProjectFolder() / "tests/game/model/World.json").value();
    // The enum value is the array index, so Roll reads element 2 and both orders must agree.
    return boost::json::serialize(boost::json::parse(text).at(static_cast<std::size_t>(step)));
}

void LoadWorld(Bridge::Root& root, WorldStep last) {
    for (const WorldStep step : WorldSteps)
        if (step <= last) root.Update(WorldDocument(step));
}

}  // namespace Velmora
