#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Field.h"

namespace Tessane {

// How a connection is made and kept. Make it on the main thread, as all that has fields; any thread may copy it.
struct WebClientConfig {
    int ConnectionTimeoutSec = Field("ConnectionTimeoutSec", 20);  // to reach the server
    int TimeoutSec = Field("TimeoutSec", 60);                      // for its answer to the upgrade request
    int MaxRetries = Field("MaxRetries", 1);                       // of an attempt that got no answer
    bool StartPingThread = Field("StartPingThread", true);         // whether pings are sent
    int PingFrequencySec = Field("PingFrequencySec", 1);
    int CloseAfterNoMessageSec = Field("CloseAfterNoMessageSec", 2);      // nothing at all, not even a pong
    int CompressionLevel = Field("CompressionLevel", 6);                  // of deflate: 0 is none, 9 the best
    int MinDataLengthToCompress = Field("MinDataLengthToCompress", 256);  // bytes
};

}  // namespace Tessane
