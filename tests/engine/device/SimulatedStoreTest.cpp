/*
 * Buys, consumes and looks up products in a simulated store and checks what it tells its listener.
 * The fixture writes the list of products first; the Listener turns each event into words, and
 * Told runs two frames before it hands them over. Purchases are kept in a file, so a new store
 * object, even in another process, finds those of an earlier one. Their signature is checked
 * against the public key of the store.
 */
#include "engine/device/SimulatedStore.h"

#include "engine/base/Base64.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/JsonValue.h"
#include "engine/device/Dialogs.h"

#include "tests/support/EngineTest.h"

#include <sys/wait.h>

namespace engine {

namespace {

// Writes down what the store tells.
class Listener : public Described, public BillingListener {
public:
    // The base class demands this method, but the tests never need a description, so a call counts
    // as a mistake in the program.
    const Class& GetClass() const override { throw std::logic_error("not described"); }

    void InitializeSucceeded() override { told += "ready "; }
    void QueryInventorySucceeded() override { told += "inventory "; }
    void QueryInventoryFailed(const std::string& error) override { told += error + " "; }
    void QueryPurchasesStarted() override { told += "started "; }
    void QueryPurchasesSucceeded() override { told += "purchases "; }
    void PurchaseUpdated(const StorePurchase& purchase) override {
        told += "state " + std::to_string(purchase.state) + " code " +
                std::to_string(purchase.billingResponseCode) + " ";
        // Kept because the tests need its token and signature after the event.
        last = purchase;
    }
    void ConsumeSucceeded(const std::string&, const std::string&) override { told += "consumed "; }
    void ConsumeFailed(const std::string&, const std::string&) override { told += "not consumed "; }
    void AcknowledgeSucceeded(const std::string&, const std::string&) override { told += "acknowledged "; }

    std::string told;
    StorePurchase last;
};

class SimulatedStoreTest : public EngineTest {
protected:
    SimulatedStoreTest() {
        // Makes the data folder the source of content as well, so the store reads the products
        // written here.
        folders.content = {folders.data / "content"};
        WriteText(folders.data / "content/device/products.xml",
                  "<products><product id='gems' kind='consumable' price='4.99' currency='EUR'/>"
                  "<product id='noads' kind='lasting' price='1.99' currency='EUR'/>"
                  "<product id='club' kind='subscription' price='9.99' currency='EUR'/></products>");
    }

    // What the store told within two frames.
    std::string Told() {
        RunFrames(2);
        // Handing the text over also empties it, so each check sees only what came since the last
        // one.
        return std::exchange(listener.told, "");
    }

    Listener listener;
};

// The signature covers the exact text of originalJson, so that text has to be checked as it came
// and not read and written anew.
bool IsSigned(const StorePurchase& purchase, const SimulatedStore& store) {
    Bytes signature = FromBase64(purchase.signature).value_or(Bytes());
    return CheckRsa(AsBytes(purchase.originalJson), signature, store.PublicKey());
}

} // namespace

TEST_F(SimulatedStoreTest, APaidPurchaseSurvivesTheEndOfTheProgram) {
    // This outcome ends the whole process, so the purchase happens in a child and the test lives
    // on.
    pid_t child = fork();
    if (child == 0) {
        SimulatedStore store;
        store.outcome = SimulatedStore::Outcome::EndsAfterPayment;
        store.Purchase("gems");
        // Reached only if Purchase returns. The status is then not 0 and the test stops at the
        // assertion below.
        _exit(1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    ASSERT_EQ(status, 0);

    SimulatedStore store;
    store.SetListener(&listener);
    store.QueryPurchases();
    EXPECT_EQ(Told(), "started purchases ");
    ASSERT_EQ(store.Purchases().size(), 1u);
    StorePurchase purchase = store.Purchases()[0];
    EXPECT_EQ(purchase.productId, "gems");
    EXPECT_EQ(purchase.state, StorePurchase::Purchased);
    EXPECT_TRUE(IsSigned(purchase, store));
    // The store first writes to a file of this name, which contains the process number. A folder
    // of the same name makes that fail, as a full disk might.
    Path inTheWay = folders.data / Format("store.json.{0}.new", getpid());
    MakeFolder(inTheWay);
    Expect("The purchases could not be stored");
    store.Consume("gems", purchase.purchaseToken);
    EXPECT_EQ(Told(), "not consumed ") << "the next start would bring it again";
    Delete(inTheWay);

    store.Consume("gems", purchase.purchaseToken);
    EXPECT_EQ(Told(), "consumed ");
    // The purchase is gone by now, so the same token fails the second time.
    store.Consume("gems", purchase.purchaseToken);
    EXPECT_EQ(Told(), "not consumed ");
    // A fresh store reads the file, which shows that the consumption was stored and not just kept
    // in memory.
    EXPECT_TRUE(SimulatedStore().Purchases().empty());
}

TEST_F(SimulatedStoreTest, EveryOutcomeIsTold) {
    using Outcome = SimulatedStore::Outcome;
    SimulatedStore store;
    store.SetListener(&listener);
    // A refused purchase has state -1 and a code for the reason; NoAnswer tells nothing at all.
    // Bought comes last because "noads" is lasting: from then on it is owned.
    struct {
        Outcome outcome;
        const char* told;
    } cases[] = {{Outcome::Cancelled, "state -1 code 1 "},
                 {Outcome::Offline, "state -1 code 2 "},
                 {Outcome::AlreadyOwned, "state -1 code 7 "},
                 {Outcome::NoAnswer, ""},
                 {Outcome::Bought, "state 1 code 0 "}};
    for (auto& [outcome, told] : cases) {
        store.outcome = outcome;
        store.Purchase("noads");
        EXPECT_EQ(Told(), told);
    }
    // The outcome is still Bought, but a product that is already owned is refused whatever the
    // outcome says.
    store.Purchase("noads");
    EXPECT_EQ(Told(), "state -1 code 7 ") << "it is owned now";
    store.Purchase("unknown");
    EXPECT_EQ(Told(), "state -1 code 4 ");

    store.outcome = Outcome::Pending;
    store.Purchase("gems");
    EXPECT_EQ(Told(), "state 2 code 0 ");
    // A pending purchase is told twice: with state 2 at once and with state 1 when it is settled.
    store.SettlePending();
    EXPECT_EQ(Told(), "state 1 code 0 ");
    EXPECT_TRUE(IsSigned(listener.last, store));
    store.Acknowledge("gems", listener.last.purchaseToken);
    EXPECT_EQ(Told(), "acknowledged ");
    // Index 1, since "noads" was bought first. Acknowledging also changes the original text of the
    // purchase, not just a field beside it.
    JsonValue original = JsonValue::Read(store.Purchases()[1].originalJson);
    EXPECT_TRUE(original["acknowledged"].Bool());

    // The Ask outcome leaves the choice to a dialog, and button 0 buys.
    ScriptedDialogs::Get().buttons = {0};
    store.outcome = Outcome::Ask;
    store.Purchase("club");
    RunFrames(3);
    EXPECT_EQ(Told(), "state 1 code 0 ");
    EXPECT_EQ(ScriptedDialogs::Get().asked.back(), "club, 9.99 EUR\nSimulated purchase, no money is taken");
}

TEST_F(SimulatedStoreTest, TheInventoryHoldsWhatWasAskedFor) {
    SimulatedStore store;
    store.SetListener(&listener);
    store.Initialize();
    // Two of the four come back: "unknown" isn't in the list, and "noads" is asked for as a
    // subscription but is a lasting product.
    store.QueryInventory({"gems", "unknown"}, {"club", "noads"});
    EXPECT_EQ(Told(), "ready inventory ");
    ASSERT_EQ(store.Inventory().size(), 2u);
    StoreProduct gems = store.Inventory()[0];
    EXPECT_EQ(gems.price, "4.99 EUR");
    EXPECT_EQ(gems.priceAmount, 4.99);
    EXPECT_EQ(gems.type, "IAP");
    EXPECT_EQ(store.Inventory()[1].type, "SUBSCRIPTION");

    // A new culture makes the store tell the inventory again without being asked, now with a
    // decimal comma in the price.
    store.SetCulture(Culture::Find("de-DE").value());
    EXPECT_EQ(Told(), "inventory ");
    EXPECT_EQ(store.Inventory()[0].price, "4,99 EUR");
    // After this the store stays silent; not even the "started" of a query arrives.
    store.Destroy();
    store.QueryPurchases();
    EXPECT_EQ(Told(), "");
}

} // namespace engine
