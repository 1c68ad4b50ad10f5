#include "localserver/subjects/player/Avatars.h"

#include "engine/base/Files.h"
#include "localserver/subjects/guild/Guilds.h"
#include "localserver/world/World.h"

#include <fmt/format.h>
#include <openssl/evp.h>

namespace Server {

namespace {

constexpr std::int64_t PortraitCount = 9;

std::string HeaderOf(const HttpRequest& request, const std::string& name) {
    const auto header = request.Headers.find(name);
    return header != request.Headers.end() ? header->second : "";
}

bool IsAuthorized(const HttpRequest& request, const std::string& credentials) {
    const std::vector<unsigned char> plain(credentials.begin(), credentials.end());
    std::vector<unsigned char> encoded(plain.size() * 2 + 4);
    const int size = EVP_EncodeBlock(encoded.data(), plain.data(), static_cast<int>(plain.size()));
    // A header loses the space at its end.
    return HeaderOf(request, "authorization") ==
           fmt::format("Basic{}{}", size > 0 ? " " : "", std::string(encoded.begin(), encoded.begin() + size));
}

// Of a multipart form; empty when it has no such field.
std::string_view FormField(const HttpRequest& request, std::string_view name) {
    const std::string_view body = request.Body;
    const std::string boundary = fmt::format("\r\n{}", body.substr(0, body.find("\r\n")));
    for (std::size_t part = 0; part != body.npos;) {
        const std::size_t headEnd = body.find("\r\n\r\n", part), end = body.find(boundary, headEnd);
        if (end == body.npos || end < headEnd + 4) break;
        if (body.substr(part, headEnd - part).find(fmt::format(" name=\"{}\"", name)) != body.npos)
            return body.substr(headEnd + 4, end - headEnd - 4);
        part = end;
    }
    return {};
}

}  // namespace

std::int64_t AvatarVersionOf(PlayerId ownPerson) { return ownPerson % 4 == 0 ? 0 : 1'600'000'000 + ownPerson; }

Avatars::Avatars(const std::filesystem::path& dataFolder)
    : _folder(dataFolder.empty() ? dataFolder : dataFolder / "localserver") {}

std::optional<HttpResponse> Avatars::Answer(World& world, const HttpRequest& request, std::int64_t now) {
    const std::string path = request.Target.substr(0, request.Target.find('?'));
    if (request.Method == "POST" && path == "/api/uploadavatar/") return Upload(world, request, now);
    if (request.Method != "GET" || !path.starts_with(AvatarsPath)) return std::nullopt;
    auto picture = PictureOf(world, IdOf(path.substr(AvatarsPath.size())));
    return picture ? HttpResponse{200, std::move(*picture), "image/png"} : HttpResponse{404, "not found\n"};
}

std::optional<std::string> Avatars::PictureOf(const World& world, PlayerId id) const {
    if (const auto uploaded = _uploaded.find(id); uploaded != _uploaded.end()) return uploaded->second;
    if (id >= FirstPlayerId) return _folder.empty() ? std::nullopt : Engine::ReadWholeFile(FileOf(id));
    const bool isLost = id % 100 == 7 && id > 200;  // one in each guild but the first, to show what a client does then
    if (isLost || AvatarVersionOf(id) == 0 || !DescribeProfile(world, id, 0)) return std::nullopt;
    return Engine::ReadWholeFile(Engine::ProjectFolder() /
                                 fmt::format("localserver/data/avatars/{}.png", id % PortraitCount));
}

HttpResponse Avatars::Upload(World& world, const HttpRequest& request, std::int64_t now) {
    if (!IsAuthorized(request, world.Settings.AvatarsUploadCredentials)) return {401, "wrong credentials\n"};
    Player* const player = world.SenderOf({{"token", FormField(request, "token")}});
    if (!player) return {403, "unknown token\n"};
    const std::string_view picture = FormField(request, "file");
    if (!picture.starts_with("\x89PNG")) return {400, "the file is no PNG\n"};

    if (_folder.empty())
        _uploaded[player->Id()] = picture;
    else
        Engine::SaveFileSafely(FileOf(player->Id()), picture, Engine::ScratchFolderIn(_folder));
    std::int64_t& version = NumberAt(player->Wire, "av");
    version = std::max(version + 1, now);
    return {};
}

std::filesystem::path Avatars::FileOf(PlayerId id) const { return _folder / fmt::format("avatars/{}.png", id); }

}  // namespace Server
