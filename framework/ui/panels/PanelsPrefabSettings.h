#pragma once
#include "engine/content/Field.h"
#include "framework/core/Services.h"

namespace Tessane {

// Which template each screen is made from: that of its name in the folder, unless a row names another.
//
//     "_prefabs": { "_folder": "Panels/", "_resources": [ { "PanelType": "Gifts", "ResourcePath": "Panels/Inbox" } ] }
template <class TPanelType>
class PanelsPrefabSettings {
public:
    struct PanelData {
        std::string ResourcePath = Field("ResourcePath");
        TPanelType PanelType = Field("PanelType");
    };

    // Empty without a row and a folder.
    std::string GetPanelAssetPath(TPanelType type) const {
        const auto row = FirstRow(type);
        if (row != _resources.end()) return row->ResourcePath;
        return _folder.empty() ? "" : _folder + NameOf(type);
    }

    // The rows are content: the running game refuses others.
    void AssignPrefabs(const std::vector<PanelData>&) {
        Services::Log().Warning("assigning panel prefabs not supported in runtime");
    }

    void Validate() const {
        for (auto row = _resources.begin(); row != _resources.end(); ++row)
            if (FirstRow(row->PanelType) != row) Services::Log().Error("duplicated panel type: " + row->ResourcePath);
    }

private:
    typename std::vector<PanelData>::const_iterator FirstRow(TPanelType type) const {
        return std::ranges::find(_resources, type, &PanelData::PanelType);
    }

    std::string _folder = Field("_folder");
    std::vector<PanelData> _resources = Field("_resources");
};

}  // namespace Tessane
