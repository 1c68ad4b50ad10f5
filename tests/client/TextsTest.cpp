// Whatever the player reads comes from content/vl_translations.json, and is there in every language.
#include "engine/base/Files.h"
#include "framework/core/utils/Json.h"
#include "tests/support/engine/EngineTest.h"

#include <regex>
#include <set>

namespace Velmora {
namespace {

namespace fs = std::filesystem;

const fs::path TableFile = "content/vl_translations.json";

// A file that cannot be read counts as empty text, so a scan finds nothing in it instead of
// stopping.
std::string Read(const fs::path& file) { return ReadWholeFile(ProjectFolder() / file).value_or(""); }

std::vector<fs::path> FilesIn(std::initializer_list<const char*> folders, const std::set<fs::path>& extensions) {
    std::vector<fs::path> files;
    for (const char* folder : folders)
        for (const auto& file : fs::recursive_directory_iterator(ProjectFolder() / folder))
            if (extensions.contains(file.path().extension()))
                files.push_back(file.path().lexically_relative(ProjectFolder()));
    // The paths are relative to the project folder by now, as TableFile is; absolute ones would
    // not compare equal.
    std::erase(files, TableFile);
    // Players do not see these.
    std::erase_if(files, [](const fs::path& file) { return file.parent_path() == "content/DevTools"; });
    return files;
}

// The result is a set, so neither the order nor the number of the matches counts when two texts
// are compared.
std::set<std::string> Matches(const std::string& text, const std::regex& pattern) {  // what its first group holds
    return {std::sregex_token_iterator(text.begin(), text.end(), pattern, 1), {}};
}

class TextsTest : public testing::Test {
protected:
    const std::string _tableText = Read(TableFile);
    const Json::Object _table = Json::Deserialize(_tableText);
};

TEST_F(TextsTest, EachTagStandsOnceAndHasTheSamePlacesInEachLanguage) {
    ASSERT_TRUE(_table.As<Json::Map>()) << TableFile << " is no JSON object";
    // Takes the number alone, so "{0}" and "{0:x}" are the same place.
    const std::regex place(R"(\{(\d+))");
    for (const auto& [tag, row] : *_table.As<Json::Map>()) {
        const auto textIn = [&row = row](const char* language) {
            const Json::Object* text = row.Find(language);
            return text && text->As<std::string>() ? *text->As<std::string>() : "";
        };
        for (const char* language : {"en", "de", "fr"}) {
            EXPECT_NE(textIn(language), "") << tag << ", " << language;
            // A language may reorder or repeat places: "{1} of {0}" agrees with "{0}/{1}", while
            // "{0}" alone does not.
            EXPECT_EQ(Matches(textIn(language), place), Matches(textIn("en"), place)) << tag << ", " << language;
        }
        // The parsed map holds a tag once whatever the file says, so the raw text is searched from
        // both ends. The opening quote keeps a longer tag with the same ending from counting.
        const std::string key = '"' + tag + "\":";
        EXPECT_EQ(_tableText.find(key), _tableText.rfind(key)) << tag << " stands twice";
    }
}

TEST_F(TextsTest, KestrowHasNeitherDiceNorTreasureChestsInGerman) {
    const Json::Object kestrow = Json::Deserialize(Read("localserver/data/Kestrow.json"));
    const Json::Object& own = *kestrow.Find("StaticData")->Find("static_clientstrings");
    const std::regex foreign("[Ww]ürf|[Ww]urf|[Tt]ruhe");
    for (const auto& [tag, row] : *_table.As<Json::Map>()) {
        // The product's own German text replaces the common one, which is judged only where there
        // is no such text.
        const Json::Object* changed = own.Find(tag);
        const Json::Object* text = changed ? changed->Find("de") : nullptr;
        const std::string shown = *(text ? text : row.Find("de"))->As<std::string>();
        EXPECT_FALSE(std::regex_search(shown, foreign)) << tag << ": " << shown;
    }
}

TEST_F(TextsTest, EachTagOfTheCodeAndTheTemplatesHasAText) {
    // One that ends in "_" is only the beginning of a tag.
    const std::regex tag(R"re("((?:T|I|Q|TUTORIAL|GENERIC)_[A-Z0-9_]*[A-Z0-9])")re");
    for (const fs::path& file :
         FilesIn({"framework", "game", "services", "client", "content"}, {".h", ".cpp", ".json"})) {
        std::istringstream lines(Read(file));
        for (std::string line; std::getline(lines, line);) {
            // A tag named only in a comment needs no text. The space after the slashes keeps those
            // inside an address from cutting the line.
            line = line.substr(0, line.find("// "));
            if (line.find('"') == line.npos) continue;
            for (const std::string& name : Matches(line, tag))
                EXPECT_TRUE(_table.Find(name)) << file << " names " << name;
        }
    }
}

TEST_F(TextsTest, NoTemplateHoldsWordsOfItsOwn) {
    // The first group holds the literal text. "[^}]*" stops at the first closing brace, so "_text"
    // has to stand before it to count as the label's.
    const std::regex shownText(R"re((?:"Label"\s*:\s*\{[^}]*"_text"|"_textFormat")\s*:\s*"([^"]*)")re");
    // What is left after taking out places and markup may hold single letters, but not two in a
    // row. They are replaced by a space, not by nothing, so that "x{0}m" becomes "x m" and not a
    // word.
    const std::regex placeOrMarkup(R"(\{[^}]*\}|<[^>]*>)"), word("[A-Za-z]{2}");
    for (const fs::path& file : FilesIn({"content"}, {".json"}))
        for (const std::string& text : Matches(Read(file), shownText))
            EXPECT_FALSE(std::regex_search(std::regex_replace(text, placeOrMarkup, " "), word)) << file << ": " << text;
}

}  // namespace
}  // namespace Velmora
