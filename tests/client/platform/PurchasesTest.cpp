// Purchases in the real scene: the store, the local platform and the local server.
#include "engine/base/Files.h"
#include "game/runtime/rules/PlayerOffers.h"
#include "services/store/Store.h"
#include "tests/support/client/ClientTest.h"

namespace Velmora {
namespace {

using namespace testing;
using Result = PaymentTransactionResult;

constexpr const char* VerifyTask = "logged/offer/verify";

struct PurchasesTest : ClientTest {
    // The gems are read only after GoHome, because the player's data arrives with the login.
    PurchasesTest() {
        GoHome();
        _gemsAtFirst = Data().Player.Gems.Value;
    }

    Store& Shop() { return *Core().GetService<Store>(); }
    // Measured from the start of the test, also across ComeBack, so the gains of several purchases
    // add up.
    std::int64_t GemsGained() { return Data().Player.Gems.Value - _gemsAtFirst; }

    // Only starts the purchase. The payment dialog comes after the server has registered it, so
    // callers must wait for it before they tap.
    void Buy(int offerId = 901) {
        Shop().Buy(Gameplay().PlayerOffers().GetOffer(offerId),
                   Late([this](const PaymentStatusProvider& status) { _results.push_back(status.Result); }));
    }
    // Carries a purchase to its end with the named button. The cover's going marks the end of the
    // payment, and the frames after it let alerts and late callbacks arrive before the caller
    // checks them.
    void BuyAnd(std::string_view button, int offerId = 901) {
        Buy(offerId);
        TapWhenShown(fmt::format("PaymentDialog/{}", button));
        // The platform writes the purchase to the disk first.
        EXPECT_TRUE(StepUntil([this] { return !IsShown("PaymentCover"); }));
        Settle();
        StepFrames(3);
    }
    // The server swallows the purchase.
    void PayUnheard(bool takesPictures = false) {
        Buy();
        ASSERT_TRUE(StepUntilShown("PaymentSheet"));
        if (takesPictures) TakePictures("payment-dialog");
        // Silence begins only once the sheet is shown, because the sheet needs the answer to the
        // registration. It ends only after the verification has arrived, so that this one request
        // stays unanswered and the client is left waiting.
        Control("silence on");
        TapWhenShown("PaymentDialog/Pay");
        ASSERT_TRUE(StepUntil([this] { return _server.Requests().back().Task == VerifyTask; }));
        Control("silence off");
        if (takesPictures) TakePictures("payment-waiting");
    }
    // Ends the program and starts it again on the same files, so purchases that were not finished
    // are taken up from the disk.
    void ComeBack() {
        StartAgain();
        GoHome();
    }

    // Whether the file comes to hold the text that many times. It is written a little later, and on another thread.
    bool Holds(const char* file, std::string_view text, int times) {
        return WaitUntil([&] {
            // A file that does not exist counts as an empty one, so zero records also holds before
            // anything was written.
            const std::string content = ReadWholeFile(_data.Path() / "tessane" / file).value_or("");
            int found = 0;
            for (auto at = content.find(text); at != content.npos; at = content.find(text, at + 1)) ++found;
            return found == times;
        });
    }
    // Each record in the journal names its event once, so the number of names is the number of
    // records.
    bool JournalHolds(int records) { return Holds("transactions.dat", "EventName", records); }
    bool PlatformHolds(int purchases) { return Holds("local_platform/store.dat", "TransactionId", purchases); }

    std::int64_t _gemsAtFirst = 0;
    // Gathers the results of all purchases in a test in order, and StartAgain does not empty it.
    std::vector<Result> _results;
};

TEST_F(PurchasesTest, OnlyAPaidPurchaseReachesItsBuyerAndTheReports) {
    for (const auto& offer : Data().Offers) {
        // Offers without a price are not bought in the store and need no product there.
        if (offer.Value->Price.Value == 0) continue;
        const std::string& id = offer.Value->ProductId.Value;
        const StoreProduct* product = Shop().GetProduct(id);
        EXPECT_TRUE(product && product->Name != id)
            << id << " is not on sale, or has no name that a player understands";
    }
    EXPECT_THAT(Shop().GetProduct("gems_80")->ToString(), HasSubstr("\nprice: 1.99\n"));

    BuyAnd("Cancel");
    EXPECT_THAT(Problems(), IsEmpty());
    Buy();
    ASSERT_TRUE(StepUntilShown("PaymentSheet"));
    // Escape on the sheet cancels at once, without a question, and leaves no problem behind, just
    // as the Cancel button does.
    PressKey(Key::Escape);
    StepSeconds(0.5);
    EXPECT_FALSE(IsShown("PaymentSheet") || IsShown("PaymentCover") || IsShown("Confirm"));
    BuyAnd("Decline");
    // The exact list also shows that the two cancelled attempts before reported nothing. Only the
    // declined one counts as a failure.
    EXPECT_THAT(Problems(), ElementsAre(HasSubstr("Purchase have failed because of: PaymentDeclined")));
    EXPECT_FALSE(IsShown("PaymentCover") || IsShown("PaymentSheet"));
    EXPECT_THAT(TextOf("AlertText"), HasSubstr("was declined"));
    EXPECT_TRUE(JournalHolds(0));

    // Without the server's registration the purchase stops before the platform is asked for any
    // money.
    Answer("logged/offer/addpending", R"({"ysmg": "sold out"})");
    Buy();
    Settle();
    EXPECT_THAT(Problems(), ElementsAre("[STORE] cannot add pending transaction, cannot buy"));
    Answer("logged/offer/addpending");
    // An offer whose product the store does not know. The registration is answered this time, so
    // the failure comes from the missing product.
    Fill(R"({"offers": {"903": {"typ": "Gem", "pid": "castle", "pr": 5}}})");
    Buy(903);
    Settle();
    EXPECT_THAT(Problems(), Contains(ContainsRegex("product not found: .*castle")));
    EXPECT_FALSE(IsShown("PaymentCover"));
    Answer("logged/offer/addpending", "");

    // Drops the lines of the attempts above, so the single revenue report expected below belongs
    // to the paid purchase.
    TakeLog();
    BuyAnd("Pay");
    // One result in all: the attempts that were cancelled, declined or stopped early above did not
    // call their buyer back.
    EXPECT_THAT(_results, ElementsAre(Result::Ok));
    EXPECT_EQ(GemsGained(), 80);
    EXPECT_EQ(TextOf("Alert"), "Payment successful!");
    TakePictures("payment-done");
    EXPECT_FALSE(IsShown("PaymentCover"));
    EXPECT_TRUE(JournalHolds(0) && PlatformHolds(0));
    EXPECT_THAT(Log(), Contains(HasSubstr(R"("af_revenue":"1.99")")).Times(1));
    // The receipt and its signature may reach the log only with their contents masked.
    EXPECT_THAT(Log(), Contains(HasSubstr(R"("receipt":"***","signature":"***")")));
}

TEST_F(PurchasesTest, APurchaseWhoseRegistrationGetsLostCanBeMadeAgain) {
    // The registration is swallowed, and then the connection goes. No money has moved yet, so the
    // attempt may end quietly, but it must not block the next one.
    Control("silence on");
    Buy();
    ASSERT_TRUE(StepUntil([this] { return _server.Requests().back().Task == "logged/offer/addpending"; }));
    Control("silence off");
    Control("drop");
    Settle();
    StepSeconds(1);
    EXPECT_THAT(Problems(), IsEmpty()) << "nothing is wrong";
    EXPECT_FALSE(IsShown("PaymentSheet"));
    BuyAnd("Pay");
    EXPECT_THAT(_results, ElementsAre(Result::Ok));
}

TEST_F(PurchasesTest, ALostConnectionAndTheEndOfTheProgramLoseNothing) {
    PayUnheard(/*takesPictures=*/true);
    // While a payment is being verified Escape neither lifts the cover nor asks anything, since
    // the purchase can no longer be called off.
    PressKey(Key::Escape);
    StepSeconds(0.5);
    EXPECT_TRUE(IsShown("PaymentCover") && !IsShown("Confirm"));
    EXPECT_TRUE(JournalHolds(1));
    // The record is JSON text within a JSON string, so its quotes are escaped and the pattern lets
    // dots stand for them. The price is kept in millionths: 1.99 becomes 1990000. SubId is the
    // offer's number.
    EXPECT_THAT(
        *ReadWholeFile(_data.Path() / "tessane/transactions.dat"),
        ContainsRegex(R"("TessanePaymentssaved_transaction_data": ".\{..EventName..:..payment..,..BoughtId..:..)"
                      R"([0-9a-f]{32}.*LocalPrice..:..1990000.*auth.*SubId..:901.*State..:10\}.")"));
    // The lost connection makes the client verify again, and this time the server answers, so the
    // same run brings the gems and the result.
    Control("drop");
    ASSERT_TRUE(StepUntil([this] { return !IsShown("PaymentCover"); }));
    ASSERT_TRUE(StepUntil([this] { return !_results.empty(); }));
    EXPECT_EQ(GemsGained(), 80);

    PayUnheard();
    // This time the program ends before any answer. The next start finishes the purchase from the
    // disk.
    ComeBack();
    EXPECT_EQ(GemsGained(), 160);
    EXPECT_TRUE(JournalHolds(0) && PlatformHolds(0));
    // Still one result although the gems came twice, 80 and 80: the second buyer's callback ended
    // with its run, and the purchase itself did not.
    EXPECT_THAT(_results, ElementsAre(Result::Ok));
}

TEST_F(PurchasesTest, AnyAnswerEndsTheWaitAndSoDoesADemandForANewVersion) {
    Answer(VerifyTask);
    SetLanguage("de");
    BuyAnd("Pay");
    EXPECT_THAT(_results, ElementsAre(Result::Error)) << "the answer says nothing of the payment";
    EXPECT_EQ(TextOf("Alert"), "Die Zahlung ist fehlgeschlagen.");
    EXPECT_FALSE(IsShown("PaymentCover"));
    Answer(VerifyTask, "");

    // A second wait under the cover. The demand for a new version has to lift it, or it would lie
    // over the dialog.
    PayUnheard();
    ASSERT_TRUE(IsShown("PaymentCover"));
    Control("version There is a new one");
    ASSERT_TRUE(StepUntilShown("GameUpdateRequired"));
    EXPECT_FALSE(IsShown("PaymentCover"));
}

TEST_F(PurchasesTest, FramesGoOnWhileThePlatformBringsThePurchaseToTheDisk) {
    // Holds up the platform's write of the purchase. Frames must go on meanwhile, and the
    // verification must wait until the purchase is on the disk.
    _disk->IsBusy = true;
    Buy();
    TapWhenShown("PaymentDialog/Pay");
    StepFrames(10);
    EXPECT_TRUE(IsShown("PaymentCover"));
    EXPECT_NE(_server.Requests().back().Task, VerifyTask) << "a crash could still lose the purchase";

    _disk->IsBusy = false;
    // Threads that wait on an atomic look at it again only when notified, so the value must be
    // changed first and the notification must follow.
    _disk->IsBusy.notify_all();
    EXPECT_TRUE(StepUntil([this] { return !_results.empty(); }));
}

TEST_F(PurchasesTest, RefusedPurchasesComeBackAtTheNextStartAndAreAllConfirmed) {
    // First an error, then an answer with a status that the client does not know. Neither may
    // confirm the purchase, so both stay with the platform while no gems are given.
    Answer(VerifyTask, R"({"error": "the store does not answer"})");
    BuyAnd("Pay");
    EXPECT_THAT(Problems(), Contains(HasSubstr("the store does not answer")));
    EXPECT_EQ(TextOf("Alert"), "payment error");
    Answer(VerifyTask, R"({"ysmg": "later", "payment_status": {"status": "pending"}})");
    BuyAnd("Pay", 902);
    EXPECT_THAT(Problems(),
                ElementsAre("[STORE] unknown transaction status: Unknown", "payment status not handled: Unknown"));
    EXPECT_FALSE(IsShown("PaymentCover"));
    EXPECT_EQ(TextOf("Alert"), "later") << "no alert of ours";
    EXPECT_THAT(_results, ElementsAre(Result::Error, Result::Unknown));
    EXPECT_EQ(GemsGained(), 0);
    EXPECT_TRUE(Holds("transactions.dat", ":170}", 1) && PlatformHolds(2));

    Answer(VerifyTask, "");
    ComeBack();
    // Both purchases are made good at the next start: 80 gems from offer 901 and 500 from offer
    // 902.
    EXPECT_EQ(GemsGained(), 580);
    EXPECT_TRUE(JournalHolds(0) && PlatformHolds(0));
    // One report for each purchase, sent only now that they are confirmed.
    EXPECT_THAT(Log(), Contains(HasSubstr("event af_purchase")).Times(2));
}

TEST_F(PurchasesTest, DamagedPurchasesHoldUpNoOthersAndFixAllEndsThem) {
    // The product's full name depends on the kind of build, and the kept purchases must carry the
    // one of this build.
    const std::string product = "com.example.velmora" + std::string(DeviceInfo::IsProdBuild ? "" : "dev");
    // The first receipt is not JSON at all, the second is JSON without any of the expected fields.
    // Doubled braces are how fmt writes a single one.
    const std::string kept = fmt::format(
        R"([{{"ProductId": "{0}.gems_80", "TransactionId": "t1", "Receipt": "torn"}},
            {{"ProductId": "{0}.gems_80", "TransactionId": "t2", "Receipt": "{{}}"}}])",
        product);
    // The platform keeps its list as text inside a JSON string, so the list is turned into JSON
    // text once more.
    _data.Write("tessane/local_platform/store.dat", fmt::format(R"({{"unconfirmed": {}}})", Json::ToText(kept)));
    // The server confirms t0, whose product is unknown, and t1. The unknown one must not keep t1
    // from being finished, so only t2 is left with the platform.
    Answer(VerifyTask, R"({"payment_status": {"status": "OK", "confirmed_transactions": [
        {"trans_id": "t0", "prod_id": "castle"}, {"trans_id": "t1", "prod_id": "gems_80"}]}})");
    ComeBack();
    EXPECT_THAT(Problems(), IsSupersetOf({HasSubstr("purchase get payload error"), HasSubstr("cannot get signature"),
                                          HasSubstr("Can't get product from store")}));
    EXPECT_THAT(Log(), Contains(EndsWith("receipt: 0 bytes, signature: 0 bytes")).Times(1));
    EXPECT_TRUE(PlatformHolds(1));

    // This status names no transactions and yet ends all that are left, here t2. Restart is enough
    // to have the kept purchase verified again.
    Answer(VerifyTask, R"({"payment_status": {"status": "fixall", "confirmed_transactions": []}})");
    Game().Restart();
    EXPECT_TRUE(PlatformHolds(0));
    EXPECT_EQ(TextOf("Alert"), "fixing all transactions");
}

}  // namespace
}  // namespace Velmora
