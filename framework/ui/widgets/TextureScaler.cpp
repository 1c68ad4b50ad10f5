/*
 * Resizes a picture by nearest lower pixel into a new buffer, which replaces the old one at the
 * end. The rows are split into slices that can be filled at the same time, since each thread
 * writes only its own rows and the source is only read.
 */
#include "framework/ui/widgets/TextureScaler.h"

#include <algorithm>
#include <thread>

namespace Tessane::TextureScaler {

namespace {

// In whole numbers: a rounded ratio would now and then pick the neighbouring pixel.
int Scaled(int index, int from, int to) { return static_cast<int>(std::int64_t{index} * to / from); }

void FillSlice(const Pixels& source, Pixels& result, int slice, int slices) {
    // One slice ends where the next begins: 10 rows in 3 slices give 0 to 2, 3 to 5 and 6 to 9.
    const int end = Scaled(slice + 1, slices, result.Height);
    for (int y = Scaled(slice, slices, result.Height); y < end; ++y) {
        const int sourceY = Scaled(y, result.Height, source.Height);
        for (int x = 0; x < result.Width; ++x)
            result.At(x, y) = source.At(Scaled(x, result.Width, source.Width), sourceY);
    }
}

}  // namespace

void Point(Pixels& texture, int newWidth, int newHeight, EnableThreads enableThreads) {
    if (texture.Data.empty() || newWidth <= 0 || newHeight <= 0) return;
    // The processor count may be reported as 0, which becomes 1; more slices than rows would leave
    // some empty.
    const int slices =
        enableThreads == EnableThreads::Yes ? std::clamp<int>(std::thread::hardware_concurrency(), 1, newHeight) : 1;

    Pixels result(newWidth, newHeight);
    std::vector<std::jthread> workers;
    for (int slice = 0; slice < slices - 1; ++slice)
        workers.emplace_back([&, slice] { FillSlice(texture, result, slice, slices); });
    // The calling thread fills the last slice itself, so one slice needs no worker.
    FillSlice(texture, result, slices - 1, slices);
    workers.clear();  // waits for them
    texture = std::move(result);
}

}  // namespace Tessane::TextureScaler
