// What is bought for money: announced before the payment, and given when the platform's receipt comes.
#include "localserver/subjects/shop/Offers.h"
#include "localserver/world/Subject.h"

#include <algorithm>

namespace Server {

namespace {

using boost::json::array;

// The offers that the player has set out to buy, the oldest first; and what was confirmed, by transaction.
constexpr std::string_view Pending = "pending_purchases", Settled = "settled_purchases";

// The platform's id of a product begins with that of the application.
bool IsFor(const Document& offer, std::string_view productId) {
    const std::string own(TextIn(offer, "pid"));
    return !own.empty() && (productId == own || productId.ends_with("." + own));
}

void AddPending(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    std::string chosen;
    for (const auto& entry : player.Own["offers"]) {
        const Document& offer = entry.value().as_object();
        if (!IsFor(offer, TextIn(call.Request, "product_id"))) continue;
        if (chosen.empty() || NumberIn(offer, "sid") == NumberIn(call.Request, "sub_id")) chosen = entry.key();
    }
    if (!IsOnSale(DocumentIn(player.Own["offers"], chosen), call.Now))
        return Refuse(answer, "This offer is not on sale.");
    player.Own.List(Pending).emplace_back(chosen);
}

// The key of the offer that the player has last set out to buy with this product. Empty without one.
std::string TakePending(Player& player, std::string_view productId) {
    array& pending = player.Own.List(Pending);
    const auto latest = std::find_if(pending.rbegin(), pending.rend(), [&](const boost::json::value& key) {
        return IsFor(DocumentIn(player.Own["offers"], key.as_string()), productId);
    });
    if (latest == pending.rend()) return {};
    const std::string key(latest->as_string());
    pending.erase(std::next(latest).base());
    return key;
}

// What is paid for is given, even if the offer has ended since it was announced.
void Settle(const Call& call, std::string_view transactionId, std::string_view key, Document& answer) {
    Player& player = *call.Sender;
    GiveOffer(call.World, player, key, call.Now, answer);
    const Document& offer = DocumentIn(player.Own["offers"], key);
    player.Own[Settled][transactionId] = {{"trans_id", transactionId},
                                          {"prod_id", TextIn(offer, "pid")},
                                          {"sub_id", NumberIn(offer, "sid")},
                                          {"price", std::to_string(NumberIn(offer, "pr"))}};
}

// With all three keys, because the client keeps what is left out.
Document PaymentStatus(std::string_view status, const array& confirmed, const array& refused) {
    return {{"status", status}, {"confirmed_transactions", confirmed}, {"error_transactions", refused}};
}

void Verify(const Call& call, Document& answer) {
    Player& player = *call.Sender;
    const std::string_view id = TextIn(call.Request, "trans_id"), productId = TextIn(call.Request, "product_id");
    if (!player.Own[Settled].contains(id)) {
        const std::string key = id.empty() ? "" : TakePending(player, productId);
        if (key.empty()) {
            answer["payment_status"] = PaymentStatus("Error", {}, array(1, boost::json::value(id)));
            return;
        }
        Settle(call, id, key, answer);
    }
    Add(DocumentAt(answer, "player"), DescribeValues(player));
    for (const auto& entry : player.Own["offers"])
        if (IsFor(entry.value().as_object(), productId)) DocumentAt(answer, "offers")[entry.key()] = entry.value();
    answer["payment_status"] = PaymentStatus("Ok", array(1, player.Own[Settled].at(id)), {});
}

const Registered registered{{.Tasks = {{"logged/offer/addpending", AddPending}, {"logged/offer/verify", Verify}}}};

}  // namespace

}  // namespace Server
