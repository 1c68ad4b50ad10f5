// Estimates of the memory that a picture takes on the graphics card. Any thread may ask.
#pragma once
#include "engine/base/Namespaces.h"
#include "engine/canvas/Sprite.h"

namespace Tessane {

// clang-format off
enum class TextureFormat {
    RGBA32, ARGB32, RGB24,
    Alpha8, R8,
    ARGB4444, RGB565, R16, RGBA4444, RHalf, YUY2, RG16,
    RGBAHalf, RGFloat, RGBAFloat,
    DXT1, DXT1Crunched, DXT5, DXT5Crunched,
    PVRTC_RGB2, PVRTC_RGBA2, PVRTC_RGB4, PVRTC_RGBA4,
    ETC_RGB4, ETC_RGB4Crunched, ETC2_RGB, ETC2_RGBA1, ETC2_RGBA8, ETC2_RGBA8Crunched,
    EAC_R, EAC_R_SIGNED, EAC_RG, EAC_RG_SIGNED,
    BC4, BC5, BC6H, BC7,
    ASTC_4x4, ASTC_5x5, ASTC_6x6, ASTC_8x8, ASTC_10x10, ASTC_12x12,
};
// clang-format on

struct TextureDescription {
    int Width = 0, Height = 0;
    TextureFormat Format = TextureFormat::RGBA32;
    int MipLevels = 1;
};

namespace Texture2DExtensions {

std::int64_t GetMemoryUsageBytes(const TextureDescription& texture);
std::int64_t GetMemoryUsageBytes(const Sprite& sprite);  // RGBA32 in one level, at its own size; 0 for none
std::int64_t GetSizeForBlockCompressed(int texWidth, int texHeight, int blockDimension, int bytesPerBlock);

}  // namespace Texture2DExtensions
}  // namespace Tessane
