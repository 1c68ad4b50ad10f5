#pragma once

namespace Tessane {

// What the service locator brings forward once a frame, before any screen's update. See ServiceLocator::AddTicker.
class IMainThreadTicker {
public:
    virtual ~IMainThreadTicker() = default;
    virtual void Tick() = 0;
};

}  // namespace Tessane
