/*
 * Builds slots whose template is chosen by index, and moves each slot to its index among the
 * children before its own setup runs.
 */
#include "framework/ui/lists/SlotsWithDifferentTemplates.h"

#include "engine/content/Registered.h"
#include "framework/core/Services.h"

namespace Tessane {

static const Registered<SlotsWithDifferentTemplates> registered;

void SlotsWithDifferentTemplates::Rebuild(int count, const SlotSetup& setup, const TemplateProvider& templateProvider) {
    const auto placeAndSetUp = [&](Component& slot, int index) {
        slot.Object().SetSiblingIndex(index);
        setup.Apply(slot, index);
    };
    RebuildBelow(_parent, count, {setup.Class, setup.Find, placeAndSetUp}, [&](int index) -> std::optional<Template> {
        // Without a provider every index counts as having an empty template, so each gives a
        // warning and no slot.
        if (Template source = templateProvider ? templateProvider(index) : Template()) return source;
        Services::Log().Warning("provided template is null", {}, this);
        return std::nullopt;
    });
}

}  // namespace Tessane
