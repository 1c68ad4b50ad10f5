#pragma once
#include "engine/content/Field.h"
#include "framework/ui/panels/PanelType.h"

namespace Tessane {

// Which template each screen is made from: the one with the screen's name in the folder, unless a row names another.
//
//     "_prefabs": { "_folder": "Panels/", "_resources": [ { "PanelType": "Gifts", "ResourcePath": "Panels/Inbox" } ] }
class PanelsPrefabSettings {
public:
    struct PanelData {
        std::string ResourcePath = Field("ResourcePath");
        Tessane::PanelType PanelType = Field("PanelType");
    };

    std::string GetPanelAssetPath(PanelType type) const;  // empty without a row and a folder
    void AssignPrefabs(const std::vector<PanelData>&);    // the rows are content: the running game refuses others
    void Validate() const;

private:
    std::vector<PanelData>::const_iterator FirstRow(PanelType type) const;

    std::string _folder = Field("_folder");
    std::vector<PanelData> _resources = Field("_resources");
};

}  // namespace Tessane
