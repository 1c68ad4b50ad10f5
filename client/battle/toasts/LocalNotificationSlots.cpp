// The kinds of toast. Their templates are in Widgets/Toasts/Toasts.
#include "client/battle/toasts/LocalNotificationSlot.h"

#include "client/guild/widgets/GuildCountryFlag.h"
#include "client/guild/widgets/GuildRankingClimb.h"
#include "client/hero/portrait/HeroAvatar.h"
#include "client/shell/GameServices.h"
#include "client/shell/KnownGuild.h"
#include "client/shell/widgets/AssetImageLoader.h"
#include "engine/content/Registered.h"
#include "engine/text/Label.h"
#include "engine/text/RichText.h"
#include "framework/core/utils/RomanNumerals.h"
#include "framework/ui/ILocalization.h"
#include "framework/ui/texts/TimeFormatter.h"
#include "game/model/Root.h"

namespace Velmora {

namespace {

// Guild mates and opponents are often known only as members.
std::string NameOf(std::int64_t playerId) {
    const Bridge::Root& data = *GameServices::Data();
    if (const auto player = data.PlayersInfo.GetPlayer(playerId)) return player->Name();
    const auto member = data.Guilds.FindGuildMember(playerId);
    return member ? member->Name() : "";
}

class GiftLocalNotification : public LocalNotificationSlot {
    void Setup(const NotificationSlotGiftConfig& gift) override {
        _label->SetText(EscapeTags(NameOf(gift.SenderId)), gift.Amount);
        _type->SetState(gift.Type);
    }

    Ref<TextSetter> _label = Field("_label");
    Ref<MultiSwitch> _type = Field("_type");
};

class GoldLocalNotificationSlot : public LocalNotificationSlot {
    void Setup(const NotificationSlotGiftConfig& gift) override {
        const std::string name = NameOf(gift.SenderId);
        _label->SetText(EscapeTags(name), -gift.Amount);
        _heroAvatar->Setup(gift.SenderId, name, AvatarEmotion::Happy);
    }

    Ref<TextSetter> _label = Field("_label");
    Ref<HeroAvatar> _heroAvatar = Field("_heroAvatar");
};

class GoldProtectionLocalNotificationSlot : public LocalNotificationSlot {
    void Setup(const NotificationSlotGiftConfig&) override {
        const std::int64_t left =
            GameServices::Data()->Player.XpSaveTimestamp.Value - GameServices::GetCurrentTimestamp();
        _label->SetText(TimeFormatter::FormatToHumanReadable(std::max<std::int64_t>(left, 0), 2, FindLocalization()));
    }

    Ref<TextSetter> _label = Field("_label");
};

class ShieldLocalNotificationSlot : public LocalNotificationSlot {};

class BattleLocalNotificationSlot : public LocalNotificationSlot {
    void Setup(const NotificationSlotBattleConfig& battle) override {
        const auto guild = KnownGuild(battle.GuildId);
        _kind->Setup(battle.TournamentIcon);
        _label->SetText(RomanNumerals::ToRoman(std::clamp(battle.Outpost, 0, 3999)));
        _guildName->SetText(guild ? guild->Name.Value : "");
        _flag->Setup(guild);
        _score1->SetText(std::to_string(battle.Score1));
        _score2->SetText(std::to_string(battle.Score2));
        _wonSwitch->SetState(battle.Won);
    }

    Ref<AssetImageLoader> _kind = Field("_kind");  // the same two guilds may meet in league and tournament
    Ref<TextSetter> _label = Field("_label");
    Ref<Label> _guildName = Field("_guildName");
    Ref<GuildCountryFlag> _flag = Field("_flag");
    Ref<Label> _score1 = Field("_score1"), _score2 = Field("_score2");
    Ref<MultiSwitch> _wonSwitch = Field("_wonSwitch");
};

class GuildRankingPositionChangedNotificationSlot : public LocalNotificationSlot {
    void Setup(const NotificationSlotGuildRankingPositionChangedConfig& ranks) override {
        _climb->Setup(ranks.OldPosition, ranks.NewPosition);
    }

    Routine Stay() override {
        co_await Seconds(2);
        co_await _climb->Climb();
        co_await Seconds(1);
    }

    Ref<GuildRankingClimb> _climb = Field("_climb");
};

const Registered<GiftLocalNotification> giftSlot;
const Registered<GoldLocalNotificationSlot> goldSlot;
const Registered<GoldProtectionLocalNotificationSlot> protectionSlot;
const Registered<ShieldLocalNotificationSlot> shieldSlot;
const Registered<BattleLocalNotificationSlot> battleSlot;
const Registered<GuildRankingPositionChangedNotificationSlot> rankingSlot;

}  // namespace

}  // namespace Velmora
