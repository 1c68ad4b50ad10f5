#pragma once
#include "engine/base/Namespaces.h"
#include "engine/scene/Component.h"
#include "game/model/gifts/GiftType.h"

#include <variant>

namespace Velmora {

// Not the gift itself: that may be collected, and empty, before its turn comes.
struct NotificationSlotGiftConfig {
    std::int64_t SenderId = 0;
    GiftType Type = GiftType::None;
    std::int64_t Amount = 0;
};

struct NotificationSlotBattleConfig {
    std::int64_t GuildId = 0;  // the one that has scored
    int Outpost = 0;
    int Score1 = 0, Score2 = 0;  // the own guild's first
    bool Won = false;
    std::uint64_t TournamentIcon = 0;  // a file id, 0 for a battle of the league
};

struct NotificationSlotGuildRankingPositionChangedConfig {
    int OldPosition = 0, NewPosition = 0;
};

using NotificationSlotConfig = std::variant<NotificationSlotGiftConfig, NotificationSlotBattleConfig,
                                            NotificationSlotGuildRankingPositionChangedConfig>;

// One kind of toast. A derived class says only what it shows.
class LocalNotificationSlot : public Component {
public:
    Routine Play(NotificationSlotConfig config);  // in, stay, out

protected:
    virtual void Setup(const NotificationSlotGiftConfig&) {}
    virtual void Setup(const NotificationSlotBattleConfig&) {}
    virtual void Setup(const NotificationSlotGuildRankingPositionChangedConfig&) {}
    virtual Routine Stay();

private:
    void Place(float shown);

    Ref<SceneObject> _rect = Field("_rect", SameObject);  // at its place while its y is 0
    Ref<CanvasGroup> _canvasGroup = Field("_canvasGroup", SameObject);
};

}  // namespace Velmora
