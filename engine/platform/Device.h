#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Single.h"

#include <optional>
#include <string>

namespace Engine {

class Preferences;

enum class NetworkReachability { NotReachable, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork };
constexpr std::string_view NamesOf(NetworkReachability) {
    return "NotReachable ReachableViaCarrierDataNetwork ReachableViaLocalAreaNetwork";
}

// The machine that the game runs on. Its facts are read at the start; tests may put others in their place.
class Device : public Single<Device> {
public:
    explicit Device(Preferences& preferences);

    // The part of the canvas where nothing is cut off, which is all of it. In canvas units and, like every screen
    // point, from the middle of the window.
    Rect SafeArea() const;

    NetworkReachability Reachability() const;  // as it is now; says nothing of whether a server answers

    std::string Name, Model, GraphicsDeviceName, OperatingSystem;
    std::string Id;  // random, made at the first start and kept in the preferences
    int MemoryMB = 0;
    int SoftKeyboardHeight = 0;  // in pixels, while one is on the screen: never on a computer

    // For tests.
    std::optional<Rect> ForcedSafeArea;
    std::optional<NetworkReachability> ForcedReachability;
};

}  // namespace Engine
