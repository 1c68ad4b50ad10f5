#pragma once
#include "engine/base/Namespaces.h"
#include "engine/content/Field.h"

#include <memory>
#include <string>
#include <vector>

namespace Tessane {

// What the local forms of the outside services answer: content/Tessane/LocalPlatform.json. See docs/platform.md.
struct LocalPlatform {
    static std::shared_ptr<const LocalPlatform> Load();  // the defaults when the file is missing

    LocalPlatform();

    double StoreStartSeconds = Field("StoreStartSeconds", 0.0);
    std::string PurchaseAnswer = Field("PurchaseAnswer", "Ask");  // "Ask", "Pay" or a PurchaseFailureReason
    std::string DynamicLink = Field("DynamicLink");
    std::string PushToken = Field("PushToken");
    std::string OpenedByNotification = Field("OpenedByNotification");  // its title
    std::string GamesServiceUser = Field("GamesServiceUser");
    std::string SocialUser = Field("SocialUser");
    std::vector<std::string> SocialFriends = Field("SocialFriends");
    std::string SocialPicture = Field("SocialPicture");  // the path of a sprite
    std::string AttributionId = Field("AttributionId");
};

}  // namespace Tessane
