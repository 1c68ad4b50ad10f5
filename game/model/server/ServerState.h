// What the server says about itself, and what it has stored for this client.
#pragma once
#include "framework/net/mirror/Array.h"

namespace Velmora::Bridge {

class ForceInit : public Primitive<int> {};                     // 1 asks for a full restart
class VersionLatest : public Primitive<std::string> {};         // the newest version of the client
class MaintenanceUpcoming : public Primitive<std::int64_t> {};  // when an announced maintenance starts
class AppsflyerIds : public Array<std::string> {};              // the attribution ids that need not be sent again

// The version of the catalogues on the server.
class StaticDataTimestamp : public Primitive<std::string> {
public:
    bool IsUpdateRequired() const { return _downloadedTimestamp.empty() || _downloadedTimestamp != Value; }
    void MarkDownloaded() { _downloadedTimestamp = Value; }
    void Clear() { *this = {}; }  // the mark too: the catalogues are cleared with it

private:
    std::string _downloadedTimestamp;
};

class TutorialSave : public Entity {
public:
    Primitive<int> ReturnToStep;
    Primitive<int> TutorialVersion;  // that the step belongs to

protected:
    void List(Members& members) override;
};

}  // namespace Velmora::Bridge
