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

// A known row of the same "id" takes over what the new one says.
void AddRow(boost::json::array& rows, const boost::json::value& added) {
    const auto idOf = [](const boost::json::value& row) {
        return row.is_object() ? row.get_object().if_contains("id") : nullptr;
    };
    if (const auto* id = idOf(added))
        for (auto& row : rows)
            if (const auto* known = idOf(row); known && *known == *id)
                return Merge(row.get_object(), added.get_object());
    rows.push_back(added);
}

// In the catalogue, which is "StaticData", rows join the shared ones. Any other list takes the place of the shared one.
void PutBefore(Document& shared, const Document& own, bool isCatalogue = false) {
    for (const auto& [key, value] : own) {
        auto& present = shared[key];
        if (present.is_object() && value.is_object())
            PutBefore(present.get_object(), value.get_object(), isCatalogue || key == "StaticData");
        else if (isCatalogue && present.is_array() && value.is_array())
            for (const auto& row : value.get_array()) AddRow(present.get_array(), row);
        else
            present = value;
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
    content["Guilds"] = ReadContent("Guilds.json");
    for (const Subject& subject : Subjects())
        if (!subject.Data.empty()) Merge(content, ReadContent(subject.Data));
    PutBefore(content, ReadContent(FileOf(product)));
    if (DocumentIn(content, "Belongings").contains("player"))  // it would replace the login's whole "player"
        throw std::runtime_error(
            "\"Belongings\" cannot hold a \"player\": its members begin in NewPlayer (Player.cpp)");

    const Document files = ReadDocument(Engine::ProjectFolder() / "content/assets/assets.json");
    for (auto& member : content) NumberFiles(member.value(), files);
    return content;
}

}  // namespace Server
