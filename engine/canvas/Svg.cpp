#include "engine/canvas/Svg.h"

#include <librsvg/rsvg.h>
#include <memory>

namespace Engine {

namespace {

std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> Read(const std::string& text) {
    const auto* bytes = reinterpret_cast<const guint8*>(text.data());
    return {rsvg_handle_new_from_data(bytes, text.size(), nullptr), g_object_unref};
}

Vector2 SizeOf(RsvgHandle* drawing) {
    RsvgRectangle box{};
    if (!rsvg_handle_get_intrinsic_size_in_pixels(drawing, &box.width, &box.height))
        rsvg_handle_get_intrinsic_dimensions(drawing, nullptr, nullptr, nullptr, nullptr, nullptr, &box);
    return {static_cast<float>(box.width), static_cast<float>(box.height)};
}

}  // namespace

std::optional<Svg> Svg::Parse(std::string_view text) {
    Svg svg;
    svg._text = text;
    const auto drawing = Read(svg._text);
    if (drawing) svg._size = SizeOf(drawing.get());
    return svg._size.X > 0 && svg._size.Y > 0 ? std::optional(std::move(svg)) : std::nullopt;
}

Raster Svg::Rasterize(int width, int height) const {
    std::vector<std::uint32_t> data(std::size_t(width) * height);
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(data.data()), CAIRO_FORMAT_ARGB32, width,
                                            height, width * static_cast<int>(sizeof(std::uint32_t))),
        cairo_surface_destroy);
    const std::unique_ptr<cairo_t, decltype(&cairo_destroy)> cairo(cairo_create(surface.get()), cairo_destroy);
    cairo_scale(cairo.get(), width / _size.X, height / _size.Y);
    const RsvgRectangle sheet{0, 0, _size.X, _size.Y};
    rsvg_handle_render_document(Read(_text).get(), cairo.get(), &sheet, nullptr);
    cairo_surface_flush(surface.get());
    return {width, height, std::move(data)};
}

}  // namespace Engine
