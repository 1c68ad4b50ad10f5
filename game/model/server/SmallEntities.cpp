#include "game/model/server/Answers.h"
#include "game/model/server/Purchases.h"
#include "game/model/server/ServerState.h"
#include "game/model/server/Setup.h"
#include "game/model/server/StaticClientStrings.h"

namespace Velmora::Bridge {

void Login::List(Members& members) { members("id", Id)("token", Token); }

void Console::List(Members& members) { members("msg", Response)("ok", Success); }

void Console::ClearResponse() {
    if (!Response.Present()) return;
    Response.Set("");
    Finish(NumberWhenSet(), Change::ByClient);
}

std::optional<std::string> FriendCodeStatus::Error() const {
    if (!Present() || IsCorrect()) return std::nullopt;
    return Value;
}

void TutorialSave::List(Members& members) { members("ret_to_step", ReturnToStep)("tut_ver", TutorialVersion); }

void ConfirmedTransaction::List(Members& members) {
    members("trans_id", TransactionId)("prod_id", StoreProductId)("sub_id", SubId)("price", Price);
}

void PaymentStatus::List(Members& members) {
    members("status", Status)("confirmed_transactions", ConfirmedTransactions)("error_transactions", ErrorTransactions);
}

void ShopRewards::List(Members& members) { members("en", Energy)("skin", SkinId); }

void Setup::List(Members& members) {
    members("guildcostgems", GuildCreateCostGems)("guildmembers", GuildMembersCount)("linepoints", LinePoints);
    members("skirmishbon", SkirmishBon)("assets_url", AssetsUrl)("max_en", EnergyLimit);
    members("rate_en", EnergyRenewIntervalSeconds)("rate_en_pass", EnergyRenewIntervalPassSeconds);
    members("avatar_url", AvatarUrl)("messages_assets_url", MessagesAssetsUrl)("skir_en", SkirmishEnergy);
    members("div_prom", DivisionPromotionSetup)("ratepopup_en", RatePopupEnergy)("chat_max_len", ChatMaxLen);
}

int Setup::GetLinePoints(int lineIndex) const {
    if (lineIndex < 0) return 1;
    if (!LinePoints.Present()) return 0;
    return std::cmp_less(lineIndex, LinePoints.Size()) ? LinePoints[lineIndex] : 1;
}

std::optional<std::string> StaticClientStrings::Get(const std::string& language, const std::string& tag) const {
    const auto translations = Find(tag);
    const auto text = translations ? translations->Find(language) : nullptr;
    return text ? std::optional(*text) : std::nullopt;
}

}  // namespace Velmora::Bridge
