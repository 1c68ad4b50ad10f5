/*
 * Fills three lists on start with numbered rows such as "3 of 30": a plain list, a scrolled one
 * and one that mixes two templates. All three share one way of writing a row.
 */
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "framework/ui/lists/ScrolledSlots.h"
#include "framework/ui/lists/SlotsWithDifferentTemplates.h"

namespace Tessane {
namespace {

auto NumberedUpTo(int count) {
    return [count](Label& row, int index) { row.SetText(std::to_string(index + 1) + " of " + std::to_string(count)); };
}

class ListsSection : public Component {
    void OnStart() override {
        _plain->RebuildSlots(5, NumberedUpTo(5));
        _scrolled->RebuildSlots(30, NumberedUpTo(30));
        // The last function picks the template by index: 0, 3 and 6 become headings, the rest
        // rows.
        _mixed->RebuildSlots(9, NumberedUpTo(9), [this](int index) { return index % 3 == 0 ? _heading : _row; });
    }

    Ref<Slots> _plain = Field("_plain");
    Ref<ScrolledSlots> _scrolled = Field("_scrolled");
    Ref<SlotsWithDifferentTemplates> _mixed = Field("_mixed");
    Template _row = Field("_row"), _heading = Field("_heading");
};
const Registered<ListsSection> section;

}  // namespace
}  // namespace Tessane
