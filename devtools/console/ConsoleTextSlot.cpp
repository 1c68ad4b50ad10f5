/*
 * Fills one slot with a line's text in the colour of its priority. The colours are searched in
 * order, so the first of two entries for a priority wins.
 */
#include "devtools/console/ConsoleTextSlot.h"

#include "engine/content/Registered.h"
#include "engine/text/Label.h"

namespace Velmora {

static const Registered<ConsoleTextSlot> registered;

void ConsoleTextSlot::Set(Priority priority, const std::string& text) {
    _text->SetColor(GetColor(priority));
    _text->SetText(text);
}

Color ConsoleTextSlot::GetColor(Priority priority) const {
    const auto found = std::ranges::find(_colors, priority, &PriorityColor::Priority);
    return found != _colors.end() ? found->Color : Color{1, 1, 1};
}

}  // namespace Velmora
