#pragma once

namespace Velmora {

// Opens the game's page in the platform's store. As long as it has no address, an alert says so.
void OpenStorePage();

}  // namespace Velmora
