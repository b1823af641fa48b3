/*
 * Kills a buying process at chosen and at random moments, then checks that money and goods still
 * agree. The parent prepares a balance on disk and starts its own executable again with the buyer
 * test selected, passing the folder, the end point and a pipe through the environment. Every buyer
 * goes on from the data its predecessor left, and at the end the parent reads that data itself.
 */
#include "engine/base/Random.h"
#include "framework/store/purchases/InAppPurchasesService.h"
#include "tests/framework/store/StoreTest.h"

#include <csignal>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace OlvexStore {
namespace {

using namespace engine;

// Enough for more than 33 million kits, so a buyer is killed long before the gold runs out.
constexpr std::int64_t Fortune = 1'000'000'000;
// Must equal the cost written in the catalogue below.
constexpr int KitPrice = 30;

// Runs this program again and again as a buyer on one data folder, and ends it without warning.
class KillTest : public StoreTest {
protected:
    KillTest() {
        AddItems(R"({"itemID": "bolt", "isConsumable": true},
            {"itemID": "kit", "isConsumable": true, "itemsCurrencyCosts": [{"currencyID": "Gold", "cost": 30}],
             "dependentItems": [{"itemID": "bolt", "itemCount": 4}]})");
    }

    // Kits are the measure of both sides: after 2 kits, 60 gold must be gone and 8 bolts must be
    // there. A half-saved purchase breaks one of the equations.
    void ExpectGoldAndGoodsToAgree() {
        int kits = Store().GetItemCount("kit");
        EXPECT_EQ(Gold(), Fortune - std::int64_t(kits) * KitPrice);
        EXPECT_EQ(Store().GetItemCount("bolt"), 4 * kits);
    }

    // The buyer stops itself where it is told to; otherwise it signals when it runs and is killed a little
    // later.
    void RunBuyer(const std::string& endsAfter, int microseconds = 0) {
        int ready[2];
        ASSERT_EQ(pipe(ready), 0);
        setenv("BUYER_FOLDER", folders.data.parent_path().c_str(), 1);
        setenv("BUYER_ENDS_AFTER", endsAfter.c_str(), 1);
        setenv("BUYER_SIGNAL", std::to_string(ready[1]).c_str(), 1);
        pid_t buyer = fork();
        if (buyer == 0) {
            // A buyer must not live on when the parent dies.
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            execl("/proc/self/exe", "buyer", "--gtest_filter=KillTest.DISABLED_Buyer",
                  "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr);
            _exit(1);
        }
        // As long as the parent held this end open, the read below would never return for a buyer
        // that ended without a signal.
        close(ready[1]);
        char signal = 0;
        if (read(ready[0], &signal, 1) == 1) {
            std::this_thread::sleep_for(std::chrono::microseconds(microseconds));
            kill(buyer, SIGKILL);
        }
        close(ready[0]);
        int status = 0;
        waitpid(buyer, &status, 0);
        // After a payment the buyer ends by itself with status 0. In the other cases only SIGKILL
        // will do, so a buyer that left through _exit(1) is reported.
        EXPECT_TRUE(endsAfter == "payment" ? status == 0 : WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)
            << endsAfter << " ended with " << status;
    }

    void KillBuyers(int count) {
        Start();
        Store().SetCurrencyCount(Fortune);
        StopCore();
        // The buyers are other processes and see only what is on the disk.
        ASSERT_TRUE(preferences.FlushNow());
        for (const char* point : {"payment", "grant", "save", "consumption"}) RunBuyer(point);
        Random random(7);
        for (int i = 0; i < count; ++i) RunBuyer("", random.Range(0, 100'000));

        // The buyers have changed the files since, so they are read anew.
        preferences.Open(folders.data / "preferences");
        NewPlatform();
        Start();
        EXPECT_GT(platform->Sales(), 4); // or no random kill has met a purchase
        // Fewer diamonds would mean a lost payment, more a payment granted twice.
        EXPECT_EQ(Diamonds(), 500 * platform->Sales());
        EXPECT_TRUE(platform->Purchases().empty());
        EXPECT_GT(Store().GetItemCount("kit"), 0);
        ExpectGoldAndGoodsToAgree();
        std::cout << platform->Sales() << " sales, " << Store().GetItemCount("kit") << " kits\n";
    }
};

// What `RunBuyer` starts.
TEST_F(KillTest, DISABLED_Buyer) {
    ASSERT_TRUE(getenv("BUYER_FOLDER"));
    folders.data = Path(getenv("BUYER_FOLDER")) / "data";
    preferences.Open(folders.data / "preferences");
    NewPlatform();
    Start();
    // Checks what the previous kill left behind before buying anything more.
    ExpectGoldAndGoodsToAgree();
    if (HasFailure()) _exit(1);

    std::string point = getenv("BUYER_ENDS_AFTER");
    // The handler kills in the middle of the event it listens to, and only if its point was
    // chosen.
    auto endAt = [&](const char* here) {
        return [&, here](auto&&...) {
            if (point == here) raise(SIGKILL);
        };
    };
    auto service = Core::GetService<Nembrio::InAppPurchases::InAppPurchasesService>();
    Subscription points[] = {Store().ItemConsumed.Add(endAt("grant")),
                             service->WillConsume.Add(endAt("save")),
                             service->ConsumeSucceeded.Add(endAt("consumption"))};
    if (point == "payment") platform->outcome = Outcome::EndsAfterPayment;
    // The busy window takes longer than all the rest, so the clock of the kill starts behind it.
    Subscription signalling = service->WillPurchase.Add([&](const std::string&) {
        if (point.empty() && write(atoi(getenv("BUYER_SIGNAL")), "!", 1) != 1) _exit(1);
    });
    // Ends only when a purchase fails, which is why the exit below reports an error.
    while (Store().TryItemPurchaseForCurrency("kit") && Buy("Diamonds500") == "+") {
    }
    _exit(1);
}

TEST_F(KillTest, WhatWasPaidArrivesOnce) {
    KillBuyers(20);
}

using LongKillTest = KillTest;
TEST_F(LongKillTest, WhatWasPaidArrivesOnce) {
    KillBuyers(200);
}

} // namespace
} // namespace OlvexStore
