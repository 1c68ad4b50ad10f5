#include "tests/support/engine/TextFaults.h"

#include "engine/canvas/Display.h"
#include "engine/input/TextCaret.h"
#include "engine/text/Label.h"

#include <fmt/format.h>
#include <glib.h>
#include <regex>

namespace Engine {

namespace {

bool Holds(const std::string& text, const char* pattern) {
    return g_regex_match_simple(pattern, text.c_str(), G_REGEX_RAW, G_REGEX_MATCH_DEFAULT);
}

// By its letters, since the empty room above and below a line may well stick out.
bool Fits(Vector2 letters, Vector2 room) { return letters.X <= room.X + 1 && letters.Y <= room.Y + 1; }

// A word that is wider than its line goes on in the next one.
bool BreaksAWord(const Label& label) {
    static const std::regex word(R"([^\s/-]+)");
    const std::string text = ReadTags(label.Text()).Plain;
    for (std::sregex_iterator found(text.begin(), text.end(), word), end; found != end; ++found) {
        const auto areas = label.Layout().AreasOf(found->position(), found->position() + found->length());
        if (!areas.empty() && areas.front().Min.Y != areas.back().Min.Y) return true;
    }
    return false;
}

}  // namespace

std::vector<std::string> TextFaults() {
    std::vector<std::string> faults;
    for (const Seen& seen : Display::Current().Elements()) {
        const auto* label = dynamic_cast<const Label*>(seen.Element.Get());
        if (!label || seen.Visual.Alpha * label->GetColor().A <= 0 || label->Object().Get<TextCaret>()) continue;
        const auto report = [&](const std::string& fault) {
            faults.push_back(fmt::format("{}: \"{}\" {}", label->Object().Path(), label->Text(), fault));
        };
        const Vector2 letters = label->Layout().InkBounds().Size(), room = seen.Visual.Box.Size();
        if (!label->Shortens() && !Fits(letters, room))
            report(fmt::format("takes {:.0f} x {:.0f} of {:.0f} x {:.0f}", letters.X, letters.Y, room.X, room.Y));
        else if (!label->Shortens() && label->ReadsTags() && BreaksAWord(*label))  // players may write any word
            report("breaks a word");
        if (Holds(label->Text(), R"((?<![\w/=])[A-Z]+_[A-Z0-9])")) report("shows a translation tag");
        if (Holds(label->Text(), R"(\{\d+[,:}])")) report("has an unfilled place");
    }
    return faults;
}

}  // namespace Engine
