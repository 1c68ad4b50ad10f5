/*
 * Serves the players' pictures over HTTP and takes new ones. A download looks for an upload first;
 * for ids below FirstPlayerId it then falls back on a ready portrait that fits the person's face.
 * An upload must pass the credentials, the token and the PNG test before it is stored, in the
 * world's own folder or, without one, in the Uploads state of the world. It then raises the
 * player's "av". The static data tell the client the address.
 */
#include "localserver/subjects/player/Avatars.h"

#include "engine/base/Files.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/subjects/hero/Looks.h"
#include "localserver/world/Content.h"
#include "localserver/world/Subject.h"

#include <fmt/format.h>
#include <openssl/evp.h>

namespace Server {

namespace {

constexpr std::string_view AvatarsPath = "/avatars/";  // the player's id follows

struct Uploads {
    std::map<PlayerId, std::string> Pictures;  // of a server without a folder
};

std::string HeaderOf(const HttpRequest& request, const std::string& name) {
    const auto header = request.Headers.find(name);
    return header != request.Headers.end() ? header->second : "";
}

// Builds the header that the right credentials would give and compares the whole text. A missing
// header reads as empty and never matches, since the expected text has at least "Basic".
bool IsAuthorized(const HttpRequest& request, const std::string& credentials) {
    const std::vector<unsigned char> plain(credentials.begin(), credentials.end());
    // Base64 makes 4 characters of every 3 bytes begun, and EVP_EncodeBlock adds a zero byte. For
    // 4 bytes that is 9, and there is room for 12; the 4 extra cover the shortest inputs.
    std::vector<unsigned char> encoded(plain.size() * 2 + 4);
    const int size = EVP_EncodeBlock(encoded.data(), plain.data(), static_cast<int>(plain.size()));
    // A header loses the space at its end.
    return HeaderOf(request, "authorization") ==
           fmt::format("Basic{}{}", size > 0 ? " " : "", std::string(encoded.begin(), encoded.begin() + size));
}

std::filesystem::path FileOf(const World& world, PlayerId id) {
    return world.OwnFolder / fmt::format("avatars/{}.png", id);
}

std::optional<std::string> PictureOf(const World& world, PlayerId id) {
    const auto& uploads = world.State<Uploads>().Pictures;
    if (const auto uploaded = uploads.find(id); uploaded != uploads.end()) return uploaded->second;
    // New players have no ready portrait, so without an upload there is no picture. An empty
    // OwnFolder must not reach FileOf, which would give a path relative to the working folder.
    if (id >= FirstPlayerId) return world.OwnFolder.empty() ? std::nullopt : Engine::ReadWholeFile(FileOf(world, id));
    // One picture is lost, to show what a client does then. No new player meets this person's guild at first.
    const bool isLost = id == 307;
    const auto person = DescribeProfile(world, id, 0);
    // Whoever has version 0 must have no picture either, so that "av" and the download agree.
    if (isLost || AvatarVersionOf(id) == 0 || !person) return std::nullopt;
    return Engine::ReadWholeFile(ContentFolder() /
                                 fmt::format("avatars/{}/{}.png", world.Settings.Product, FaceOf(*person)));
}

HttpResponse Download(const HttpCall& call) {
    auto picture = PictureOf(call.World, IdOf(call.Rest));
    return picture ? HttpResponse{200, std::move(*picture), "image/png"} : NotFound();
}

HttpResponse Upload(const HttpCall& call) {
    World& world = call.World;
    if (!IsAuthorized(call.Request, world.Settings.AvatarsUploadCredentials)) return {401, "wrong credentials\n"};
    Player* const player = world.SenderOf({{"token", call.Request.FormField("token")}});
    if (!player) return {403, "unknown token\n"};
    const std::string_view picture = call.Request.FormField("file");
    // The hex escape ends after 89, because P is no hex digit.
    if (!picture.starts_with("\x89PNG")) return {400, "the file is no PNG\n"};

    if (world.OwnFolder.empty())
        world.State<Uploads>().Pictures[player->Id()] = picture;
    else
        Engine::SaveFileSafely(FileOf(world, player->Id()), picture, Engine::ScratchFolderIn(world.OwnFolder));
    std::int64_t& version = NumberAt(player->Wire, "av");
    // The version must rise with each upload, even with two in one second or a clock set back:
    // 1000 at time 1000 becomes 1001, and at time 2000 it becomes 2000.
    version = std::max(version + 1, call.Now);
    return {};
}

void AddAddress(const Call& call, Document& answer) {
    // The doubled braces come out as a plain {0} at the end of the address, where the player's id
    // belongs.
    DocumentAt(answer, "setup")["avatar_url"] = fmt::format("{}{}{{0}}", call.World.Url, AvatarsPath);
}

const Registered registered{{.Additions = {{StaticDataTask, AddAddress}},
                             .Paths = {{"GET", AvatarsPath, Download}, {"POST", "/api/uploadavatar/", Upload}}}};

}  // namespace

// Person 102 gets 1710000102 and person 104 gets 0. PictureOf relies on that 0.
std::int64_t AvatarVersionOf(PlayerId ownPerson) { return ownPerson % 4 == 0 ? 0 : 1'710'000'000 + ownPerson; }

}  // namespace Server
