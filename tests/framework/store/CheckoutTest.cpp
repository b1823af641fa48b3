/*
 * Plays purchases for real money against a test platform whose outcome each test picks: bought,
 * cancelled, pending, offline or silent. An order travels from the store to the platform, is
 * granted, saved and then consumed, and only afterwards answered with "+" or "-". Heard returns
 * the events of the store since it was last read, so tests also call it just to empty it. Many
 * tests change the outcome between two of these steps, or restart the core, to show that nothing
 * paid is lost or given twice.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "engine/input/DeviceEvents.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IUIService.h"
#include "framework/store/checkout/IStoreWindow.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/windows/FreeWindow.h"
#include "tests/framework/store/StoreTest.h"

namespace OlvexStore {

using namespace engine;

// Writes down that it was asked, and answers as the test wishes.
class NotingStoreWindow : public Nembrio::UI::FreeWindow, public UI::IStoreWindow {
    DESCRIBED(NotingStoreWindow)

public:
    using FreeWindow::Show;
    // Answers inside the call, so the purchase goes on without waiting for a player. The key tells
    // which of the popups was shown.
    void Show(const std::string& purchasedItem, Delegate<void(bool)> callback) override {
        shown += Key() + " " + purchasedItem + "; ";
        callback(agrees);
    }

    // Static, because the store creates the windows from templates and the test holds no pointer
    // to them.
    inline static std::string shown;
    inline static bool agrees = true;
};
DESCRIBE(NotingStoreWindow) {
    c.Base<Nembrio::UI::FreeWindow>();
}

namespace {

class CheckoutTest : public StoreTest {
protected:
    // After each operation, even a failed one, the store must be back at rest and the activity
    // that blocks the player must be left. A platform that could not be started leaves
    // NotInitialized instead of Idle.
    void ExpectRest(StoreState state = StoreState::Idle) {
        EXPECT_EQ(Store().State(), state);
        EXPECT_FALSE(Core::Activity()->IsEntered());
    }
    // The platform is destroyed first, so the running store does not take up the payment. It stays
    // with the platform until a later start finds it.
    void PayUnseen(const std::string& storeId) {
        platform->Destroy();
        platform->Purchase(storeId);
    }
};

TEST_F(CheckoutTest, APackIsSavedBeforeItIsConsumedAndNoLogHoldsItsToken) {
    std::string log, token;
    Subscription logging = LineLogged.Add([&](const LogLine& line) { log += line.text; });
    Set("Nembrio.FilteredLoggerConfigurator.LoggerConfiguratorConfigNode, Nembrio",
        R"({"releaseBuildFilterSettings": {"typeFilter": 7}})");
    Start();
    platform->outcome = Outcome::Cancelled;
    EXPECT_EQ(Buy("Diamonds500"), "-");
    EXPECT_EQ(Heard(), "failed Diamonds500; ");
    ExpectRest();

    platform->outcome = Outcome::Bought;
    auto answers = Order("Diamonds500");
    // The two waits catch the moment between grant and consumption. The token can be read only
    // there, since the list is empty once the purchase is consumed.
    WaitUntil([&] { return Diamonds() == 500; });
    token = platform->Purchases().at(0).purchaseToken;
    WaitUntil([&] { return platform->Purchases().empty(); });
    // Consumption is over here, so a save count still at zero would mean that the purchase was
    // consumed before the grant was saved.
    EXPECT_GT(saves, 0);
    WaitUntil([&] { return !answers->empty(); });
    EXPECT_EQ(*answers, "+");
    EXPECT_EQ(Heard(), "Diamonds 0>500; paid Diamonds500; got Diamonds500; ");
    ExpectRest();

    Crash();
    EXPECT_EQ(Diamonds(), 500);
    using Tokens = Ref<std::vector<std::string>>;
    // A granted token is remembered only until its purchase is consumed, so the list must not
    // grow.
    EXPECT_TRUE(Core::Data()->GetProperty<Tokens>("olvexStoreGrantedTokens", "Cloud")->Value()->empty());
    // A token ending in "wxyz" may appear in the log as "...wxyz", but never whole.
    EXPECT_NE(log.find("..." + token.substr(token.size() - 4)), log.npos);
    EXPECT_EQ(log.find(token), log.npos);
}

TEST_F(CheckoutTest, AGamepadAnswersTheDialogHoweverLongItTakes) {
    static ScreenDialogs dialogs;
    Device::Use<Dialogs>(dialogs);
    NewPlatform(Outcome::Ask);
    Start();
    // A button of the game lies under the dialog, so that a press which leaks through or moves the
    // focus out of the dialog would show as a wrong answer.
    FromText("<template><object name='Game'><RectTransform/><Canvas/><use template='UI/Controls/Button' "
             "anchor='0.5 0.5' offset='-60 -150'/></object></template>"); // beside "Buy", below the dialog
    using Buttons = std::vector<const char*>;
    // "a" alone accepts the button focused at first, which buys. Moving right first reaches the
    // one that declines, and "b" declines at once.
    for (auto [buttons, answer] : {std::pair{Buttons{"b"}, "-"}, {{"dpright", "a"}, "-"}, {{"a"}, "+"}}) {
        auto answers = Order("Diamonds500");
        RunUntil(OutsideScreen::IsAnyOpen);
        // Longer than the thirty seconds after which a silent platform is given up, so an open
        // dialog must not count as silence.
        RunSeconds(40);
        for (const char* button : buttons) {
            for (bool isDown : {true, false}) {
                DeviceEvents::GamepadButton(button, isDown);
                RunFrames(2);
            }
        }
        WaitUntil([&] { return !answers->empty(); });
        EXPECT_EQ(*answers, answer) << buttons[0];
    }
    // Of the three orders only the last was accepted, hence a single pack.
    EXPECT_EQ(Diamonds(), 500);
}

TEST_F(CheckoutTest, OfflineItSellsForGoldAndRecoversWithoutARestart) {
    for (const char* line :
         {"OnInitializeFailed", "OnQueryInventoryFailed", "OnQueryInventoryFailed", "OnQueryInventoryFailed"})
        Expect(line);
    NewPlatform(Outcome::Offline);
    Start();
    // An item paid for with the game's own currency does not need the platform.
    EXPECT_TRUE(Store().TryItemPurchaseForCurrency("hatch"));
    EXPECT_EQ(Buy("Diamonds100"), "-");
    EXPECT_EQ(Restore(), "-");
    ExpectRest(StoreState::NotInitialized);

    // Nothing restarts the core here, so the purchase itself has to bring about the initialization
    // that failed before.
    platform->outcome = Outcome::Bought;
    EXPECT_EQ(Buy("Diamonds100"), "+");
    EXPECT_EQ(Diamonds(), 100);
    ExpectRest();
}

TEST_F(CheckoutTest, SilenceEndsAfterThirtySecondsAndALateAnswerCounts) {
    NewPlatform(Outcome::NoAnswer);
    Start();
    RunSeconds(31);
    ExpectRest(StoreState::NotInitialized);
    platform->outcome = Outcome::Bought;
    EXPECT_EQ(Restore(), "+");

    platform->outcome = Outcome::NoAnswer;
    auto answers = Order("Diamonds100");
    // The limit is approached from both sides: at 29 seconds the order still waits, at 32 it has
    // been answered with a failure.
    RunSeconds(29);
    EXPECT_TRUE(Core::Activity()->IsEntered());
    RunSeconds(3);
    EXPECT_EQ(*answers, "-");
    ExpectRest();

    platform->outcome = Outcome::Bought;
    // Plays the late answer to the order that was given up. The diamonds are still granted, but
    // the caller has had its "-" and must not be called a second time.
    platform->Purchase("diamonds_100");
    WaitUntil([&] { return platform->Purchases().empty(); });
    RunFrames(5);
    EXPECT_EQ(Heard(), "failed Diamonds100; Diamonds 0>100; paid Diamonds100; got Diamonds100; ");
    EXPECT_EQ(*answers, "-");
}

TEST_F(CheckoutTest, WhatIsGrantedSucceedsAlsoWhenItCannotBeConsumed) {
    Start();
    auto answers = Order("Diamonds100");
    // The grant is done and the consumption still to come, so going offline now hits just the
    // consumption.
    WaitUntil([&] { return Diamonds() == 100; });
    platform->outcome = Outcome::Offline;
    Expect("OnConsumeFailed");
    WaitUntil([&] { return !answers->empty(); });
    EXPECT_EQ(*answers, "+");
    Heard();

    // The platform still holds it, and the restore that this brings about only finishes it.
    platform->outcome = Outcome::Bought;
    // The platform refuses to sell what it still holds. This failure makes the store finish the
    // old purchase without granting it again, so the next order is an ordinary sale and the total
    // is 100 + 100 = 200.
    EXPECT_EQ(Buy("Diamonds100"), "-");
    EXPECT_EQ(Heard(), "failed Diamonds100; ");
    EXPECT_EQ(Buy("Diamonds100"), "+");
    EXPECT_EQ(Diamonds(), 200);
}

TEST_F(CheckoutTest, APendingPaymentGivesNothingUntilItSettles) {
    Start();
    // The first round settles within one run, the second across a restart. Each brings 500, which
    // makes 1000 at the end.
    for (bool restarts : {false, true}) {
        std::int64_t before = Diamonds();
        platform->outcome = Outcome::Pending;
        // The second order meets a payment that is already pending, and it must neither grant
        // anything nor count as bought.
        for (const char* id : {"Diamonds500", "Diamonds500"}) EXPECT_EQ(Buy(id), "-");
        if (restarts) {
            for (const char* id : {"NoAds", "NoAds"}) EXPECT_EQ(Buy(id), "-");
            Restart();
        }
        EXPECT_EQ(Diamonds(), before);
        EXPECT_FALSE(Store().IsItemPurchased("NoAds"));
        platform->SettlePending();
        EXPECT_EQ(Restore(), "+");
        EXPECT_EQ(Diamonds(), before + 500);
    }
    // One more start shows that the settled purchases were not granted again.
    Restart();
    EXPECT_EQ(Diamonds(), 1000);
    EXPECT_TRUE(Store().IsItemPurchased("NoAds"));
}

TEST_F(CheckoutTest, ALastingItemComesBackOnlyWhenTheSaveLacksIt) {
    Start();
    // The third order is for an item already owned. It succeeds without a sale, so the platform
    // counts two.
    for (const char* id : {"NoAds", "Diamonds100", "NoAds"}) EXPECT_EQ(Buy(id), "+") << id;
    EXPECT_EQ(platform->Sales(), 2);
    Heard();
    // The platform reports the lasting purchase at each start, but as the save already has the
    // item, no event may be heard.
    for (int i = 0; i < 3; ++i) Restart();
    EXPECT_EQ(Heard(), "");

    bool isCleared = false;
    // With the save emptied, the platform is the only one that still knows of NoAds and gives it
    // back. The diamonds were consumed and so stay at 0.
    Core::Data()->ClearAndReinitialize("Cloud", [&](bool) { isCleared = true; });
    WaitUntil([&] { return isCleared && Store().IsItemPurchased("NoAds"); });
    RunSeconds(1);
    EXPECT_EQ(Diamonds(), 0);
}

TEST_F(CheckoutTest, AnUnreadableSaveLeavesWhatWasPaidWithThePlatform) {
    Start();
    Store().AddCurrency(5);
    StopCore();
    std::string text = preferences.GetText("chunk_1_0");
    // Half of a chunk is no longer readable, which makes the container corrupted and bars further
    // saving.
    preferences.SetText("chunk_1_0", text.substr(0, text.size() / 2));
    PayUnseen("diamonds_500");
    for (const char* line : {"not Base64", "invalid data dump", "Marking container as corrupted",
                             "Saving is not possible", "Saving is not possible"})
        Expect(line);
    NewPlatform();
    Start();
    // What cannot be saved must not be sold. The one sale counted below is the payment made while
    // the store was stopped, and it stays unconsumed.
    EXPECT_EQ(Buy("Diamonds100"), "-");
    EXPECT_EQ(Diamonds(), 0);
    EXPECT_EQ(platform->Purchases().size(), 1u);
    EXPECT_EQ(platform->Sales(), 1);

    bool isCleared = false;
    // Clearing makes saving possible again, and the waiting payment is then granted and consumed
    // without being asked for.
    Core::Data()->ClearAndReinitialize("Cloud", [&](bool) { isCleared = true; });
    WaitUntil([&] { return isCleared && platform->Purchases().empty(); });
    Restart();
    EXPECT_EQ(Diamonds(), 500);
}

TEST_F(CheckoutTest, WhatWouldGiveNothingIsNeitherSoldNorConsumed) {
    // One pack is consumed at once and has no contents, the other has a binding that throws, and
    // the third product paid for below is not in this catalogue. All three payments must remain
    // with the platform.
    Set("storeConfig/storeItems",
        R"([{"itemID": "Diamonds100", "isInapp": true, "isConsumable": true, "autoconsumeOnPurchase": true},
            {"itemID": "Diamonds500", "isInapp": true, "isConsumable": true, "autoconsumeOnPurchase": true,
             "bindingClassName": "OlvexStore.ThrowingBinding"}])");
    for (const char* id : {"diamonds_100", "diamonds_500", "diamonds_1200"}) PayUnseen(id);
    for (const char* line : {"would give nothing", "would give nothing", "the binding broke",
                             "Succeeded will be ignored", "Fail will be ignored"})
        Expect(line);
    RunFrames();
    Start();
    EXPECT_EQ(Buy("Diamonds100"), "-");
    EXPECT_EQ(platform->Purchases().size(), 3u);
}

TEST_F(CheckoutTest, NothingElseEndsThePurchaseThatIsUnderWay) {
    Start();
    auto first = Order("Diamonds500");
    Expect("Cannot Unlock consumable items");
    Store().UnlockStoreItem("Diamonds100");
    // Both orders are refused within the call while the first is under way, so their answers can
    // be read at once.
    EXPECT_EQ(*Order("saloon") + *Order("Diamonds500"), "--");
    EXPECT_FALSE(Store().TryItemPurchaseForCurrency("hatch"));
    Store().InitializeItems();
    EXPECT_EQ(Store().State(), StoreState::Purchasing);
    // A restore may run beside the purchase, but its success must not be taken for the answer to
    // the first order.
    EXPECT_EQ(Restore(), "+");
    WaitUntil([&] { return !first->empty(); });
    EXPECT_EQ(*first, "+");
    EXPECT_EQ(Diamonds(), 500);
    ExpectRest();

    platform->outcome = Outcome::NoAnswer;
    auto cutShort = Order("Diamonds500");
    RunSeconds(1);
    // Stopping the core answers an order that is still open, so its caller is not left waiting.
    Restart();
    EXPECT_EQ(*cutShort, "-");
}

TEST_F(CheckoutTest, EachPopupShowsAtItsPoint) {
    for (std::string name : {"purchaseQuery", "purchaseSuccess", "purchaseFail", "restoreSuccess",
                             "restoreFail", "storeNotReady"}) {
        AddContent(name + ".template.xml",
                   "<template><object name='Popup'><RectTransform/><NotingStoreWindow key='" + name +
                       "'/></object></template>");
        Set("storeConfig/popups/" + name + "Popup",
            R"({"type": "UIWindow", "windowResourcesTemplatePath": ")" + name + "\"}");
    }
    Set("storeConfig/enterActivityDuringItemRestore", "true");
    // Reads the popups and empties the list, so each comparison covers only what came after the
    // one before.
    auto shown = [] { return std::exchange(NotingStoreWindow::shown, ""); };
    PayUnseen("diamonds_100");
    RunFrames();
    Start();
    // The payment made earlier was picked up by the start without any popup, since nobody had
    // asked for it.
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(Buy("NoAds"), "+");
    EXPECT_EQ(Restore(), "+");
    EXPECT_EQ(shown(), "purchaseQuery NoAds; purchaseSuccess NoAds; restoreSuccess ; ");

    platform->outcome = Outcome::Offline;
    Expect("OnQueryPurchasesFailed");
    EXPECT_EQ(Buy("Diamonds100"), "-");
    EXPECT_EQ(Restore(), "-");
    EXPECT_EQ(shown(), "purchaseQuery Diamonds100; purchaseFail Diamonds100; restoreFail ; ");
    // Declining the question is announced as a failure, but shows no failure popup.
    NotingStoreWindow::agrees = false;
    Heard();
    EXPECT_EQ(Buy("Diamonds100"), "-");
    EXPECT_EQ(Heard() + shown(), "asked Diamonds100; failed Diamonds100; purchaseQuery Diamonds100; ");
    ExpectRest();

    for (const char* line : {"OnInitializeFailed", "OnQueryInventoryFailed", "OnQueryInventoryFailed"})
        Expect(line);
    // With a platform that never started, the player is told so before any question is asked.
    Restart(Outcome::Offline);
    EXPECT_EQ(Buy("Diamonds100"), "-");
    EXPECT_EQ(shown(), "storeNotReady Diamonds100; ");
}

TEST_F(CheckoutTest, OnlyTheSecondButtonOfAQuestionBuys) {
    Set("storeConfig/popups/purchaseQueryPopup", R"({"type": "MessageDialog", "dialogContent":
        {"buttonsContent": [{}, {}]}})");
    Start();
    // Button 0 declines and button 1 buys, so the expected balance is 100 times the index: 0 and
    // then 100.
    for (int pressed : {0, 1}) {
        auto answers = Order("Diamonds100");
        RunSeconds(1);
        auto dialog = As<Component>(Core::UI()->GetCurrentFocusedWindow());
        // The submit event goes straight to the button, so the result does not depend on the focus
        // or on screen positions.
        EventDispatcher::Send(&dialog->Object().GetAllBelow<Nembrio::UI::Button>().at(pressed)->Object(),
                              &EventHandler::OnSubmit, *std::make_unique<UiEvent>());
        RunSeconds(1);
        WaitUntil([&] { return !answers->empty(); });
        EXPECT_EQ(Diamonds(), 100 * pressed);
        RunSeconds(1);
    }
}

} // namespace

} // namespace OlvexStore
