#pragma once
#include "engine/scene/Owner.h"

#include <string>
#include <vector>

namespace Velmora {

// The service that keeps the links by which the game was opened until the server can take them. A link that was sent
// is not taken again in this run.
class DeepLinks final : public Owner {
public:
    // `send` gives GetLinksString() to the server, and calls Clear when the answer comes, whatever it says.
    explicit DeepLinks(Callback<> send) : _send(std::move(send)) {}

    void Add(std::string_view source, const std::string& link);  // `source` is for the log
    void SetLoggedIn(bool loggedIn);
    // Does nothing during a maintenance, before the login, during a tutorial, and while there is no tutorial service
    // to ask. Call it when a tutorial stops; Add and SetLoggedIn do it themselves.
    void SendDeepLinks();

    int LinksCount() const { return static_cast<int>(_linksToSend.size()); }
    std::string GetLinksString() const;  // the waiting links, oldest first, with ";" between them
    void Clear(int count);               // the `count` oldest have been sent

private:
    const Callback<> _send;
    std::vector<std::string> _sentLinks, _linksToSend;
    bool _loggedIn = false;
};

}  // namespace Velmora
