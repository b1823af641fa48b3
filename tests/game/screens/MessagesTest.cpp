/*
 * Steps the message window through simulated time and checks which texts can be read and in what
 * order messages end. OnScreen gives the first answer from the labels, and the inherited notes
 * give the second, filled by the OnFinished callbacks. Time adds up within a test, so an
 * expectation depends on all the seconds run before it, and moving or changing one wait shifts the
 * checks that follow.
 */
#include "engine/ui/CanvasGroup.h"
#include "framework/core/config/Config.h"
#include "framework/ui/controls/Button.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/ui/messages/MessagePointsLabel.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/ui/spare/PopupMessage.h"
#include "tests/game/screens/GameWindows.h"

namespace Lotmark {

using namespace engine;

namespace {

class Messages : public GameWindows {
protected:
    Messages() {
        Begin();
        window = MessagesWindow::Init();
    }

    // The ending writes the message's own text to notes, so "aXb" there means that a ended first,
    // then X, then b.
    Ref<MessageBase> Message(const std::string& text, int priority = 0) {
        auto message = Make<MessageBase>(text);
        message->priority = priority;
        message->OnFinished = Note(text);
        return message;
    }
    // The texts that can be read, in the order of the styles.
    std::string OnScreen() const {
        std::string texts;
        for (Handle<MessageLabel> label : window->Object().GetAllBelow<MessageLabel>()) {
            // A label still fading in or out is below the limit and left out, so an empty result
            // does not mean an empty queue.
            if (label->Get<CanvasGroup>()->Opacity() > 0.9f) texts += label->Text().UnfittedText();
        }
        return texts;
    }
    std::string OnScreenAfter(double seconds) {
        // A frame counts as 0.02 s, so 2.7 s makes 135 frames. A plain cast could lose one when
        // the division lands just below the whole number.
        RunFrames(int(std::lround(seconds / 0.02)));
        return OnScreen();
    }

    Handle<MessagesWindow> window;
};

TEST_F(Messages, WaitInOrderAndYieldToAHigherPriority) {
    std::size_t objects = window->Object().GetAllBelow<Component>(true).size();
    EXPECT_TRUE(window->DisplayMessage("default", Message("a", 1)));
    // False means that the message has to wait, and styles share the queue: b is a warning and
    // still waits for a.
    EXPECT_FALSE(window->DisplayMessage("warning", Message("b", 1)));
    EXPECT_FALSE(window->DisplayMessage("default", Message("c", 1)));
    EXPECT_FALSE(window->DisplayMessage("default", Message("d", 1)));
    EXPECT_EQ(OnScreenAfter(2), "a");

    // The higher priority ends a within the call, before another frame runs, and leaves b, c and d
    // waiting.
    EXPECT_TRUE(window->DisplayMessage("default", Message("X", 2)));
    EXPECT_EQ(notes, "a");
    EXPECT_EQ(OnScreenAfter(2.7), "X");
    EXPECT_EQ(OnScreenAfter(0.24), "");
    EXPECT_EQ(notes, "a");
    EXPECT_EQ(OnScreenAfter(1), "b");
    EXPECT_EQ(OnScreenAfter(3), "c");
    EXPECT_EQ(OnScreenAfter(3), "d");
    EXPECT_EQ(OnScreenAfter(6), "");
    EXPECT_EQ(notes, "aXbcd");
    EXPECT_EQ(window->Object().GetAllBelow<Component>(true).size(), objects);
}

TEST_F(Messages, ALabelThatIsTakenOverEndsItsMessageFirst) {
    window->DisplayMessage("default", Message("a"));
    window->DisplayMessage("default", Message("b"), "counter");
    RunSeconds(2);
    window->DisplayMessage("default", Message("c"), Vector3{120, -40, 0}); // waits for "a"
    // At the same priority c has to wait, while d ends a at once. Afterwards c does not wait for
    // d: both can be read together.
    window->DisplayMessage("default", Message("d"), "points");
    EXPECT_EQ(notes, "a");
    EXPECT_EQ(OnScreenAfter(2), "dc");
    EXPECT_TRUE(window->GetMessageInPosition({120, -40, 0}));
    RunSeconds(3);
    EXPECT_EQ(notes, "abdc");
}

TEST_F(Messages, HidingStartsNoWaitingMessageAndAnEndMayShowTheNext) {
    auto first = Message("a");
    // Replaces the callback set by Message, so a never reaches notes. It asks for b while a is
    // still ending, so the window has to accept a new message in the middle of finishing another.
    first->OnFinished = [&] { window->DisplayMessage("default", Message("b")); };
    window->DisplayMessage("default", first);
    EXPECT_EQ(OnScreenAfter(4), "b");
    window->DisplayMessage("default", Message("waits"));
    // Forcing overrides priority: c at -5 displaces b at 0 and overtakes the message that waits.
    window->DisplayMessageForced("default", Message("c", -5));
    window->HideMessage(first); // long gone, and its label shows another
    EXPECT_EQ(OnScreenAfter(1), "c");
    MessagesWindow::HideAllMessages();
    // The waiting message does not start in place of c, and it reports no ending either.
    EXPECT_EQ(OnScreenAfter(1), "");

    Expect("Predefined message not found");
    window->DisplayMessage("Nonsense", Message("d"));
    MessagesWindow::Deinit();
    RunSeconds(5);
    EXPECT_FALSE(window);
    EXPECT_EQ(notes, "bcd");
}

TEST_F(Messages, ThrottledOnesAreDropped) {
    auto lasting = Message("a");
    lasting->duration = 5;
    EXPECT_TRUE(window->DisplayMessageInIntervals("warning", lasting));
    RunSeconds(4);
    // The interval spans styles: b is refused 4 s after a, while c passes at 5.1 s, when the 5 s
    // of a are over. A refused message is not queued, so b and d never show up in notes.
    EXPECT_FALSE(window->DisplayMessageInIntervals("info", Message("b")));
    RunSeconds(1.1);
    EXPECT_TRUE(window->DisplayMessageInIntervals("warning", Message("c")));
    RunSeconds(2);
    EXPECT_FALSE(window->DisplayMessageInIntervals("warning", Message("d")));
    RunSeconds(9);
    EXPECT_EQ(notes, "ac");
}

TEST_F(Messages, TheCounterFollowsItsTextUntilItIsHidden) {
    auto hud =
        AddWindow("HudWindow", "Hud", "<use template='UI/Controls/Button' size='1900 1000' click='Hide'/>");
    hud->Show();
    window->DisplayMessage("counter", Make<UpdatingBase>());
    window->DisplayMessage("default", Message("a"));
    window->DisplayMessage("NegativePoints", Make<MessagePoints>(-60, "Kerb", "b"));
    EXPECT_EQ(window->GetBelow<MessagePointsIcon>()->Icon()->GetSprite(),
              resources.Load<Sprite>("Pictures/Icons/rise2"));
    // The first step is half a second, so the samples fall at 0.5 s, 1.5 s, 2.5 s and so on. The
    // points are gone by 2.5 s and a by 3.5 s, while the counter stays.
    for (int second = 0; second < 10; ++second) {
        SharedProperties::UpdatingText()->SetValue(std::to_string(second));
        EXPECT_EQ(OnScreenAfter(second ? 1 : 0.5), (second < 2   ? "ab"
                                                    : second < 3 ? "a"
                                                                 : "") +
                                                       std::to_string(second));
    }
    Click({960, 1080 - 340});
    EXPECT_FALSE(hud->IsVisible()) << "the click went through the counter";

    Handle<MessageLabel> counter = window->GetBelow<MessageLabel>();
    window->HideMessage("Counter");
    // No frame runs after the hiding: the graphics are gone at once and the label no longer
    // follows the property, so it keeps "9".
    SharedProperties::UpdatingText()->SetValue("late");
    EXPECT_TRUE(window->Object().GetAllBelow<Graphic>().empty());
    EXPECT_EQ(counter->Text().NonLocalizedText(), "9");
}

TEST_F(Messages, BandsYieldToThePauseAndOthersRunOut) {
    window->DisplayMessage("warning", Message("a"));
    window->DisplayMessage("warning", Message("b"));
    window->DisplayMessage("UITextPopup", Message("v"));
    RunSeconds(1);
    Clock::SetTimeScale(0);
    GameplayCommands::PauseMenuShown.Raise();
    // The pause takes a off the screen but not v, which later runs out even though the time scale
    // is 0.
    EXPECT_EQ(OnScreenAfter(0.1), "v");
    EXPECT_EQ(OnScreenAfter(10), "");
    Clock::SetTimeScale(1);
    GameplayCommands::PauseMenuHidden.Raise();
    // a is still up 2.6 s after the pause, although it had already been shown for a second before
    // it.
    EXPECT_EQ(OnScreenAfter(2.6), "a");
    EXPECT_EQ(OnScreenAfter(1), "b");

    GameplayCommands::PauseMenuShown.Raise();
    // A restart during the pause ends b, so closing the menu does not bring it back.
    GameplayCommands::LevelRestarted.Raise();
    GameplayCommands::PauseMenuHidden.Raise();
    EXPECT_EQ(OnScreenAfter(1), "");
    EXPECT_EQ(notes, "vab");
}

TEST_F(Messages, APopupMessageStaysUntilItsButtonIsPressed) {
    AddContent("Asking.template.xml", R"(<template><use template="UI/Messages/Message" seconds="2">
        <PopupMessage label="Text" TitleIcon="Icon" Image="Picture" SecondaryImage="Second" Title="Title" Message="Text" buttonGroup="Row" buttonsLayout="Row"/>
        <use template="UI/Parts/Icon"/><use template="UI/Parts/Picture"/><use template="UI/Parts/Picture" name="Second"/>
        <use template="UI/Texts/Title"/><use template="UI/Texts/Text"/>
        <use template="UI/Parts/Row"><use template="UI/Controls/Button" click="Button1Pressed"/></use>
        </use></template>)");
    auto config = Core::Config()->GetDeserializedPropertyTree<UIMessagesConfig>("uiMessages");
    config->styles.front().styleTemplatePath = "Asking";
    // The window is built anew so that it picks up the style changed above.
    MessagesWindow::Deinit();
    window = MessagesWindow::Init();
    UIPopupData data;
    data.title = "shop";
    data.message = "buy";
    data.buttonLabels.emplace_back().label = "ok";
    auto message = Make<PopupMessageBase>("", data, Note("pressed "));
    message->OnFinished = Note("ended");
    window->DisplayMessage("default", message);
    // The template gives 2 s, yet the popup is still there after 10 s, waiting for its button.
    EXPECT_EQ(OnScreenAfter(10), "Buy");
    EXPECT_EQ(notes, "");

    Handle<Nembrio::UI::Button> button = window->GetBelow<Nembrio::UI::Button>();
    button->Press();
    button->Press();
    RunSeconds(0.2);
    EXPECT_EQ(notes, "pressed ended");
}

} // namespace

} // namespace Lotmark
