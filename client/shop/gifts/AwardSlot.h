#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"
#include "engine/text/Label.h"

namespace Velmora {

namespace Bridge {
class Award;
}

// A row of the gifts screen. It keeps its "5 minutes ago" current.
class AwardSlot : public Component {
public:
    virtual void Setup(const Bridge::Award* award) = 0;  // an award of another kind leaves the row empty
    void UpdateTime();

protected:
    void OnEnable() override;
    void ShowAgeOf(const Bridge::Award* award);

private:
    Routine KeepTimeCurrent();

    Ref<Label> _time = Field("_time");
    std::optional<std::int64_t> _arrival;
};

}  // namespace Velmora
