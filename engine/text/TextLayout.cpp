// Pango brings the line breaks, and other fonts for the scripts that ours lacks.
#include "engine/text/TextLayout.h"

#include "engine/text/Utf8.h"

#include <pango/pangocairo.h>

namespace Engine {

namespace {

constexpr const char* FontFamily = "Lato";
constexpr float LineHeight = 1.2f;  // of the font size, whichever font a letter comes from

// Cairo puts every letter on a whole pixel, which spaces small texts unevenly. So they are drawn this many times as
// wide, and squeezed.
constexpr int SamplesPerPixel = 3;

constexpr int LongestItem = 400;                 // bytes without a place for a line break
constexpr std::size_t MostCounted = 20'000'000;  // bytes, by Pango: a tenth of a second

template <class T>
using Held = std::unique_ptr<T, void (*)(T*)>;

float FromPango(int length) { return static_cast<float>(length) / PANGO_SCALE; }
int ToPango(float length) { return static_cast<int>(std::clamp(length, -1e6f, 1e6f) * PANGO_SCALE); }

Rect FromPango(const PangoRectangle& r) {
    return {{FromPango(r.x), -FromPango(r.y + r.height)}, {FromPango(r.x + r.width), -FromPango(r.y)}};
}

// Nothing is fitted to pixels, since nobody knows yet how large they will be.
PangoLayout* NewLayout() {
    PangoContext* context = pango_font_map_create_context(pango_cairo_font_map_get_default());
    const Held<cairo_font_options_t> options(cairo_font_options_create(), cairo_font_options_destroy);
    cairo_font_options_set_antialias(options.get(), CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context, options.get());
    pango_context_set_round_glyph_positions(context, false);
    PangoLayout* layout = pango_layout_new(context);
    g_object_unref(context);
    return layout;
}

// Null for a link, which has no look of its own, and for a colour that is none.
PangoAttribute* NewAttribute(const RichText::Span& span) {
    switch (span.Style) {
        case RichText::Style::Bold: return pango_attr_weight_new(PANGO_WEIGHT_BOLD);
        case RichText::Style::Italic: return pango_attr_style_new(PANGO_STYLE_ITALIC);
        case RichText::Style::Underlined: return pango_attr_underline_new(PANGO_UNDERLINE_SINGLE);
        case RichText::Style::Colored:
            if (PangoColor color; pango_color_parse(&color, span.Value.c_str()))
                return pango_attr_foreground_new(color.red, color.green, color.blue);
            break;
        case RichText::Style::Link: break;
    }
    return nullptr;
}

void Insert(PangoAttrList& attributes, PangoAttribute* attribute, std::size_t begin, std::size_t end) {
    attribute->start_index = begin;
    attribute->end_index = end;
    pango_attr_list_insert(&attributes, attribute);
}

// Where Pango has to break a word, it measures all that is left of it anew for each line. But it measures no further
// than an attribute reaches, and this one says what holds anyway.
void DivideLongWords(PangoAttrList& attributes, const std::string& text) {
    if (text.size() <= LongestItem) return;
    std::vector<PangoLogAttr> gaps(CharacterCount(text) + 1);
    pango_get_log_attrs(text.data(), static_cast<int>(text.size()), -1, pango_language_get_default(), gaps.data(),
                        static_cast<int>(gaps.size()));
    const char *begin = text.data(), *at = begin;
    for (const PangoLogAttr& gap : gaps) {
        if (gap.is_line_break) begin = at;
        if (gap.is_cursor_position && at - begin > LongestItem) {
            Insert(attributes, pango_attr_fallback_new(true), begin - text.data(), at - text.data());
            begin = at;
        }
        at = g_utf8_next_char(at);
    }
}

// For each paragraph, Pango counts all letters before it anew. Where that becomes too much, the lines run on.
void JoinLines(std::string& text, std::size_t mostCounted) {
    std::size_t counted = 0;
    for (std::size_t at = 0; at < text.size(); ++at)
        for (const std::string_view lineBreak : {"\n", "\r", "\u2029"})
            if (text.compare(at, lineBreak.size(), lineBreak) == 0 && (counted += at + 1) > mostCounted)
                text.replace(at, lineBreak.size(), lineBreak.size(), ' ');
}

Held<PangoAttrList> AttributesOf(const RichText& text, float fontSize) {
    Held<PangoAttrList> attributes(pango_attr_list_new(), pango_attr_list_unref);
    pango_attr_list_insert(attributes.get(), pango_attr_insert_hyphens_new(false));  // they would falsify addresses
    pango_attr_list_insert(attributes.get(), pango_attr_line_height_new_absolute(ToPango(fontSize * LineHeight)));
    for (const RichText::Span& span : text.Spans)
        if (PangoAttribute* attribute = NewAttribute(span)) Insert(*attributes, attribute, span.Begin, span.End);
    DivideLongWords(*attributes, text.Plain);
    return attributes;
}

// Cairo's colours are multiplied by alpha, ours are not. Empty pixels take the text's colour, or a stretched or turned
// text would get dark edges.
Pixels Squeezed(cairo_surface_t* surface, int width, int height, const Color& color) {
    cairo_surface_flush(surface);
    const auto* sample = reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(surface));
    Pixels pixels(width, height, ToPixel({color.R, color.G, color.B, 0}));
    for (Pixel& pixel : pixels.Data) {
        unsigned alpha = 0, red = 0, green = 0, blue = 0;
        for (int i = 0; i < SamplesPerPixel; ++i, ++sample) {
            alpha += *sample >> 24;
            red += *sample >> 16 & 0xFF;
            green += *sample >> 8 & 0xFF;
            blue += *sample & 0xFF;
        }
        if (alpha == 0) continue;
        const auto straight = [alpha](unsigned sum) { return std::uint8_t(std::min(255u, sum * 255 / alpha)); };
        pixel = {straight(red), straight(green), straight(blue), std::uint8_t(alpha / SamplesPerPixel)};
    }
    return pixels;
}

}  // namespace

TextLayout::TextLayout(RichText text, float fontSize, const TextRoom& room, TextAlignment alignment)
    : _text(std::move(text)), _layout(NewLayout(), g_object_unref) {
    const Held<PangoFontDescription> font(pango_font_description_new(), pango_font_description_free);
    pango_font_description_set_family_static(font.get(), FontFamily);
    pango_font_description_set_absolute_size(font.get(), ToPango(std::max(fontSize, 1.0f)));
    pango_layout_set_font_description(_layout.get(), font.get());
    if (room.Shortens) pango_layout_set_ellipsize(_layout.get(), PANGO_ELLIPSIZE_END);
    if (room.Height) pango_layout_set_height(_layout.get(), ToPango(std::max(*room.Height, 0.0f)));
    if (room.Width) {
        pango_layout_set_width(_layout.get(), ToPango(*room.Width));
        pango_layout_set_wrap(_layout.get(), PANGO_WRAP_WORD_CHAR);
        pango_layout_set_alignment(_layout.get(), alignment == TextAlignment::Center  ? PANGO_ALIGN_CENTER
                                                  : alignment == TextAlignment::Right ? PANGO_ALIGN_RIGHT
                                                                                      : PANGO_ALIGN_LEFT);
    }
    JoinLines(_text.Plain, room.Wraps ? MostCounted : 0);
    std::ranges::replace(_text.Plain, '\t', ' ');  // for each tab, Pango counts all the stops before it
    pango_layout_set_single_paragraph_mode(_layout.get(), !room.Wraps);
    pango_layout_set_text(_layout.get(), _text.Plain.data(), static_cast<int>(_text.Plain.size()));
    pango_layout_set_attributes(_layout.get(), AttributesOf(_text, fontSize).get());
}

Vector2 TextLayout::Size() const {
    PangoRectangle lines;
    pango_layout_get_extents(_layout.get(), nullptr, &lines);
    return FromPango(lines).Size();
}

Rect TextLayout::InkBounds() const {
    PangoRectangle ink;
    pango_layout_get_extents(_layout.get(), &ink, nullptr);
    return FromPango(ink);
}

bool TextLayout::IsShortened() const { return pango_layout_is_ellipsized(_layout.get()); }

std::vector<Rect> TextLayout::AreasOf(std::size_t begin, std::size_t end) const {
    std::vector<Rect> areas;
    const Held<PangoLayoutIter> lines(pango_layout_get_iter(_layout.get()), pango_layout_iter_free);
    do {
        PangoLayoutLine* line = pango_layout_iter_get_line_readonly(lines.get());
        // Cut to the line, or Pango would go on to the edges of the layout.
        const int from = std::max<int>(begin, line->start_index);
        const int to = std::min<int>(end, line->start_index + line->length);
        if (from >= to) continue;
        int top, bottom, *edges, count;
        pango_layout_iter_get_line_yrange(lines.get(), &top, &bottom);
        pango_layout_line_get_x_ranges(line, from, to, &edges, &count);
        for (int i = 0; i < count; ++i)
            areas.push_back(FromPango({edges[2 * i], top, edges[2 * i + 1] - edges[2 * i], bottom - top}));
        g_free(edges);
    } while (pango_layout_iter_next_line(lines.get()));
    return areas;
}

std::string TextLayout::LinkAt(Vector2 point) const {
    for (const RichText::Span& span : _text.Spans)
        if (span.Style == RichText::Style::Link)
            for (const Rect& area : AreasOf(span.Begin, span.End))
                if (area.Contains(point)) return span.Value;
    return {};
}

Rect TextLayout::CaretAt(std::size_t place) const {
    PangoRectangle caret;
    pango_layout_get_cursor_pos(_layout.get(), static_cast<int>(std::min(place, _text.Plain.size())), &caret, nullptr);
    return FromPango(caret);
}

std::size_t TextLayout::PlaceNearest(Vector2 point) const {
    int letter = 0, charactersBehind = 0;
    pango_layout_xy_to_index(_layout.get(), ToPango(point.X), ToPango(-point.Y), &letter, &charactersBehind);
    return letter + ByteOffsetOf(std::string_view(_text.Plain).substr(letter), charactersBehind);
}

std::size_t TextLayout::Step(std::size_t place, int direction) const {
    int count = 0;
    const PangoLogAttr* gaps = pango_layout_get_log_attrs_readonly(_layout.get(), &count);
    int gap = CharacterCount(std::string_view(_text.Plain).substr(0, place)) + direction;
    while (gap > 0 && gap < count && !gaps[gap].is_cursor_position) gap += direction;
    return ByteOffsetOf(_text.Plain, gap);
}

Pixels TextLayout::Rasterize(const Rect& area, float pixelsPerUnit, const Color& color) const {
    const Vector2 size = area.Size() * pixelsPerUnit;
    const int width = std::lround(size.X), height = std::lround(size.Y);
    const Held<cairo_surface_t> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width * SamplesPerPixel, height), cairo_surface_destroy);
    if (!cairo_image_surface_get_data(surface.get())) return {};

    const Held<cairo_t> cairo(cairo_create(surface.get()), cairo_destroy);
    cairo_scale(cairo.get(), pixelsPerUnit * SamplesPerPixel, pixelsPerUnit);
    cairo_move_to(cairo.get(), -area.Min.X, area.Max.Y);
    cairo_set_source_rgb(cairo.get(), color.R, color.G, color.B);
    pango_cairo_show_layout(cairo.get(), _layout.get());
    return Squeezed(surface.get(), width, height, color);
}

}  // namespace Engine
