#pragma once
#include "engine/scene/Component.h"

#include <unordered_map>
#include <unordered_set>

namespace Tessane {

// Keeps a bundle file from being read again right after it was let go. One for each scene; main thread only.
class AssetBundleUnloadHelper final : public Component {
public:
    static constexpr int FRAMES_DELAY = 2;

    // An empty name is ignored by all of these.
    void UnloadBundle(const std::string& fileName);
    // Holds the name back until it is unloaded. Not for shipped bundles, which all share one name.
    void MarkLoaded(const std::string& fileName);
    bool IsLoaded(const std::string& fileName) const { return _loaded.contains(fileName); }
    Routine WaitForBundleToLoad(std::string fileName);

private:
    std::unordered_map<std::string, int> _unloadFrames;
    std::unordered_set<std::string> _loaded;
};

}  // namespace Tessane
