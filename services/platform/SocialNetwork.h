#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"
#include "engine/scene/Owner.h"

#include <optional>
#include <string>
#include <vector>

namespace Tessane {

// The social network. A login lasts over a restart. Answers come in a later frame, on the main thread.
class SocialNetwork final : public Owner {
public:
    struct AccessToken {
        std::string UserId;
        std::string Text;         // a secret
        std::string Description;  // user, expiry and permissions, for the log
    };
    struct Result {
        std::string RawText{}, Error{};
        bool IsCancelled = false;
        Sprite Picture{};
    };
    using Answer = std::optional<Result>;  // none: the network has said nothing

    void Initialize(Callback<> onComplete, Callback<bool> onGameShown);  // its own screens may hide the game
    bool IsInitialized() const { return _isInitialized; }

    std::optional<AccessToken> CurrentAccessToken() const;  // none while nobody is logged in
    void LogInWithReadPermissions(const std::vector<std::string>& permissions, Callback<const Answer&> onAnswer);
    void LogOut();

    void Get(const std::string& graphQuery, Callback<const Answer&> onAnswer);
    void ShareLink(const std::string& url);
    void SetAdvertiserTrackingEnabled(bool enabled);

private:
    bool _isInitialized = false;
};

}  // namespace Tessane
