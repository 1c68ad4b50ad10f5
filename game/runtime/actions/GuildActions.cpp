/*
 * Sends the requests around guilds, their chats, members, invitations, applications and gifts, and
 * keeps the root in step with them. Several actions change the root before the answer and name the
 * changed part, so that a refusal fetches it again. Where a lost answer would matter, `IfLost`
 * gets a test that compares the fresh root with what was asked for; such tests capture what they
 * need before the message leaves. `_askedGuilds`, `_applying` and `_giftToSend` hold back requests
 * that are still open or were already made on this connection.
 */
#include "game/runtime/actions/GuildActions.h"

#include "framework/core/utils/Converter.h"
#include "framework/net/connection/ConnectionEvents.h"
#include "framework/ui/ILocalization.h"
#include "game/model/Root.h"
#include "game/runtime/Game.h"
#include "game/runtime/LocalDataManager.h"
#include "game/runtime/messages/BattleMessages.h"
#include "game/runtime/messages/GuildMessages.h"
#include "game/runtime/messages/PlayerMessages.h"

#include <algorithm>

namespace Velmora {

using namespace Messages;

namespace {

constexpr std::string_view NoCountry = "";  // players never choose one for their guild

}  // namespace

// ---- Chats

void GuildActions::GetGuildChat() { Send(GuildGetChatMessage()); }

void GuildActions::GetGuildChat(int messagesCount, std::optional<std::int64_t> otherGuildId,
                                std::optional<std::int64_t> eventId, bool isTournament, Callback<> onRefused) {
    Send(GuildGetChatMessage(messagesCount, otherGuildId, eventId, isTournament), OnSuccess({}, onRefused));
}

void GuildActions::SendGuildChat(std::string_view message, std::optional<std::int64_t> otherGuildId,
                                 std::optional<std::int64_t> eventId, bool isTournament, Callback<> onRefused) {
    if (message.empty()) return;
    // A message to all members begins with a command, which the chat does not show.
    const auto isIt = [text = std::string(message)](const Bridge::ChatEntry& entry) {
        // The sent text may be longer than the shown one but must end with it: `cmd hello` matches
        // an entry `hello`. The text is held as a copy, since the view may be gone when the look
        // happens.
        return text.ends_with(entry.Message.Value);
    };
    Send(GuildAddChatMessage(message, otherGuildId, eventId, isTournament),
         IfLost(HasPostedSince(isIt), OnSuccess({}, onRefused)));
}

// Remembers the newest entry now and returns a test for later, which finds a younger entry by the
// player that `isIt` accepts. So it must be called before the message is sent. If the newest entry
// has time 500, the player's equal text from 400 does not count, but one from 700 does. An empty
// chat gives 0, so an entry with a time above 0 counts as new.
Actions::Look GuildActions::HasPostedSince(std::function<bool(const Bridge::ChatEntry&)> isIt) const {
    std::uint64_t last = 0;
    for (const auto& [key, entry] : Data().Chat) last = std::max(last, entry->Id.TimestampNano);
    return [this, last, isIt] {
        const auto isNew = [&](const Bridge::ChatEntry& entry) {
            return entry.Id.TimestampNano > last && entry.SenderId.Value == Data().Player.Id.Value && isIt(entry);
        };
        return !Data().Chat.FindAll(isNew).empty();
    };
}

void GuildActions::TranslateGuildChat(std::uint64_t messageId, std::optional<std::int64_t> otherGuildId,
                                      std::optional<std::int64_t> eventId, std::optional<bool> isTournament) {
    Send(GuildTranslateChatMessage(messageId, otherGuildId, eventId, isTournament));
}

void GuildActions::PinMessage(std::uint64_t messageId, bool pin) { Send(PinChatMessage(messageId, pin)); }

void GuildActions::ShareInfo(std::string_view type, std::int64_t battleId, std::int64_t otherGuildId, int lineNo,
                             const std::optional<std::string>& name, std::optional<int> shields,
                             Callback<Verdict> onFinish) {
    // "crit" means a crit, and any other word is looked for as a line. Name and shields take no
    // part in the comparison: type, battle and line identify the post.
    const auto isIt = [shared = type == "crit" ? ChatMessageType::CritInfo : ChatMessageType::LineInfo, battleId,
                       lineNo](const Bridge::ChatEntry& entry) {
        const ChatShareInfo info = entry.GetShareInfoMessage();
        return entry.Type.Value == shared && info.BattleId == battleId && info.LineIndex == lineNo;
    };
    Send(GuildAddChatMessage(type, battleId, otherGuildId, lineNo, name, shields),
         IfLost(HasPostedSince(isIt), onFinish));
}

void GuildActions::ShareCritAttack(std::int64_t battleId, std::int64_t otherGuildId, int lineNo,
                                   const std::string& attackedName, int shields, Callback<Verdict> onFinish) {
    ShareInfo("crit", battleId, otherGuildId, lineNo, attackedName, shields, std::move(onFinish));
}

void GuildActions::ShareBattleLine(std::int64_t battleId, std::int64_t otherGuildId, int lineNo,
                                   Callback<Verdict> onFinish) {
    ShareInfo("line", battleId, otherGuildId, lineNo, std::nullopt, std::nullopt, std::move(onFinish));
}

// ---- Finding guilds

void GuildActions::GuildsSearch(std::string_view name, std::string_view country, Callback<bool> onFinish) {
    // The old result goes before the question is sent, so that listeners stop showing the guilds
    // of an earlier search.
    if (auto& result = Data().GuildSearchResult; result.Present()) {
        result.Set({});
        result.ManualClear = true;
        Announce(result);
    }
    GetGuildsLeft();
    // After a refusal the result stays as it is, and only `onFinish` hears of it. After a success
    // an empty result is announced before `onFinish` runs, so the caller finds the result settled.
    const auto answered = [this, onFinish](bool success) {
        auto& result = Data().GuildSearchResult;
        if (success && !result.IsAnswered()) {  // without a list: nothing was found
            result.Set({});
            Announce(result);
        }
        onFinish(success);
    };
    Send(GuildSearchMessage(name, country), Late(answered));
}

void GuildActions::GetGuildsLeft(Callback<> onFinished) { Send(GuildLeftListMessage(), OnSuccess(onFinished)); }

void GuildActions::GetGuildInfo(std::int64_t guildId, Callback<> onInfoReceived, Callback<> onRefused) {
    if (guildId <= 0) return;
    // Noted here and not in `GetMissingGuild`, so that a guild fetched directly is not asked for
    // again by a screen that misses it.
    _askedGuilds.Add(guildId);
    const GuildGetOtherGuildMessage question(guildId);
    // The answer names all members. Those of the own guild come and go by the server's pushes instead.
    if (guildId != Data().Player.GuildId.Value)
        _game.WholeWorld.ExpectPartFrom(question.Id(), [this, guildId](bool isWhole) {
            // Looked up anew at each mark: a guild that is asked about for the first time is not
            // yet in the root when the mark is set, but may be there when it is taken back.
            if (const auto guild = Data().Guilds.GetGuild(guildId))
                guild->Members.ClearWhenKeysAreDifferentOnce = isWhole;
        });
    Send(question, OnSuccess(onInfoReceived, onRefused));
}

void GuildActions::GetMissingGuild(std::int64_t guildId) {
    if (!_askedGuilds.Contain(guildId)) GetGuildInfo(guildId);
}

void GuildActions::GetGuildHistory(std::int64_t guildId, Callback<> onRefused) {
    if (guildId > 0) Send(GetGuildHistoryMessage(guildId), OnSuccess({}, onRefused));
}

void GuildActions::JoinPopupStatus(std::string_view type) { Send(JoinPopupStatusMessage(type)); }

// ---- Creating, editing and joining

void GuildActions::CreateGuild(std::string_view name, std::string_view description,
                               const Bridge::GuildBannerLook& guildBanner, int reqLevel, bool isOpen) {
    if (!EnsureGuildName(name) || !EnsurePlayer()) return;
    // Founded means a guild id that is neither 0 nor the one from before: a change from 0 to 42
    // counts, an unchanged 7 does not. `former` is captured before the message leaves, as a login
    // may bring a new id.
    const auto isFounded = [this, former = Data().Player.GuildId.Value] {
        const std::int64_t guildId = Data().Player.GuildId.Value;
        return guildId != 0 && guildId != former;
    };
    Send(GuildCreateMessage(name, NoCountry, description, guildBanner, isOpen, reqLevel),
         IfLost(isFounded, OnSuccess(Late([this] { _game.Restart(); }))), Blocking::Yes);
}

std::shared_ptr<Bridge::Guild> GuildActions::OwnGuild() const {
    return Data().Guilds.GetGuild(Data().Player.GuildId.Value);
}

void GuildActions::EditGuild(std::string_view name, std::string_view description, int reqLevel, bool isOpen,
                             Callback<Verdict> onFinish) {
    if (!EnsureGuildName(name)) return;
    // Name and description are copied out of the views, which may not outlive the call.
    const auto isEdited = [=, this, name = std::string(name), description = std::string(description)] {
        using Converter::Trim;  // the server may drop the spaces around a text
        const auto guild = OwnGuild();
        // The four edited values must agree, with ` Foxes ` and `Foxes` taken as the same name. A
        // false `isOpen` accepts a guild of any type but `Open`.
        return guild && Trim(guild->Name.Value) == Trim(name) && Trim(guild->Description.Value) == Trim(description) &&
               guild->ReqLevel.Value == reqLevel && (guild->GuildType() == GuildType::Open) == isOpen;
    };
    Send(GuildEditMessage(name, NoCountry, description, isOpen, reqLevel), IfLost(isEdited, onFinish));
}

void GuildActions::SetGuildBannerLook(const Bridge::GuildBannerLook& look) {
    Bridge::Root& root = Data();
    // The new banner shows at once, and a refusal fetches the guild with its real one. If the root
    // does not hold the guild, the choice is still sent.
    if (const auto guild = OwnGuild()) {
        guild->Banner.Set(look);
        Announce(root.Guilds);
    }
    SendChoice([look] { return GuildSetBannerMessage(look); }, Changed::OwnGuild);
}

void GuildActions::JoinGuild(std::int64_t guildId, std::optional<std::int64_t> invitationId, bool tutorialActive,
                             Callback<Verdict> onFinish, bool showWelcomeInGuildAnimation) {
    if (guildId == 0) {
        _logger.Warning("cannot join guild with id: 0");
        return onFinish(false);
    }
    if (!EnsurePlayer()) return onFinish(false);

    const auto answered = [this, onFinish, showWelcomeInGuildAnimation](Verdict verdict) {
        if (!verdict) return onFinish(verdict);
        if (auto& recommendation = Data().GuildRecommendationStatus; recommendation.Present()) recommendation.Set(0);
        // The caller hears first, then comes the restart. The welcome flag is set last, in the
        // LocalDataManager that the game holds by then.
        onFinish(true);
        _game.Restart();
        if (showWelcomeInGuildAnimation) LocalData().ShowWelcomeInGuildAnimation = true;
    };
    const auto isMember = [this, guildId] { return Data().Player.GuildId.Value == guildId; };
    Send(GuildJoinMessage(guildId, invitationId, tutorialActive ? "tutorial" : "search"),
         IfLost(isMember, Late(answered)), Blocking::Yes);
}

bool GuildActions::EnsureGuildName(std::string_view name) const {
    if (name.empty()) _logger.Warning("incorrect guild name to create: ");
    return !name.empty();
}

bool GuildActions::EnsurePlayer() const {
    if (!Data().Player.Present()) _logger.Error("cannot get player");
    return Data().Player.Present();
}

// ---- Members

void GuildActions::RemoveGuildMember(std::int64_t guildMemberId, Callback<Verdict> onRemoved) {
    if (guildMemberId == 0) return _logger.Warning("cannot remove guild member with id 0");

    Bridge::Root& root = Data();
    // The count is kept apart from the list and falls only if the member was found: 30 becomes 29,
    // while an unknown id changes neither.
    if (const auto guild = root.Guilds.GetGuild(root.Player.GuildId.Value);
        guild && guild->Members.GetMember(guildMemberId)) {
        guild->Members.Remove(guildMemberId);
        if (guild->MembersCount.Present()) guild->MembersCount.Set(guild->MembersCount.Value - 1);
    }
    Announce(root.Guilds);
    Send(GuildRemoveMemberMessage(guildMemberId), onRemoved, Blocking::No, Changed::OwnGuild);
}

void GuildActions::MakeGuildMaster(std::int64_t guildMemberId) {
    if (!EnsureValidData(guildMemberId)) return;

    Bridge::Root& root = Data();
    // Only the old master's flag falls in advance. The new master's flag is left to the server,
    // and a refusal fetches the guild again, with the former state.
    root.Guilds.GetGuild(root.Player.GuildId.Value)->Members.GetGuildMaster()->GuildMaster.Set(false);
    Announce(root.Guilds);
    Send(GuildGiveOwnerMessage(guildMemberId), Changed::OwnGuild);
}

void GuildActions::MakeDeputy(std::int64_t guildMemberId) {
    if (EnsureValidData(guildMemberId)) Send(GuildMakeDeputyMessage(guildMemberId));
}

void GuildActions::DemoteDeputy(std::int64_t guildMemberId) {
    if (EnsureValidData(guildMemberId)) Send(GuildDemoteDeputyMessage(guildMemberId));
}

bool GuildActions::EnsureValidData(std::int64_t guildMemberId) const {
    // Reports the first check that fails. The order matters: player and guilds must be known to be
    // present before `AmIGuildMaster` reads them.
    const Bridge::Root& root = Data();
    if (guildMemberId == 0)
        _logger.Warning("wrong member id 0");
    else if (!root.Player.Present())
        _logger.Warning("cannot get player");
    else if (!root.Guilds.Present())
        _logger.Warning("cannot get guilds");
    else if (!root.Player.AmIGuildMaster(root.Guilds))
        _logger.Error("you are not GM right now");
    else
        return true;
    return false;
}

// ---- Invitations and applications

void GuildActions::GetInvitationList() { Send(GetInvitationListMessage()); }

void GuildActions::InviteToGuild(std::int64_t playerId, std::string_view message, Callback<Verdict> onFinish) {
    Data().GuildInvitationStatus.Clear();  // an answer need not bring one
    Send(InviteToGuildMessage(playerId, message), onFinish);
}

void GuildActions::RejectInvitationToGuild(std::int64_t invitationId) {
    SendChoice([invitationId] { return RejectInvitationToGuildMessage(invitationId); }, Changed::Invitations);
}

void GuildActions::GetApplicationList() { Send(QuestionForApplications()); }

void GuildActions::ApplyToGuild(std::int64_t guildId, std::string_view message, Callback<> onSuccess) {
    // While an application to this guild is open, another one is dropped without a callback. Any
    // verdict lifts the lock, so the player can apply again after a refusal.
    if (!_applying.insert(guildId).second) return;
    const auto answered = [this, guildId, onSuccess](bool isTaken) {
        _applying.erase(guildId);
        if (!isTaken) return;
        if (const auto guild = Data().Guilds.GetGuild(guildId)) {
            guild->ApplicationSent.Set(1);
            Announce(Data().Guilds);
        }
        onSuccess();
    };
    const auto isSent = [this, guildId] {
        const auto guild = Data().Guilds.GetGuild(guildId);
        return guild && guild->ApplicationSent.Value > 0;
    };
    // `isSent` reads a flag of the guild applied to, not of the player, so after a loss that guild
    // is fetched before the look.
    Send(ApplyToGuildMessage(guildId, message),
         IfLost(isSent, Late(answered), [guildId] { return GuildGetOtherGuildMessage(guildId); }));
}

void GuildActions::ConfirmGuildApplication(std::int64_t applicationId, Callback<Verdict> onFinish) {
    HandleApplication(applicationId, "accept", std::move(onFinish));
}

void GuildActions::RejectGuildApplication(std::int64_t applicationId, Callback<Verdict> onFinish) {
    HandleApplication(applicationId, "reject", std::move(onFinish));
}

void GuildActions::HandleApplication(std::int64_t id, std::string_view action, Callback<Verdict> onFinish) {
    // An application counts as handled once it is off the list. Only a complete list can prove
    // that, so after a loss `QuestionForApplications` fetches one before the look.
    const auto isHandled = [this, id] { return !Data().GuildApplicationList.Find(id); };
    Send(GuildApplicationHandleMessage(id, action),
         IfLost(isHandled, onFinish, [this] { return QuestionForApplications(); }), Blocking::No,
         Changed::Applications);
}

// ---- Gifts

bool GuildActions::SendBattleGift(int number, Callback<Verdict> onFinish) {
    if (number < 1 || number > 3) {
        _logger.Error("wrong gift number");
        return false;
    }
    // One gift at a time: while the first waits for its verdict, a second call returns false and
    // sends nothing.
    if (_giftToSend.IsRunning()) return false;
    Send(BattleSendGiftMessage(number), Late(_giftToSend, [onFinish](bool isSent) { onFinish(isSent); }));
    return true;
}

void GuildActions::GetGifts() { Send(PlayerGetGiftsMessage()); }

bool GuildActions::CollectGift(std::int64_t id, Callback<> onSuccess) {
    const auto gift = Data().Gifts.Get(id);
    if (!gift) {
        const ILocalization* localization = FindLocalization();
        if (id != 0) Events().Rise(ErrorEventData{localization ? localization->Translate("T_GIFT_GONE") : ""});
        return false;
    }

    // Removed before the answer, so a second tap finds no gift and sends no second request.
    Data().Gifts.Remove(id);
    // Such a gift is handled by its own function: no request is sent, and `onSuccess` does not
    // run.
    if (gift->OnUse) {
        gift->OnUse();
        return true;
    }
    // A hidden gift has a screen that opens by itself. That would open again and again if the gift came back after each
    // refusal, so it comes back only with the next login.
    const auto isCollected = [this, id] { return !Data().Gifts.Get(id); };
    Send(PlayerCollectGiftMessage(id), IfLost(isCollected, OnSuccess(onSuccess)), Blocking::Yes,
         gift->IsVisible() ? Changed::Gifts : Changed::Nothing);
    return true;
}

}  // namespace Velmora
