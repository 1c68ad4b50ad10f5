#include "engine/canvas/Pixels.h"

#include "engine/base/Console.h"
#include "engine/canvas/EncodePng.h"
#include "engine/canvas/PictureSize.h"

#include <SDL_image.h>
#include <fmt/format.h>
#include <memory>
#include <png.h>

namespace Engine {

namespace {

constexpr unsigned LongestSide = 4096;  // of a PNG or JPEG
constexpr std::size_t MostScans = 100;  // of a JPEG; a usual one has up to ten

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Left to itself the library sets its decoders up at their first use, which two threads must not do at once.
void SetUpDecoders() { [[maybe_unused]] static const int once = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); }

Surface ViewOf(const Pixels& pixels) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(pixels.Data.data()), pixels.Width, pixels.Height, 32,
                                               pixels.BytesPerRow(), SDL_PIXELFORMAT_RGBA32),
            SDL_FreeSurface};
}

// Decodes straight into the result: SDL_image would take three times the memory, and the time to fill it.
std::optional<Pixels> ReadPng(std::string_view bytes) {
    if (!HasSidesUpTo(bytes, LongestSide)) return std::nullopt;
    const std::string plain = WithoutTexts(bytes);
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, plain.data(), plain.size())) return std::nullopt;
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.Data.data(), 0, nullptr)) return std::nullopt;
    return pixels;
}

}  // namespace

std::optional<Pixels> DecodePixels(std::string_view bytes) {
    if (IsPng(bytes)) return ReadPng(bytes);
    if (!HasSidesUpTo(bytes, LongestSide) || CountScans(bytes) > MostScans) return std::nullopt;
    SetUpDecoders();
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> input(
        SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), SDL_RWclose);
    if (!input) return std::nullopt;
    const Surface decoded(IMG_LoadJPG_RW(input.get()), SDL_FreeSurface);
    if (!decoded) return std::nullopt;
    Pixels pixels(decoded->w, decoded->h);
    SDL_SetSurfaceBlendMode(decoded.get(), SDL_BLENDMODE_NONE);
    const Surface target = ViewOf(pixels);
    if (!target || SDL_BlitSurface(decoded.get(), nullptr, target.get(), nullptr) != 0) return std::nullopt;
    return pixels;
}

std::optional<Pixels> DecodePngPixels(std::string_view bytes) {
    // The decoder stops after the last row, and would not miss the end.
    return bytes.rfind("IEND\xae\x42\x60\x82") == bytes.npos ? std::nullopt : ReadPng(bytes);
}

// A somewhat larger file, in a fraction of the time that SDL_image takes.
bool SavePng(const Pixels& pixels, const std::filesystem::path& file) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = pixels.Width;
    image.height = pixels.Height;
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    if (png_image_write_to_file(&image, file.c_str(), false, pixels.Data.data(), 0, nullptr)) return true;
    Console::Error(fmt::format("cannot write the picture {}: {}", file.string(), image.message));
    return false;
}

std::string EncodePng(const Pixels& pixels) {
    SetUpDecoders();
    std::string bytes;
    SDL_RWops output{};
    output.hidden.unknown.data1 = &bytes;
    output.write = [](SDL_RWops* self, const void* data, std::size_t size, std::size_t count) {
        static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
        return count;
    };
    const Surface view = ViewOf(pixels);
    return view && IMG_SavePNG_RW(view.get(), &output, SDL_FALSE) == 0 ? bytes : std::string();
}

}  // namespace Engine
