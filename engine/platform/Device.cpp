#include "engine/platform/Device.h"

#include "engine/platform/Preferences.h"
#include "engine/scene/Scene.h"

#include <SDL_cpuinfo.h>
#include <fmt/format.h>
#include <fstream>
#include <ifaddrs.h>
#include <net/if.h>
#include <random>
#include <sys/utsname.h>

namespace Engine {

namespace {

constexpr const char* IdKey = "device_id";

// The rest of the first line that begins with `start`, without quotes. Empty when there is none.
std::string LineOf(const std::string& file, std::string_view start = {}) {
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        std::erase(line, '"');
        if (line.starts_with(start)) return line.substr(start.size());
    }
    return {};
}

std::string ReadModel(const utsname& system) {
    const std::string maker = LineOf("/sys/class/dmi/id/sys_vendor"), model = LineOf("/sys/class/dmi/id/product_name");
    if (model.empty()) return fmt::format("PC ({})", system.machine);
    return maker.empty() ? model : maker + " " + model;
}

std::string ReadGraphicsDeviceName() {
    for (const char* card : {"card0", "card1"}) {  // 0 is often given up by the boot screen's driver
        const std::string file = fmt::format("/sys/class/drm/{}/device/uevent", card);
        const std::string driver = LineOf(file, "DRIVER="), chip = LineOf(file, "PCI_ID=");
        if (!driver.empty()) return chip.empty() ? driver : driver + " " + chip;
    }
    return "Software renderer";
}

std::string ReadOperatingSystem(const utsname& system) {
    const std::string kernel = fmt::format("{} {} {}", system.sysname, system.release, system.machine);
    const std::string distribution = LineOf("/etc/os-release", "PRETTY_NAME=");
    return distribution.empty() ? kernel : distribution + ", " + kernel;
}

std::string KeptId(Preferences& preferences) {
    if (preferences.GetString(IdKey).empty()) {
        std::random_device random;
        preferences.SetString(IdKey, fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random()));
        preferences.Save();  // the server may come to know it before this run ends well
    }
    return preferences.GetString(IdKey);
}

bool LeadsOutside(const ifaddrs& link) {
    return link.ifa_addr && (link.ifa_addr->sa_family == AF_INET || link.ifa_addr->sa_family == AF_INET6) &&
           (link.ifa_flags & IFF_RUNNING) && !(link.ifa_flags & IFF_LOOPBACK);
}

}  // namespace

Device::Device(Preferences& preferences) {
    utsname system{};
    uname(&system);
    Name = system.nodename;
    Model = ReadModel(system);
    GraphicsDeviceName = ReadGraphicsDeviceName();
    OperatingSystem = ReadOperatingSystem(system);
    Id = KeptId(preferences);
    MemoryMB = SDL_GetSystemRAM();
}

Rect Device::SafeArea() const { return ForcedSafeArea.value_or(Scene::Current().Root().LocalRect()); }

NetworkReachability Device::Reachability() const {
    using enum NetworkReachability;
    if (ForcedReachability) return *ForcedReachability;
    ifaddrs* links = nullptr;
    if (getifaddrs(&links) != 0) return NotReachable;
    NetworkReachability best = NotReachable;
    for (const ifaddrs* link = links; link; link = link->ifa_next) {
        const bool isMobile = std::string_view(link->ifa_name).starts_with("ww");  // as Linux names such modems
        if (LeadsOutside(*link))
            best = std::max(best, isMobile ? ReachableViaCarrierDataNetwork : ReachableViaLocalAreaNetwork);
    }
    freeifaddrs(links);
    return best;
}

}  // namespace Engine
