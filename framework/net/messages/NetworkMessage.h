// Requests to the game server. A class of them is one constructor:
//
//     struct PlayerCollectGiftMessage : LoggedMessage {
//         explicit PlayerCollectGiftMessage(std::int64_t id) : LoggedMessage("player/collectgift") { Add("gift_id",
//         id); }
//     };
//
// It has no data of its own, so a message can be passed on and kept as a plain NetworkMessage.
#pragma once
#include "framework/core/utils/JsonText.h"

namespace Tessane {

// Any thread may make one; it has no lock. It begins with the parameters "req_id" and "platform".
class NetworkMessage {
public:
    // Without a group a message gets no common parameters.
    explicit NetworkMessage(std::string name, std::string_view group = {});

    int Id() const { return _id; }  // from 1, in the order in which the process makes its messages
    const std::string& Name() const { return _name; }
    const std::string& Group() const { return _group; }
    std::string GetFullMessageName() const { return _group + "/" + _name; }

    // Takes all that JsonText.h can write. A repeated name keeps its place and gets the new value. An empty name, or an
    // empty std::optional, adds nothing and is a Warning.
    template <class T>
    void Add(std::string_view name, const T& value) {
        AddJson(name, Json::ToText(value));
    }
    template <class T>  // for a parameter that may be left out
    void AddIf(std::string_view name, const std::optional<T>& value) {
        if (value) Add(name, *value);
    }

    // The game asks this again by itself on the next connection, like a step of the login. So nobody who waits for the
    // answer is told when it is lost.
    bool IsAskedAnew = false;

    // What is sent: one compact object of the parameters in their order, and "task" behind them.
    std::string ToJson() const;

private:
    struct Parameter {
        std::string Name, Json;
    };

    void AddJson(std::string_view name, std::string json);

    int _id;
    std::string _name, _group;
    std::vector<Parameter> _data;
};

// A message of a player who is logged in.
struct LoggedMessage : NetworkMessage {
    static constexpr std::string_view GROUP = "logged";
    explicit LoggedMessage(std::string name) : NetworkMessage(std::move(name), GROUP) {}
};

struct UnLoggedMessage : NetworkMessage {
    static constexpr std::string_view GROUP = "unlogged";
    explicit UnLoggedMessage(std::string name) : NetworkMessage(std::move(name), GROUP) {}
};

}  // namespace Tessane
