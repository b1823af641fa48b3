/*
 * Asks questions through the message dialog and checks that each gets its answer, by button, key,
 * gamepad, touch or removal. The predefined window, kept as `origin`, is not the dialog seen on
 * the screen: its Show opens an instance and returns what GetWindow needs to find it. Callbacks
 * write name and answer into the notes of the base class. Hidden instances are used again, so many
 * tests check that nothing of an earlier question lives on in a later one.
 */
#include "framework/ui/controls/Button.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "framework/ui/dialogs/MessageDialogWindow.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/IWindowsPools.h"
#include "tests/framework/ui/controls/ControlsTest.h"

namespace Nembrio::UI {
namespace {

class MessageDialogTest : public ControlsTest {
protected:
    MessageDialogTest() {
        StartUi();
        origin = engine::As<MessageDialogWindow>(Core::UI()->PredefinedWindows().MessageDialogWindow());
    }

    static MessageDialogContent::Text Raw(std::string text) {
        return engine::Make<Localization::LocalizedText>(std::move(text), false);
    }
    static MessageDialogContent Question(int buttons = 3) {
        // The last value, 1, is the answer given when the dialog goes without a button being
        // pressed, by Escape or by being taken away.
        MessageDialogContent content{Raw("Title"), Raw("Message"), {}, 1};
        // The button list is optional and has to exist before captions are added. Content without
        // one keeps the captions the dialog was designed with.
        content.buttonsContent.emplace();
        for (int i = 0; i < buttons; ++i)
            content.buttonsContent->push_back(Raw("Choice " + std::to_string(i)));
        return content;
    }
    IMessageDialogWindow::PressCallback Noting(std::string name) {
        return [this, name](int answer) { notes.push_back(name + " " + std::to_string(answer)); };
    }
    // Returns the instance that shows this question, not `origin`. The half second lets its
    // transition pass before input is sent.
    Handle<MessageDialogWindow> Ask(const MessageDialogContent& content,
                                    IMessageDialogWindow::PressCallback callback) {
        auto dialog = Core::UI()->GetWindow<MessageDialogWindow>(origin->Show(content, callback));
        RunSeconds(0.5);
        return dialog;
    }
    // A button that is switched off appears as "-", so a caption left on a hidden button does not
    // count: two choices on three buttons give "Choice 0|Choice 1|-|".
    static std::string Captions(const MessageDialogWindow& dialog) {
        std::string captions;
        for (const auto& [button, label] : dialog.buttons)
            captions += (button->IsActive() ? label->Text() : "-") + "|";
        return captions;
    }

    Handle<MessageDialogWindow> origin;
};

TEST_F(MessageDialogTest, StackedDialogsAnswerOnceEachAndAreReused) {
    Handle<MessageDialogWindow> lower = Ask(Question(), Noting("lower"));
    Handle<MessageDialogWindow> upper = Ask(Question(), Noting("upper"));
    EXPECT_EQ(lower->Key(), "Dialog1");
    EXPECT_EQ(upper->Key(), "Dialog2");

    // Only the upper dialog may take the key. It answers 1 from its content, and its object then
    // serves the third question.
    Hit(Key::Escape);
    RunSeconds(0.5);
    EXPECT_EQ(TakeNotes(), Notes{"upper 1"});
    EXPECT_EQ(Ask(Question(), Noting("third")), upper);

    Click(PixelOf(upper->buttons[2].button->Rect()));
    RunSeconds(0.5);
    // Down and up arrive without a frame between them and must still count as a tap.
    engine::DeviceEvents::FingerDown(7, PixelOf(lower->buttons[0].button->Rect()));
    engine::DeviceEvents::FingerUp(7, PixelOf(lower->buttons[0].button->Rect()));
    RunSeconds(0.5);
    EXPECT_EQ(TakeNotes(), (Notes{"third 2", "lower 0"}));
    EXPECT_FALSE(Core::UI()->GetWindow("Dialog1") || Core::UI()->GetWindow("Dialog2"));
    // Both dialogs are answered, so there is no instance left to which a press could be passed on.
    EXPECT_THROW(origin->ButtonPressed(0), std::invalid_argument);
}

TEST_F(MessageDialogTest, AButtonThatIsNotThereAnswersMinusOne) {
    Handle<MessageDialogWindow> dialog = Ask(Question(), Noting("callback"));
    Note(dialog->ButtonWasPressed, "event");
    Expect("Button index '5' is out of bounds.");
    origin->ButtonPressed(5);
    RunSeconds(0.5);
    // The two receivers differ on purpose here: the callback gets -1 for a button that does not
    // exist, the event the index as it was given. The dialog closes all the same.
    EXPECT_EQ(notes, (Notes{"callback -1", "event 5"}));
    EXPECT_TRUE(dialog->IsHidden());
}

TEST_F(MessageDialogTest, KeysAndGamepadReachEveryButtonAndComeBackFromADialog) {
    Handle<MessageDialogWindow> lower = Ask(Question(), Noting("lower"));
    Hit(Key::Right);
    EXPECT_EQ(lower->buttons[1].button->State(), engine::SelectionState::Selected);

    Ask(Question(), Noting("upper"));
    Click({10, 10}); // nothing is selected; the next arrow only brings the selection back
    // The first press selects button 0 again, the second moves to 1, and "a" presses it. The lower
    // dialog then has its own selection back at 1, so one step right gives 2.
    for (const char* button : {"dpright", "dpright", "a"}) HitPad(button);
    RunSeconds(0.5);
    Hit(Key::Right);
    Hit(Key::Return);
    EXPECT_EQ(notes, (Notes{"upper 1", "lower 2"}));
}

TEST_F(MessageDialogTest, AReusedDialogForgetsTheLastQuestion) {
    // Empty content gives the state to compare with: designed captions and no title. The later
    // questions are read through this same handle, which works because the hidden instance is
    // shown again.
    Handle<MessageDialogWindow> dialog = Ask({}, nullptr);
    std::string designed = Captions(*dialog);
    EXPECT_FALSE(dialog->title->IsActive());
    dialog->HideWithoutTransition();

    Ask(Question(2), nullptr);
    EXPECT_EQ(Captions(*dialog), "Choice 0|Choice 1|-|");
    EXPECT_EQ(dialog->title->Text(), "Title");
    dialog->HideWithoutTransition();

    Ask({}, nullptr);
    EXPECT_EQ(Captions(*dialog), designed);
}

TEST_F(MessageDialogTest, AQuestionAskedByACallbackWaitsForItsOwnAnswer) {
    // Without hiding, the first dialog is still open when its callback asks the next question;
    // with it, the next question gets the object whose press is still being handled.
    for (bool hidesFirst : {false, true}) {
        origin->Show("", "", {"", ""}, [&](int) {
            if (hidesFirst) origin->HideWithoutTransition(); // the next question gets the same object
            origin->Show(Question(), Noting("next"));
        });
        RunSeconds(0.5);
        origin->ButtonPressed(0);
        RunSeconds(1);
        // The first dialog finishes closing in this second. That must not be taken as an answer to
        // the new question.
        EXPECT_EQ(TakeNotes(), Notes{});
        origin->ButtonPressed(2);
        RunSeconds(1);
        EXPECT_EQ(TakeNotes(), Notes{"next 2"});
        EXPECT_FALSE(origin->GetLastWindowInstance());
    }
}

TEST_F(MessageDialogTest, ADialogThatIsTakenAwayStillAnswers) {
    // Three ways to lose an open dialog: its object is dropped, it is unloaded itself, or the
    // predefined window goes and takes its instances along. Each answers 1, so no caller waits for
    // ever.
    Ask(Question(), Noting("dropped"))->Drop();
    RunSeconds(0.5);
    Core::UI()->UnloadAndUnregisterWindow(Ask(Question(), Noting("unloaded")));
    EXPECT_TRUE(Ask(Question(), Noting("with its pool"))->IsVisible());
    Core::UI()->UnloadAndUnregisterWindow(origin);
    RunFrames();
    EXPECT_EQ(notes, (Notes{"dropped 1", "unloaded 1", "with its pool 1"}));
    EXPECT_FALSE(Core::UI()->PredefinedWindows().MessageDialogWindow());
}

TEST_F(MessageDialogTest, KeysOfInstancesAreNeverGivenTwice) {
    Handle<MessageDialogWindow> first = Ask(Question(), nullptr);
    Ask(Question(), nullptr);
    // Hidden first, so that it is free for reuse at the moment it is destroyed. The next question
    // must not be given the dead instance.
    first->HideWithoutTransition();
    first->Object().DestroyNow();
    Open()->SetKey("Dialog3");
    Handle<MessageDialogWindow> next = Ask(Question(), nullptr);
    // Dialog1 and Dialog2 were given out before, and the free window holds Dialog3.
    EXPECT_EQ(next->Key(), "Dialog4");
    EXPECT_TRUE(next->IsVisible());
}

TEST_F(MessageDialogTest, TheActivityWindowCoversADialogAndIgnoresTheBackKey) {
    origin->Show(Question(), Noting("dialog"));
    RunFrames();
    Handle<IWindow> activity = Core::UI()->PredefinedWindows().ActivityWindow();
    activity->Show();
    EXPECT_TRUE(activity->IsShowing());
    RunSeconds(0.5);
    Hit(Key::Escape);
    RunSeconds(0.5);
    EXPECT_TRUE(activity->IsVisible());
    // The frontmost hit in the middle of the screen belongs to the activity window, so a click
    // there cannot reach the dialog below.
    EXPECT_EQ(engine::EventDispatcher::Current()->HitsAt({960, 540}).front().object->GetAbove<Window>(),
              activity);
    EXPECT_EQ(notes, Notes{});
}

} // namespace
} // namespace Nembrio::UI
