#include "localserver/world/Content.h"

#include "engine/base/Files.h"
#include "localserver/world/Subject.h"

#include <cctype>

namespace Server {

namespace {

constexpr std::string_view FileMark = "file:";

void NumberFiles(boost::json::value& part, const Document& files) {
    if (auto* members = part.if_object()) {
        for (auto& member : *members) NumberFiles(member.value(), files);
    } else if (auto* elements = part.if_array()) {
        for (auto& element : *elements) NumberFiles(element, files);
    } else if (const auto* text = part.if_string(); text && text->starts_with(FileMark)) {
        part = NumberIn(DocumentIn(files, text->subview(FileMark.size())), "Id");
    }
}

std::string FileOf(std::string_view product) {
    std::string name = std::string(product) + ".json";
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

}  // namespace

std::filesystem::path ContentFolder() { return Engine::ProjectFolder() / "localserver/data"; }

Document ReadContent(std::string_view name) { return ReadDocument(ContentFolder() / name); }

Document GatherContent(std::string_view product) {
    Document content;
    content["StaticData"] = ReadContent("StaticData.json");
    content["Belongings"] = ReadContent("Belongings.json");
    for (const Subject& subject : Subjects())
        if (!subject.Data.empty()) Merge(content, ReadContent(subject.Data));
    Merge(content, ReadContent(FileOf(product)));

    const Document files = ReadDocument(Engine::ProjectFolder() / "content/assets/assets.json");
    for (auto& member : content) NumberFiles(member.value(), files);
    return content;
}

}  // namespace Server
