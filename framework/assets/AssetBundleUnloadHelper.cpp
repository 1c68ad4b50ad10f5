/*
 * Records in which frame a bundle file was unloaded and makes a new load of the same name wait
 * until it is no longer marked as loaded and FRAMES_DELAY frames have passed.
 */
#include "framework/assets/AssetBundleUnloadHelper.h"

#include "engine/content/Registered.h"
#include "engine/scene/Time.h"

namespace Tessane {

static const Registered<AssetBundleUnloadHelper> registered;

void AssetBundleUnloadHelper::UnloadBundle(const std::string& fileName) {
    if (fileName.empty()) return;
    _loaded.erase(fileName);
    _unloadFrames[fileName] = Time::Frame();
}

void AssetBundleUnloadHelper::MarkLoaded(const std::string& fileName) {
    if (!fileName.empty()) _loaded.insert(fileName);
}

Routine AssetBundleUnloadHelper::WaitForBundleToLoad(std::string fileName) {
    co_await Until([&] { return !IsLoaded(fileName); });
    // Looked up after the wait, since UnloadBundle writes the frame as it clears the mark.
    // Unloaded in frame 100 and asked for in 101, it waits 100 + 2 - 101 = 1 frame.
    const auto unload = _unloadFrames.find(fileName);
    if (unload != _unloadFrames.end()) co_await Frames(unload->second + FRAMES_DELAY - Time::Frame());
}

}  // namespace Tessane
