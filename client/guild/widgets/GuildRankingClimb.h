#pragma once
#include "client/guild/widgets/GuildRankingPositionSlot.h"
#include "engine/canvas/LayoutElement.h"
#include "framework/ui/lists/Slots.h"
#include "framework/ui/scroll/ScrollRectEx.h"
#include "framework/ui/scroll/ScrollRectSnap.h"
#include "game/model/guild/Guilds.h"

namespace Velmora {

struct RankingRow {
    int Number = 0;
    int PositionChange = 0;  // -1 for one whom the player has passed
    bool operator==(const RankingRow&) const = default;
};

// The row of the other members at this index, from 0, once the player has moved. Places count from 1.
RankingRow RankingRowAt(int index, int oldPosition, int newPosition);

// The player's guild by level, and their own row on its way from one place to another. Its template is
// Widgets/Guild/RankingClimb.
//
//     _climb->Setup(5, 2);        // the player stands at place 5
//     co_await _climb->Climb();   // a second later at place 2
class GuildRankingClimb : public Component {
public:
    void Setup(int oldPosition, int newPosition);
    Routine Climb();

private:
    void ShowRows(int playerPosition);
    void PutPlayerOnOldPlace();
    Routine PutPlayerTwice();

    Ref<GuildRankingPositionSlot> _playerSlot = Field("_playerSlot");  // among the rows, but outside their layout
    Ref<LayoutElement> _oldPositionMarker = Field("_oldPositionMarker");
    Ref<LayoutElement> _newPositionMarker = Field("_newPositionMarker");
    Ref<SceneObject> _scrollMarker = Field("_scrollMarker");
    Ref<ScrollRectEx> _scroll = Field("_scroll", SameObject);
    Ref<ScrollRectSnap> _snap = Field("_snap", SameObject);
    Ref<Slots> _slots = Field("_slots");
    float _gapHeight = Field("_gapHeight", 85.0f);

    std::shared_ptr<const Bridge::GuildMember> _playerMember;
    std::vector<std::shared_ptr<const Bridge::GuildMember>> _members;  // without the player
    int _oldPosition = 0, _newPosition = 0;
    Latest _placing;
};

}  // namespace Velmora
