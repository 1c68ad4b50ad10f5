// Guilds ask players in, or the server does so for them.
#pragma once
#include "framework/net/mirror/Tree.h"

namespace Velmora::Bridge {

class GuildInvitationSender : public Entity {
public:
    Primitive<std::int64_t> Id;  // of the player

protected:
    void List(Members& members) override;
};

class GuildInvitationInfo : public Entity {
public:
    Primitive<std::int64_t> Id;  // of the guild

protected:
    void List(Members& members) override;
};

class GuildInvitation : public Entity {
public:
    bool IsAuto() const { return _isAuto.Value > 0; }  // a recommendation, made by the server

    Primitive<std::int64_t> Id;
    GuildInvitationSender Sender;
    GuildInvitationInfo Guild;
    Primitive<std::string> Message;

protected:
    void List(Members& members) override;

private:
    Primitive<int> _isAuto;
};

// The invitations that the player holds.
class GuildInvitationList : public Array<GuildInvitation> {};

// The newest invitation. Each one replaces all of the former one, and starts unseen.
class NewGuildInvitation : public GuildInvitation {
public:
    void Read(const JsonView& json, int updateNumber);

    bool Seen = false;  // set by the screen that shows it

protected:
    void OnUpdate(Change) override { Seen = false; }
};

// The answer to the player's last invitation: empty if it went out, else the text of an alert. Absent until it comes.
class GuildInvitationStatus : public Primitive<std::string> {};

class GuildRecommendationStatus : public Primitive<int> {
public:
    bool ShowGuildRecommendationPopup() const { return Value > 0; }
};

}  // namespace Velmora::Bridge
