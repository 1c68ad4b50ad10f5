#pragma once
#include "devtools/console/CommandsGatherer.h"

namespace Velmora::HelpGenerator {

std::string Generate(const Command& command, const Aliases& aliases);       // with its usage and arguments
std::string Generate(const CommandList& commands, const Aliases& aliases);  // a line for each

}  // namespace Velmora::HelpGenerator
