// The players' pictures: those in localserver/avatars/ for the world's own people, and what the players upload.
#pragma once
#include "localserver/wire/Http.h"
#include "localserver/world/Player.h"

namespace Server {

constexpr std::string_view AvatarsPath = "/avatars/";  // the player's id follows

std::int64_t AvatarVersionOf(PlayerId ownPerson);  // for "av": 0 for every fourth

class Avatars {
public:
    explicit Avatars(const std::filesystem::path& dataFolder);  // with an empty one, uploads end with the server

    // None for a request that is neither a download nor an upload.
    std::optional<HttpResponse> Answer(World& world, const HttpRequest& request, std::int64_t now);

private:
    std::optional<std::string> PictureOf(const World& world, PlayerId id) const;
    HttpResponse Upload(World& world, const HttpRequest& request, std::int64_t now);
    std::filesystem::path FileOf(PlayerId id) const;

    const std::filesystem::path _folder;
    std::map<PlayerId, std::string> _uploaded;
};

}  // namespace Server
