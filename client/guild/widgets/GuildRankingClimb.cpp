/*
 * Animates the player's row from an old to a new place in the list of guild members. Setup parts
 * the player from the other members, fills the rows as they stood before, and lays the player's
 * row over a gap at the old place. Climb renumbers the rows and slides that row across while one
 * gap closes and the other opens. It relies on the positions and members that Setup stored, so
 * Setup has to come first.
 */
#include "client/guild/widgets/GuildRankingClimb.h"

#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "engine/canvas/Display.h"
#include "engine/content/Registered.h"
#include "engine/motion/Tween.h"
#include "framework/ui/scroll/ScrollTools.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

constexpr double GapSeconds = 0.5, ClimbSeconds = 1;

const Registered<GuildRankingClimb> registered;

}  // namespace

RankingRow RankingRowAt(int index, int oldPosition, int newPosition) {
    // The index skips the player, so numbers from their new place on are one higher. From 5 to 2,
    // index 0 is place 1, indexes 1 to 3 are places 3 to 5 with a change of -1, and index 4 is
    // place 6 with 0.
    const int number = index + 1 < newPosition ? index + 1 : index + 2;
    return {number, number >= newPosition && number <= oldPosition ? -1 : 0};
}

void GuildRankingClimb::Setup(int oldPosition, int newPosition) {
    _oldPosition = oldPosition;
    _newPosition = newPosition;
    _playerMember = nullptr;
    _members.clear();
    if (const auto guild = OwnGuild())
        for (const auto& member : guild->Members.GetMembers()) {
            if (member->Id == GameServices::Data()->Player.Id.Value)
                _playerMember = member;
            else
                _members.push_back(member);
        }

    _playerSlot->Setup(_playerMember, oldPosition, 0);
    // With the old place at both ends no row is marked as passed, because the player's own number
    // is skipped.
    ShowRows(oldPosition);
    _oldPositionMarker->Object().SetActive(true);
    // Place 5 gives 4, the number of rows above the gap. The lower bound keeps a position of 0
    // from turning negative.
    _slots->PlaceAfter(&_oldPositionMarker->Object(), std::max(oldPosition - 1, 0));
    _slots->PlaceAfter(&_newPositionMarker->Object(), std::max(newPosition - 1, 0));
    RunUntilDisabled(_placing, PutPlayerTwice());
}

void GuildRankingClimb::ShowRows(int playerPosition) {
    _slots->RebuildSlots(static_cast<int>(_members.size()), [&](GuildRankingPositionSlot& slot, int index) {
        const RankingRow row = RankingRowAt(index, _oldPosition, playerPosition);
        slot.Setup(_members[index], row.Number, row.PositionChange);
    });
}

Routine GuildRankingClimb::PutPlayerTwice() {
    PutPlayerOnOldPlace();
    co_await Frames(1);  // the list has its size only then
    PutPlayerOnOldPlace();
}

void GuildRankingClimb::PutPlayerOnOldPlace() {
    _oldPositionMarker->Preferred.Y = _gapHeight;
    _newPositionMarker->Preferred.Y = 0;
    // The scroll target and the row's position are both read from the marker, so the layout has to
    // be brought up to date before them.
    LayOutNow(Object());
    _snap->SnapVertical(ScrollTools::GetVerticalCenter(_scroll, &_oldPositionMarker->Object()), true);
    _playerSlot->Object().MoveToFront();
    _playerSlot->Object().SetWorldPosition(_oldPositionMarker->Object().WorldPosition());
}

Routine GuildRankingClimb::Climb() {
    ShowRows(_newPosition);
    _playerSlot->Setup(_playerMember, _newPosition, _newPosition < _oldPosition ? 1 : -1);
    _snap->SnapVertical(ScrollTools::GetVerticalCenter(_scroll, _scrollMarker), false);

    // The player's row is not made a child of the gap: the rows below would be drawn over it.
    const Vector2 way = _playerSlot->Object().LocalPosition() - _newPositionMarker->Object().LocalPosition();
    _playerSlot->Object().MoveToFront();
    co_await Tween(ClimbSeconds, [this, way](float done) {
        // The gaps use only the first GapSeconds of the climb: a done of 0.25 gives 0.5, and from
        // 0.5 on it stays at 1.
        const float opened = std::min(done * static_cast<float>(ClimbSeconds / GapSeconds), 1.0f);
        _newPositionMarker->Preferred.Y = _gapHeight * opened;
        _oldPositionMarker->Preferred.Y = _gapHeight * (1 - opened);
        _oldPositionMarker->Object().SetActive(opened < 1);
        // The goal is read again at each step, since the marker can shift while the gaps change.
        // At a done of 1 nothing is left of the way, and the row lies on the marker.
        _playerSlot->Object().SetLocalPosition(_newPositionMarker->Object().LocalPosition() + way * (1 - done));
    });
}

}  // namespace Velmora
