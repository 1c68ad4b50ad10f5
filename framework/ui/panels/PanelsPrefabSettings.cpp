/*
 * Finds the template path for a panel type: the first row of that type wins, and the folder plus
 * the type's name serves where there is none. Lookup and validation share FirstRow, so they agree
 * on which row counts.
 */
#include "framework/ui/panels/PanelsPrefabSettings.h"

#include "framework/core/Services.h"

namespace Tessane {

std::string PanelsPrefabSettings::GetPanelAssetPath(PanelType type) const {
    const auto row = FirstRow(type);
    if (row != _resources.end()) return row->ResourcePath;
    return _folder.empty() ? "" : _folder + NameOf(type);
}

void PanelsPrefabSettings::AssignPrefabs(const std::vector<PanelData>&) {
    Services::Log().Warning("assigning panel prefabs not supported in runtime");
}

void PanelsPrefabSettings::Validate() const {
    // With rows A, B, A the third is reported: the lookup stops at the first A and never reaches
    // it.
    for (auto row = _resources.begin(); row != _resources.end(); ++row)
        if (FirstRow(row->PanelType) != row) Services::Log().Error("duplicated panel type: " + row->ResourcePath);
}

std::vector<PanelsPrefabSettings::PanelData>::const_iterator PanelsPrefabSettings::FirstRow(PanelType type) const {
    return std::ranges::find(_resources, type, &PanelData::PanelType);
}

}  // namespace Tessane
