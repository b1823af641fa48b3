/*
 * Tests the game's layer over the framework's windows: which windows a state has, how popups stack
 * and return, and who answers the back key. Popups share one window, so showing a second sets the
 * first aside with its texts and actions, and closing it brings the first back. Back requests form
 * a stack as well, and while one is present the framework's own handling of the key is off. Most
 * tests therefore send real input and check what is visible after the transitions.
 */
#include "tests/game/screens/GameWindows.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/networking/Networking.h"
#include "framework/ui/windows/UIConfigNode.h"
#include "game/ui/messages/MessageLabel.h"
#include "game/ui/spare/BackButtonAndLogoSwitch.h"
#include "game/ui/spare/BlockButtonsOnDisconect.h"
#include "game/ui/windows/BlockRequestBack.h"
#include "game/ui/windows/TemplateLoader.h"
#include "game/ui/windows/UIPopup.h"
#include "game/ui/windows/UIPopupWindow.h"
#include "game/ui/windows/UIWindowsConfig.h"
#include "game/ui/windows/UIWindowsManager.h"

namespace Lotmark {

using namespace engine;

namespace {

using Nembrio::UI::Button;

// The back key presses the named button, whose click hides the window, so a window with this
// inside closes in one press.
constexpr const char* closesByBackKey = "<BlockRequestBack buttonToExecuteInstead='Close'/><use "
                                        "template='UI/Controls/Button' name='Close' click='Hide'/>";

Handle<UIPopupWindow> PopupWindow() {
    return Core::UI()->GetWindow<UIPopupWindow>();
}

TEST_F(GameWindows, EachStateHasTheWindowsListedForIt) {
    AddWindowTemplate("HudWindow", "Plain");
    Begin();
    // The list is replaced while another state is active, because a state makes its windows when
    // it is entered.
    SwitchTo("bare");
    Core::Config()->GetDeserializedPropertyTree<UIWindowsConfig>(UIWindowsConfig::configKey)->allWindows = {
        {"missing", "Missing", {"menu"}},
        {"both", "Plain", {"menu", "gameplay"}},
        {"first", "Plain", {"menu"}},
        {"second", "Plain", {"menu"}},
        {"second", "Plain", {"gameplay"}}};
    Expect("no window template at 'Missing'");
    SwitchTo("menu");
    auto both = Core::UI()->GetWindow("both");
    auto first = Core::UI()->ShowWindow("first");
    ASSERT_TRUE(both && first);
    // Of two entries with the same name the later one holds, so "second" belongs to the gameplay
    // alone.
    EXPECT_FALSE(Core::UI()->GetWindow("second"));
    // A window that the state doesn't list is passed over without an error.
    UIWindowsManager::ShowWindow<UIPopupWindow>(); // not listed

    Core::Activity()->Enter();
    RunSeconds(1);
    // The activity lies on top of the menu's state instead of replacing it, so the menu's windows
    // have to live through it.
    EXPECT_EQ(Core::States()->StateStack().size(), 2);
    Core::Activity()->Exit();
    Settle();
    EXPECT_TRUE(both && first && first->IsVisible());

    SwitchTo("gameplay");
    // A window listed for both states is kept as the same object, while one of the menu alone is
    // destroyed and its handle turns false.
    EXPECT_TRUE(both && Core::UI()->GetWindow("both") == both);
    EXPECT_FALSE(first);
    EXPECT_TRUE(Core::UI()->GetWindow("second"));
}

TEST_F(GameWindows, APopupComesBackAsItWasFilledWithItsOwnActions) {
    Begin();
    UIPopup::Show("SkipCrate", true, Note("old "));
    // Showing the same popup again replaces its actions, so "old " must never be noted.
    UIPopup::Show("SkipCrate", true, Note("A1 "), Note("A2 "));
    UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), "5m 3s");
    UIPopup::Button1Label().SetParameters("12");
    Ref<Sprite> van = UIPopup::GetSprite("Pictures/Cars/van");
    UIPopup::Image().SetSprite(van);
    RunSeconds(0.5);
    EXPECT_EQ(Selected(), "Button2") << "the first one spends diamonds";

    // This popup covers the first and fills the same labels. After its button closes it, the first
    // must come back with 12 and not 99.
    UIPopup::Show("CarNotAffordableParts", true, Note("B1 "));
    UIPopup::Message().SetText(UIPopup::MessageLocaleKey(), "Rare", "Tyres");
    UIPopup::Button1Label().SetParameters("99");
    RunFrames();
    Press(Key::Return);
    EXPECT_EQ(notes, "B1 ");
    EXPECT_EQ(UIPopup::Message().UnfittedText(), "This crate unlocks by itself in 5m 3s.");
    EXPECT_EQ(UIPopup::Button1Label().UnfittedText(), "Now for 12");
    EXPECT_EQ(UIPopup::Image().GetSprite(), van);

    Press(Key::Right);
    Press(Key::Return);
    // The second press arrives while the popup is closing, and must not run the action twice.
    Press(Key::Return);
    RunSeconds(0.5);
    EXPECT_EQ(notes, "B1 A1 ");
    EXPECT_TRUE(PopupWindow()->IsHidden());
}

TEST_F(GameWindows, APopupThatAnActionShowsStaysAndOneWithoutAutoCloseWaits) {
    Begin();
    // The first popup closes by itself after its action, which must not take along the one that
    // the action has just shown.
    UIPopup::Show("NotEnoughCash", true,
                  [this] { UIPopup::Show("NotEnoughDiamonds", false, Note("shop ")); });
    RunSeconds(0.5);
    Press(Key::Return);
    RunSeconds(1);
    // Without auto-close the action runs and the popup stays displayed.
    Press(Key::Return);
    RunSeconds(1);
    EXPECT_EQ(notes, "shop ");
    EXPECT_EQ(UIPopup::Displayed(), "NotEnoughDiamonds");
    Press(Key::Escape); // its button has no action
    RunSeconds(1);
    EXPECT_TRUE(PopupWindow()->IsHidden());
}

TEST_F(GameWindows, APopupThatCannotShowHarmsNothing) {
    Begin();
    UIPopup::Show("ExitGame");
    Expect("no popup 'Nonsense'");
    UIPopup::Show("Nonsense");
    // After the failed call these writes must go nowhere. Otherwise they would spoil the popup
    // that is still displayed.
    UIPopup::Message().SetTextDirectly("filled");
    UIPopup::Image().SetSprite(nullptr);
    RunSeconds(0.5);
    EXPECT_EQ(UIPopup::Displayed(), "ExitGame");
    EXPECT_NE(UIPopup::Message().UnfittedText(), "filled");
    EXPECT_TRUE(UIPopup::Image().GetSprite());

    SwitchTo("bare");
    Expect("no window for the popup 'ExitGame'");
    UIPopup::Show("ExitGame");
    // With no popup window in this state the labels can still be used, and do nothing.
    UIPopup::Button3Label().SetParameters("1");
    EXPECT_EQ(UIPopup::Displayed(), "");
}

TEST_F(GameWindows, PopupsDoNotOutliveTheirWindow) {
    Begin();
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"hidden from outside", [] { UIWindowsManager::HideWindow<UIPopupWindow>(); }},
        {"dropped", [] { PopupWindow()->Drop(); }},
        {"switch to a state that keeps it", [&] { SwitchTo("gameplay"); }},
        {"destroyed", [&] { SwitchTo("bare"), SwitchTo("menu"); }},
        {"services started anew", [&] { StopCore(), Begin(); }}};
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        // Two popups are shown, so that one waits beneath the other when the window ends.
        UIPopup::Show("ExitGame");
        UIPopup::Show("NotEnoughCash");
        RunSeconds(0.5);
        end();
        UIPopup::Show("FinishTutorialFirst");
        RunSeconds(1);
        ASSERT_TRUE(PopupWindow()->IsEnabled());
        // A single press has to leave the window hidden. A popup left over from before the end
        // would come back here.
        Press(Key::Return);
        RunSeconds(1);
        EXPECT_TRUE(PopupWindow()->IsHidden());
        // Each shown popup blocks the framework's back key, and a blocker left behind would keep
        // it dead from then on.
        EXPECT_EQ(UIBackManager::Blockers(), 0);
    }
}

// The price of renting has two places; with one value it is an error in the log.
TEST_F(GameWindows, APopupKeepsNoValuesOfTheLastOne) {
    Begin();
    UIPopup::Show("ExitGame", true, Note("quit"), Note("stay"));
    RunFrames(50);
    UIPopup::Button1Label().SetText("ok", "25");
    // Hiding at once leaves no frames in which a transition could clear the label.
    PopupWindow()->HideWithoutTransition();
    UIPopup::Show("RentCarGameplay", true, Note("rent"));
    RunFrames(50);
    EXPECT_TRUE(UIPopup::Button1Label().Parameters().empty());
}

TEST_F(GameWindows, EveryDeliveredPopupHasItsPicturesTextsAndOneWayBack) {
    Begin();
    auto config =
        Core::Config()->GetDeserializedPropertyTree<UIPopupConfigNode>(UIPopupConfigNode::configKey);
    for (const UIPopupData& popup : config->uiPopups) {
        SCOPED_TRACE(popup.ID);
        EXPECT_TRUE(UIPopup::GetIcon(popup.iconType));
        // With no such button the back key would do nothing, and with two it would be unclear
        // which one it presses.
        EXPECT_EQ(std::ranges::count(popup.buttonLabels, true, &UIPopupButton::useBackRequest), 1);
        std::vector<std::string> pictures = {popup.image, popup.secondaryImage};
        std::vector<std::string> keys = {popup.title, popup.message};
        for (const UIPopupButton& button : popup.buttonLabels) {
            pictures.push_back(button.optionalImage);
            keys.push_back(button.label);
        }
        // An empty path or key means that the popup has no such part, which is allowed.
        for (const std::string& path : pictures)
            EXPECT_TRUE(path.empty() || UIPopup::GetSprite(path)) << path;
        // A key without a text is answered with the key itself, so a different answer proves that
        // the text exists.
        for (const std::string& key : keys)
            EXPECT_TRUE(key.empty() || Core::Localization()->GetString(key) != key) << key;
    }
}

TEST_F(GameWindows, OneBackPressClosesOneThing) {
    Begin();
    auto beneath = AddWindow("FreeWindow", "Beneath");
    auto window = AddWindow("ModalWindow", "Asking", closesByBackKey);
    beneath->Show();
    const std::pair<const char*, std::function<void()>> devices[] = {{"Escape", [&] { Press(Key::Escape); }},
                                                                     {"B", [&] { PressOnGamepad("b"); }}};
    // Transitions have to end on unscaled time, or no window would ever finish hiding here.
    Clock::SetTimeScale(0); // as in the pause
    for (const auto& [name, back] : devices) {
        SCOPED_TRACE(name);
        notes.clear();
        window->Show();
        UIPopup::Show("ExitGame", true, Note("quit"), Note("stay"));
        RunFrames(50);
        back();
        RunFrames(3);
        PopupWindow()->HideWithoutTransition();
        // This press follows three frames after the first and must be swallowed: the popup has
        // used up the one before, and the window beneath isn't to close by accident.
        back();
        RunFrames(13);
        EXPECT_EQ(notes, "stay");
        EXPECT_TRUE(PopupWindow()->IsHidden());
        EXPECT_TRUE(window->IsVisible());
        // Some frames later a press counts again and closes the window, but not the one below it.
        back();
        RunFrames(50);
        EXPECT_TRUE(window->IsHidden());
        EXPECT_TRUE(beneath->IsVisible());
    }
    Press(Key::Escape);
    RunFrames(50);
    EXPECT_TRUE(beneath->IsHidden()) << "the framework has the key again";
}

TEST_F(GameWindows, TheBackKeyBelongsToWhatLiesOverAPopup) {
    Begin();
    auto over = AddWindow("ModalWindow", "Over");
    UIPopup::Show("ExitGame", true, Note("quit"), Note("stay"));
    // It is shown after the popup and so lies over it. The first Escape is for this window, and
    // the second for the popup.
    over->Show();
    RunSeconds(1);
    Press(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(over->IsHidden() && PopupWindow()->IsEnabled());
    Press(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(PopupWindow()->IsHidden());
}

TEST_F(GameWindows, TheFrameworkAndTheStackNeverAnswerTheSamePress) {
    Begin();
    // The dot makes the request press the button of its own object.
    auto window = AddWindow("FreeWindow", "Free",
                            "<use template='UI/Controls/Button'><BlockRequestBack buttonToExecuteInstead='.' "
                            "performFullSimulation='true'/></use>");
    auto request = window->GetBelow<BlockRequestBack>(true);
    Subscription clicked = request->buttonToExecuteInstead->Click.Add([&](Button&) { notes += "clicked"; });
    window->Show();
    RunSeconds(1);

    bool isArmed = true;
    // The request is taken away once, in the first frame after the key went down. Neither side may
    // answer then: the request is gone, and the framework was still blocked when the press began.
    Frame::Add(Frame::BeforeFrame, 1000, [&] {
        if (std::exchange(isArmed, false)) request->SetEnabled(false);
    });
    Press(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(window->IsVisible()) << "the request left in the frame of the press";

    // The opposite case: the framework answers by hiding the window, and the request returns
    // during that same press. It must not click its button as well.
    Subscription hiding = window->WillHide.Add([&] { request->SetEnabled(true); });
    Press(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(window->IsHidden());
    EXPECT_EQ(notes, "") << "the request came with the framework's answer";
}

TEST_F(GameWindows, RequestsAreCountedAndReplacedInPlace) {
    Begin();
    auto window = AddWindow("ModalWindow", "Changing",
                            "<BlockRequestBackPublic/><use template='UI/Controls/Button' click='Hide'/>");
    window->Show();
    RunSeconds(1);
    // Removing a request that was never added must not lower the count, or the window's own
    // request would no longer block.
    UIBackManager::RemoveRequest(Make<BackRequestData>());
    EXPECT_FALSE(UIBackManager::Config()->enableBack);
    Press(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(window->IsVisible()) << "a request without a button swallows the key";

    // The button is exchanged within the same request, so the block stays without a gap and the
    // next press finds the button.
    window->Get<BlockRequestBackPublic>()->ChangeButtonToExecute(window->GetBelow<Button>());
    Press(Key::Escape);
    RunSeconds(1);
    EXPECT_TRUE(window->IsHidden());
    EXPECT_FALSE(UIBackManager::TopMostButtonToExecute());

    // Each false adds a block and each true takes one away, but never below none: 0, 1, 2, 1. One
    // block is left, and one more true frees the key.
    for (bool state : {true, false, false, true}) UIBackManager::EnableBack(state);
    EXPECT_FALSE(UIBackManager::Config()->enableBackWithSystemButton);
    UIBackManager::EnableBack(true);
    EXPECT_TRUE(UIBackManager::Config()->enableBack);
}

TEST_F(GameWindows, ButtonsRestFromALostConnectionToTheNextGame) {
    using enum Nembrio::Networking::ConnectionStatus;
    Begin();
    auto button =
        FromText("<template><use template='UI/Controls/Button'><BlockButtonsOnDisconect><buttons><item "
                 "value='.'/></buttons></BlockButtonsOnDisconect></use></template>")
            ->Get<Button>();
    // A return to the room isn't enough after a lost connection; the button rests until the game
    // itself is reached. The old status is the same in each row, so the new one alone decides.
    for (auto [status, isUsable] :
         {std::pair{InRoom, true}, {NotConnected, false}, {InRoom, false}, {InGame, true}}) {
        Nembrio::Networking::ConnectionStateChangedEvent.Raise(InLobby, status);
        EXPECT_EQ(button->IsInteractable(), isUsable) << int(status);
    }
}

TEST_F(GameWindows, LogoAndBackButtonPlayAgainstEachOther) {
    using Nembrio::Effects::EffectState;
    Begin();
    auto both =
        FromText(R"(<template><object name="Head"><BackButtonAndLogoSwitch logo="Logo" backButton="Back"/>
        <object name="Logo"><Effect/></object><object name="Back"><Effect/></object></object></template>)")
            ->Get<BackButtonAndLogoSwitch>();
    // The switch gets frames to start in, so that it hears of the window shown next.
    RunFrames();
    auto window = AddWindow("HudWindow", "Any");
    // No frames pass between these calls and the checks, so the effects have to turn at once.
    window->ShowWithoutTransition();
    EXPECT_EQ(std::pair(both->logo->State(), both->backButton->State()),
              std::pair(EffectState::Forward, EffectState::Reverse));
    window->HideWithoutTransition();
    EXPECT_EQ(std::pair(both->logo->State(), both->backButton->State()),
              std::pair(EffectState::Reverse, EffectState::Forward));
}

TEST_F(GameWindows, ALoadThatFailsLeavesNothingBehind) {
    Begin();
    auto holder = Create();
    // An empty path, a path without a template, and a template that loads but lacks the wanted
    // component. In the last case an object may already exist, and it must not stay under the
    // holder.
    for (auto [path, error] : {std::pair{"", "path is empty"},
                               {"Nowhere", "couldn't load template from Nowhere"},
                               {"UI/Parts/Star", "does't have"}}) {
        Expect(error);
        EXPECT_FALSE(TemplateLoader::LoadObject<MessageLabel>(path, holder));
    }
    EXPECT_TRUE(holder->Children().empty());
    // The answer is the part behind the Resources folder, without the extension. A path that
    // begins with that folder doesn't match and gives an empty text.
    EXPECT_EQ(TemplatePath::ExtractResourcePath("Assets/UI/Resources/Messages/Label.template"),
              "Messages/Label");
    EXPECT_EQ(TemplatePath::ExtractResourcePath("Resources/Label.template"), "");
}

} // namespace

} // namespace Lotmark
