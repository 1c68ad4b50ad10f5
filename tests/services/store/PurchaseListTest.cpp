/*
 * Checks that purchases made while the storage file cannot be read are later merged with those in
 * the file. A Journal stands for one run of the program: destroying it and building it anew shows
 * what has really reached the disk.
 */
#include "services/store/PurchaseList.h"

#include "tests/support/framework/FrameworkTest.h"

namespace Tessane {
namespace {

using namespace testing;

struct Purchase {
    static void List(auto member) {
        member("TransactionId", &Purchase::TransactionId);
        member("State", &Purchase::State);
    }
    bool operator==(const Purchase&) const = default;

    std::string TransactionId;
    int State = 0;
};

struct Journal {
    // Must stay above Purchases, which is built from it and has to be destroyed before it.
    JsonFileLocalDataStorage Storage{*Services::Core(), "", "store.dat"};
    PurchaseList<Purchase> Purchases{Storage, "purchases"};
};

using PurchaseListTest = FrameworkTest;

TEST_F(PurchaseListTest, WhatIsBoughtWhileTheFileCannotBeReadJoinsIt) {
    // Once the storage gets time to read the file again, and once the run ends before that.
    for (const bool endsAtOnce : {false, true}) {
        std::optional<Journal> journal(std::in_place);
        journal->Purchases.Set({{"a", 1}, {"b", 1}});
        journal.reset();

        _disk->IsUnreadable = true;
        journal.emplace();
        journal->Purchases.Put({"c", 1});
        journal->Purchases.Put({"b", 2});
        StepSeconds(3);
        EXPECT_THAT(Problems(), Contains(HasSubstr("storage file is empty")).Times(1));
        _disk->IsUnreadable = false;

        // Entries are matched by TransactionId. The file holds a1 and b1; c1 is added, and b2
        // replaces b1 and moves to the end.
        const auto all = ElementsAre(Purchase{"a", 1}, Purchase{"c", 1}, Purchase{"b", 2});
        if (!endsAtOnce) StepSeconds(1.1);
        if (!endsAtOnce) EXPECT_THAT(journal->Purchases.Get(), all);
        journal.reset();
        journal.emplace();
        EXPECT_THAT(journal->Purchases.Get(), all);
    }
}

}  // namespace
}  // namespace Tessane
