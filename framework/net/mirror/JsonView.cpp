#include "framework/net/mirror/JsonView.h"

namespace Tessane {

JsonView JsonView::operator[](std::string_view key) const {
    if (IsObject())
        for (JsonView name = Ahead(1); name.Kind() != Tag::ObjectEnd; name = name.Ahead(1).Next())
            if (name.Text() == key) return name.Ahead(1);
    return {};
}

LooseValue JsonView::Loose() const {
    switch (Kind()) {
        case Tag::True: return true;
        case Tag::False: return false;
        case Tag::Whole: return Number<std::int64_t>();
        case Tag::LargeWhole: return Number<std::uint64_t>();
        case Tag::Fraction: return Number<double>();
        case Tag::Text: return std::string(Text());
        default: return {};
    }
}

}  // namespace Tessane
