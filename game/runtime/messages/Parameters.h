// Ways to write a parameter that messages of several features share.
#pragma once
#include "framework/net/messages/NetworkMessage.h"

namespace Velmora::Messages {

void AddUnlessEmpty(NetworkMessage& message, std::string_view name, std::string_view text);
void AddUtcOffset(NetworkMessage& message);  // of the device now, in whole minutes; east is positive

}  // namespace Velmora::Messages
