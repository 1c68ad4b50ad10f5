#include "framework/net/transport/NetworkResponse.h"

#include "engine/base/Console.h"
#include "engine/text/Utf8.h"
#include "framework/net/transport/MaskSecrets.h"

#include <fmt/format.h>
#include <stdexcept>

namespace Tessane {

namespace {

constexpr std::string_view Separator{"\0\n", 2};
constexpr int MostCharactersInLog = 200'000;
constexpr std::size_t MostDocuments = 10'000;  // in a frame: each takes some 700 bytes, however short it is

std::optional<Document> ParsePiece(std::string_view piece, std::size_t spare, const ILogger& logger) {
    try {
        if (piece.find_first_not_of(" \t\r\n") != piece.npos)
            if (Document document(piece, spare); document.Root().IsObject()) return document;
        logger.Error("cannot parse data", {LogTextOf(piece)});
    } catch (const std::invalid_argument& error) {
        logger.Error(std::string("error parsing json: \n") + error.what(),
                     {DescribeException(std::current_exception()), LogTextOf(piece)});
    }
    return std::nullopt;
}

}  // namespace

std::vector<std::string_view> SplitFrame(std::string_view frame) {
    std::vector<std::string_view> pieces;
    for (std::size_t begin = 0; begin < frame.size();) {
        const std::size_t end = std::min(frame.find(Separator, begin), frame.size());
        if (end > begin) pieces.push_back(frame.substr(begin, end - begin));
        begin = end + Separator.size();
    }
    return pieces;
}

std::string LogTextOf(std::string_view frame) {
    const std::string_view beginning = frame.substr(0, ByteOffsetOf(frame, MostCharactersInLog));
    std::string text;
    for (const std::string_view piece : SplitFrame(beginning)) {
        if (!text.empty()) text += '\n';
        text += MaskSecrets(piece);
    }
    return beginning.size() < frame.size() ? text + "…" : text;
}

NetworkResponse ParseFrame(std::string_view frame, const ILogger& logger, std::size_t spare) {
    NetworkResponse response;
    std::vector<std::string_view> pieces = SplitFrame(frame);
    if (pieces.size() > MostDocuments) {
        logger.Error(fmt::format("a frame holds {} documents, reading only {}", pieces.size(), MostDocuments));
        pieces.resize(MostDocuments);
    }
    for (const std::string_view piece : pieces)
        if (auto document = ParsePiece(piece, spare + (frame.end() - piece.end()), logger))
            response.DataUpdates.push_back(std::move(*document));
    return response;
}

}  // namespace Tessane
