/*
 * Toggles the section's dropdown list on start, so that the picture shows it open.
 */
#include "engine/content/Registered.h"
#include "engine/input/Dropdown.h"

namespace Tessane {
namespace {

class ControlsSection : public Component {
    void OnStart() override { Object().GetBelow<Dropdown>()->ToggleList(); }
};

const Registered<ControlsSection> registered;

}  // namespace
}  // namespace Tessane
