#pragma once
#include "engine/content/Template.h"
#include "engine/motion/Easing.h"
#include "engine/scene/Callback.h"

namespace Velmora {

// Lengths are in canvas units, times in seconds.
struct CurrencyAnimationSettings {
    struct Range {
        std::int64_t Amount = Field("Amount");
        std::int64_t SpawnCount = Field("SpawnCount");
    };

    std::vector<Range> Ranges = Field("Ranges");  // by rising amount
    Template SpawnTemplate = Field("SpawnTemplate");
    float SpawnRadiusMin = Field("SpawnRadiusMin"), SpawnRadiusMax = Field("SpawnRadiusMax");
    float SpawnDuration = Field("SpawnDuration");
    Easing SpawnEasing = Field("SpawnEasing").As<Easing>();
    float SpawnRate = Field("SpawnRate", 20.0f);  // icons a second, above 0
    float CollectDelay = Field("CollectDelay");
    float CollectDuration = Field("CollectDuration");
    Easing CollectEasing = Field("CollectEasing").As<Easing>();
    float CollectDeviation = Field("CollectDeviation");  // how far the way may bend to either side
};

// An amount within the first range gives one icon for each unit, any other the count of the range that holds it.
// Without ranges there is one icon.
std::int64_t IconsFor(const std::vector<CurrencyAnimationSettings::Range>& ranges, std::int64_t amount);

// Brings a gain into a counter: icons spread around a point and fly on curved ways to this object.
class CurrencyAnimator : public Component {
public:
    // `onCollectStarted` comes when the first icon arrives, with the seconds until the last one does. A fly-in that is
    // still running vanishes, and its notice is dropped. False when the amount gives no icon: no notice comes then.
    bool Animate(Vector2 startOnScreen, Callback<float> onCollectStarted, std::int64_t amount);

private:
    struct Icon {
        Ref<SceneObject> Object;
        Latest Flight;
    };
    Routine Fly(Ref<SceneObject> icon, float delay, Callback<> onArrived);

    std::shared_ptr<const CurrencyAnimationSettings> _settings = Field("_settings");
    Ref<SceneObject> _destinationParent = Field("_destinationParent", SameObject);
    std::vector<Icon> _allCreated;
};

}  // namespace Velmora
