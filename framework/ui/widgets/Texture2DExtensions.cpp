/*
 * Estimates a picture's size from its format and its width and height, without asking the graphics
 * card. The first level is worked out per pixel or per compressed block, and smaller levels are
 * added as quarters of the one before.
 */
#include "framework/ui/widgets/Texture2DExtensions.h"

#include <cmath>

namespace Tessane::Texture2DExtensions {

namespace {

std::int64_t BytesOfFirstLevel(const TextureDescription& texture) {
    using enum TextureFormat;
    // Widened before the multiplication, since the product of two large sides can exceed an int.
    const std::int64_t pixels = std::int64_t{texture.Width} * texture.Height;
    const auto blocks = [&](int dimension, int bytes) {
        return GetSizeForBlockCompressed(texture.Width, texture.Height, dimension, bytes);
    };
    switch (texture.Format) {
        case Alpha8:
        case R8: return pixels;
        case ARGB4444:
        case RGB565:
        case R16:
        case RGBA4444:
        case RHalf:
        case YUY2:
        case RG16: return pixels * 2;
        case DXT1:
        case DXT1Crunched:
        case PVRTC_RGB4:
        case PVRTC_RGBA4:
        case ETC_RGB4:
        case EAC_R:
        case EAC_R_SIGNED:
        case ETC2_RGB:
        case ETC2_RGBA1:
        // These formats pack 4 by 4 pixels into 8 bytes, half a byte for each: 256 by 256 pixels
        // take 32768 bytes.
        case ETC_RGB4Crunched: return pixels / 2;
        case DXT5:
        case DXT5Crunched:
        case EAC_RG:
        case EAC_RG_SIGNED:
        case ETC2_RGBA8:
        case ETC2_RGBA8Crunched: return pixels;
        case PVRTC_RGB2:
        case PVRTC_RGBA2: return pixels / 4;
        case RGBAHalf:
        case RGFloat: return pixels * 8;
        case RGBAFloat: return pixels * 16;
        case BC4: return blocks(4, 8);
        case BC5:
        case BC6H:
        case BC7:
        case ASTC_4x4: return blocks(4, 16);
        case ASTC_5x5: return blocks(5, 16);
        case ASTC_6x6: return blocks(6, 16);
        case ASTC_8x8: return blocks(8, 16);
        case ASTC_10x10: return blocks(10, 16);
        case ASTC_12x12: return blocks(12, 16);
        // Left for RGBA32, ARGB32 and RGB24, so the last is counted with four bytes a pixel too.
        default: return pixels * 4;
    }
}

}  // namespace

std::int64_t GetMemoryUsageBytes(const TextureDescription& texture) {
    std::int64_t sum = 0, bytes = BytesOfFirstLevel(texture);
    // RGBA32 at 256 by 256 with three levels gives 262144 + 65536 + 16384 = 344064 bytes. With no
    // levels the sum is 0.
    for (int level = 0; level < texture.MipLevels; ++level, bytes /= 4) sum += bytes;
    return sum;
}

std::int64_t GetMemoryUsageBytes(const Sprite& sprite) {
    if (!sprite) return 0;
    const Vector2 size = sprite->Size();
    // Parts of a pixel count as whole ones: 10.2 by 5 becomes 11 by 5, or 220 bytes at the default
    // format.
    return GetMemoryUsageBytes(
        {.Width = static_cast<int>(std::ceil(size.X)), .Height = static_cast<int>(std::ceil(size.Y))});
}

std::int64_t GetSizeForBlockCompressed(int texWidth, int texHeight, int blockDimension, int bytesPerBlock) {
    // Rounds up, as a partly filled block is stored whole: a length of 10 in blocks of 4 gives 13
    // / 4 = 3 blocks.
    const auto blocksAlong = [&](std::int64_t length) { return (length + blockDimension - 1) / blockDimension; };
    return blocksAlong(texWidth) * blocksAlong(texHeight) * bytesPerBlock;
}

}  // namespace Tessane::Texture2DExtensions
