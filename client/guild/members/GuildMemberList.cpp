#include "client/guild/members/GuildMemberList.h"

#include "client/guild/members/GuildMemberSlot.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/panels/ConfirmPanel.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/content/Registered.h"
#include "engine/text/RichText.h"
#include "game/model/Root.h"
#include "game/runtime/Gameplay.h"

namespace Velmora {

namespace {

const Registered<GuildMemberList> registered;

constexpr float PaddingWithoutNotice = 12;

}  // namespace

void GuildMemberList::Ask(std::int64_t guildId, Callback<> onRefused) {
    GameServices::Game()->GuildActions.GetGuildInfo(guildId, {}, Late(_question, [onRefused] { onRefused(); }));
}

void GuildMemberList::Setup(std::int64_t guildId, std::int64_t myId) {
    const Bridge::Root& data = *GameServices::Data();
    const auto guild = KnownGuild(guildId);
    const auto members = guild ? guild->Members.GetMembers() : std::vector<std::shared_ptr<Bridge::GuildMember>>();
    const int count = static_cast<int>(members.size());
    _slots->RebuildSlots(count,
                         [&](GuildMemberSlot& slot, int row) { slot.Setup(*guild, members[row], row + 1, myId); });
    const bool isWaiting = !(guild && guild->Members.Present()) && _question.IsRunning();
    _isEmpty->SetState(members.empty() && !isWaiting);
    _loading->SetState(isWaiting);
    if (_hasRoom) {
        _hasRoom->SetState(count > 0 && count < data.Setup.GuildMembersCount.Value);
        _slots->PlaceAfter(&_hasRoom->Object(), count);
    }

    const int cap = data.DivisionLevels.GetCap(guild ? guild->Division.Value : 0);
    const bool limitsApply = cap > 0 && data.StaticGameSettings.DivisionLimitsEnabled.Value;
    if (_capLimitInfo) {
        const auto hasReachedCap = [cap](const auto& member) { return member->Level.Value >= cap; };
        _capLimitInfo->SetState(limitsApply);
        _slots->PlaceAfter(&_capLimitInfo->Object(), static_cast<int>(std::ranges::count_if(members, hasReachedCap)));
        _capLimitText->SetText(cap);
    }
    ShowCapReached(limitsApply && myId != 0 && data.Player.Level.Value >= cap);
}

void GuildMemberList::ShowCapReached(bool isReached) {
    if (!_capLimitReached) return;
    _capLimitReached->SetState(isReached);
    _verticalLayoutGroup->Padding.Top =
        isReached ? std::trunc(_capLimitReached->Object().LocalRect().Size().Y) : PaddingWithoutNotice;
}

Ref<SceneObject> GuildMemberList::RowAt(int index) const {
    Ref<SceneObject> row;
    _slots->ExecuteOnEach([&](GuildMemberSlot& slot) {
        if (index-- == 0) row = &slot.Object();
    });
    return row;
}

void GuildMemberList::AskFirst(const std::string& tag, const std::string& name, std::function<void()> action) {
    const auto answered = [action = std::move(action)](bool isYes) {
        if (isYes) action();
    };
    ConfirmPanel::Show({.OnConfirm = Late(answered), .TranslationTag = tag, .Parameters = {EscapeTags(name)}});
}

}  // namespace Velmora
