// Players ask to be let into a closed guild.
#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

class GuildApplication : public Entity {
public:
    std::int64_t Id = 0;
    Primitive<std::int64_t> PlayerId;
    Primitive<std::int64_t> GuildId;
    Primitive<std::int64_t> Timestamp;
    Primitive<std::string> Message;

protected:
    void List(Members& members) override;
};

// What a guild master has to answer, by application id.
class GuildApplicationList : public Map<std::int64_t, GuildApplication> {
public:
    std::vector<std::shared_ptr<GuildApplication>> GetInChronologicalOrder() const;  // the newest first
};

// The id of the application that the player has just sent.
class GuildApplicationStatus : public Primitive<std::int64_t> {
public:
    bool HasBeenSent() const { return Value > 0; }
};

}  // namespace Velmora::Bridge
