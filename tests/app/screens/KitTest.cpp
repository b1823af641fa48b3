/*
 * Tries the controls of the window kit, mostly in small windows whose templates are written here.
 * WithKit starts the core, and its Open registers such a template, shows the window and waits for
 * it. RewardsPanel is the shared sample, a dialog with a list whose presses are noted in order.
 * KitDeviceTest repeats its tests on each input device, while KitTest looks at selection,
 * scrolling, text, sound, key hints and tabs.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/ui/ScrollView.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/audio/AudioService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/kit/ScrollList.h"
#include "framework/ui/kit/Tabs.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/ModalWindow.h"
#include "tests/support/player/PlayerTest.h"
#include "tests/support/player/Sight.h"
#include "tests/support/player/WindowFaults.h"

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::UI::Button;
using Nembrio::UI::Label;

// A list of twelve rewards that notes what is pressed.
class RewardsPanel final : public Nembrio::UI::ModalWindow {
    DESCRIBED(RewardsPanel)

public:
    // rewards and row get their values from the attributes of the same names in rewardsPanel,
    // which is why DESCRIBE has to list them.
    Handle<Nembrio::UI::ScrollList> rewards;
    Ref<Template> row;
    std::vector<std::string> pressed;

    void Collect() {
        pressed.push_back("Collect");
        Core::Audio()->Play("coins");
    }
    void Fill() {
        // Emptied first, so that a repeated call still leaves twelve rows.
        rewards->Clear();
        for (int i = 1; i <= 12; ++i) {
            Handle<SceneObject> made = rewards->Add(*row);
            made->SetName(Format("Reward{0}", i));
            made->GetBelow<Label>()->SetContent(i * 100);
            // A row made from a plain text has no button and is only shown, which the test of
            // scrolling texts makes use of.
            if (Handle<Button> button = made->Get<Button>())
                button->Click.Add(this, [this](Button& which) { pressed.push_back(which.Object().Name()); });
        }
    }
};

// METHOD makes Collect known by name, so that click="Collect" in the template can find it.
DESCRIBE(RewardsPanel) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(rewards).FIELD(row).METHOD(Collect);
}

constexpr const char* rewardsPanel = R"(<template>
  <use template="UI/Frames/Dialog" name="Panel" title="sampler.title" width="1300" closes="true">
    <RewardsPanel key="Panel" rewards="#Rewards" row="UI/Controls/ListRow"/>
    <use template="UI/Parts/Row">
      <use template="UI/Parts/Picture" picture="Pictures/Cars/hatch"/>
      <use template="UI/Controls/List" name="Rewards"/>
    </use>
    <use template="UI/Texts/Text" name="Story" text="sampler.text"/>
    <at path="#Buttons">
      <use template="UI/Controls/BackButton"/>
      <use template="UI/Controls/Button" name="Collect" text="ok" click="Collect"/>
    </at>
  </use>
</template>)";

template <class Base>
class WithKit : public Base {
protected:
    WithKit() { this->StartCore(); }

    Handle<Nembrio::UI::Window> Open(std::string_view xml) {
        // The path is the same in each call, so a test should open one window only.
        this->AddContent("Test/Window.template.xml", xml);
        auto window = As<Nembrio::UI::Window>(Core::UI()->LoadAndRegisterWindow("Test/Window"));
        window->Show();
        this->player.WaitFor(window->Key());
        return window;
    }
    Handle<RewardsPanel> OpenRewards() {
        Handle<RewardsPanel> panel = As<RewardsPanel>(Open(rewardsPanel));
        // The rows are made once the window is open, and the step after it lets the list lay them
        // out.
        panel->Fill();
        this->player.Step();
        return panel;
    }
};

using KitTest = WithKit<PlayerTest>;
using KitDeviceTest = WithKit<DeviceTest>;

TEST_P(KitDeviceTest, EveryRowOfALongListAndTheButtonsBelowCanBePressed) {
    Handle<RewardsPanel> panel = OpenRewards();
    // Goes from the last row to the first and back into the middle, with the button outside the
    // list in between, so the list has to scroll both ways. The same names serve as the expected
    // record.
    const std::vector<std::string> order = {"Reward12", "Collect", "Reward1",
                                            "Reward7",  "Collect", "Reward6"};
    for (const std::string& name : order) player.Press(name);
    EXPECT_EQ(panel->pressed, order);
}

TEST_P(KitDeviceTest, AFieldTakesATextAndLetsThePlayerGoOn) {
    Open(R"(<template><use template="UI/Frames/Dialog"><ModalWindow key="Name"/>
        <use template="UI/Controls/Toggle" text="yes"/><use template="UI/Controls/InputField" text="profile"/>
        <use template="UI/Controls/Button" text="ok" click="Hide"/></use></template>)");
    player.Type("InputField", "Ada");
    player.Press("ok");
    // Hiding takes a moment: right after the press the text is still seen, and half a second later
    // it is gone.
    EXPECT_TRUE(player.Sees("Ada"));
    player.Wait(0.5);
    EXPECT_FALSE(player.Sees("Ada"));
}

INSTANTIATE_TEST_SUITE_P(, KitDeviceTest, EveryDevice(), DeviceName);

TEST_F(KitTest, AListFollowsTheSelectionAndIsLeftOnlyAtItsEnd) {
    Handle<RewardsPanel> panel = OpenRewards();
    player.GoTo("Reward1");
    for (int i = 1; i <= 12; ++i) {
        ASSERT_EQ(Sight::Selected()->Object().Name(), Format("Reward{0}", i));
        Rect row = Sight::AreaOf(Sight::Selected()->Rect());
        Rect view = Sight::AreaOf(*panel->rewards->view->Viewport());
        // Both corners must lie inside the viewport, so a row that is selected but half cut off
        // fails.
        EXPECT_TRUE(view.Contains(row.Min()) && view.Contains(row.Max())) << i;
        // The twelfth press leaves the list, and the check after the loop finds Collect selected.
        player.Tap("MoveDown");
    }
    EXPECT_EQ(Sight::Selected()->Object().Name(), "Collect");

    // Scrolled back to the start while Collect is selected, the list shows its first four rows.
    // Going up must enter at the fourth, not jump to Reward12.
    panel->rewards->view->SetNormalizedPosition({0, 1});
    player.Tap("MoveUp");
    EXPECT_EQ(Sight::Selected()->Object().Name(), "Reward4") << "the lowest one that is seen";
    player.Inspect("Panel");
    player.Picture("kit/dialog");
}

TEST_F(KitTest, AListOfTextsScrollsByKeysAndStick) {
    // Opened without OpenRewards, as the row has to be exchanged before Fill makes the rows.
    Handle<RewardsPanel> panel = As<RewardsPanel>(Open(rewardsPanel));
    panel->row = resources.Load<Template>("UI/Texts/Title");
    panel->Fill();
    player.Step();
    player.GoTo("Rewards");
    // Texts cannot be selected, so the list itself holds the selection and each press scrolls it
    // until its end lets go. The limit of 20 keeps a list that never does from hanging the test.
    for (int i = 0; i < 20 && Sight::Selected() == panel->rewards; ++i) player.Tap("MoveDown");
    EXPECT_EQ(Sight::Selected()->Object().Name(), "Collect");
    EXPECT_TRUE(player.Sees("1,200"));

    // By now Collect is selected, so the stick has to scroll the list without the selection being
    // in it.
    DeviceEvents::GamepadAxis("righty", -1);
    player.Wait(1);
    EXPECT_FALSE(player.Sees("1200"));
    EXPECT_TRUE(player.Sees("100"));
}

TEST_F(KitTest, AWrappingTextGrowsBackAfterAShortOne) {
    Handle<Label> story = OpenRewards()->Object().FindBelow("Story")->Get<Label>();
    // Copied, because the label's own text is replaced in the next line.
    std::string sentence(story->UnfittedText());
    story->SetTextDirectly("Go!");
    player.Step();
    // The short text gives the height of one line, against which the two lines of the doubled
    // sentence are measured.
    float line = story->Rect().Size().y;
    story->SetTextDirectly(sentence + " " + sentence);
    player.Step();
    // The text has to wrap at its full size; one that shrank to fit would fail here.
    EXPECT_EQ(story->FontSize(), story->DefaultFontSize());
    EXPECT_NEAR(story->Rect().Size().y, 2 * line, 1);
}

TEST_F(KitTest, APressIsHeardOnce) {
    OpenRewards();
    Ref<Nembrio::Audio::AudioService> audio = As<Nembrio::Audio::AudioService>(Core::Audio());
    for (const char* button : {"Reward1", "Collect"}) { // the second plays its own
        // Collect plays its coins in its handler, so a count of one also means that no general
        // press sound came on top.
        int before = audio->SoundsPlayed();
        player.Press(button);
        EXPECT_EQ(audio->SoundsPlayed(), before + 1) << button;
    }
}

TEST_F(KitTest, AClickedHudButtonIsPressedByItsOwnKeyOnly) {
    Handle<Nembrio::UI::Window> hud = Open(R"(<template><use template="UI/Frames/Hud"><HudWindow key="Hud"/>
        <use template="UI/Controls/Button" name="Plain" text="ok"/>
        <at path="#Buttons"><use template="UI/Controls/IconButton" name="View" icon="camera" key="Camera"/></at>
      </use></template>)");
    int presses = 0;
    for (Handle<Button> button : hud->Object().GetAllBelow<Button>())
        button->Click.Add(hud.Get(), [&](Button&) { ++presses; });
    // The mouse presses each button once, which makes two. The moves and submits by keyboard and
    // gamepad that follow must add none, though a button was clicked just before.
    for (const char* button : {"Plain", "View"}) {
        player.Use(InputDevice::Mouse);
        player.Press(button);
        EXPECT_FALSE(player.Sees("V"));
        for (InputDevice device : {InputDevice::Keyboard, InputDevice::Gamepad}) {
            player.Use(device);
            player.Tap("MoveDown");
            player.Tap("Submit");
        }
    }
    EXPECT_EQ(presses, 2);
    // The gamepad was used last, so the hint on View shows its button; with the keyboard it
    // changes to V, and with the mouse V was not seen.
    EXPECT_TRUE(player.Sees("X"));
    player.Use(InputDevice::Keyboard);
    player.Press("View");
    EXPECT_EQ(presses, 3);
    EXPECT_TRUE(player.Sees("V"));
}

TEST_F(KitTest, TheSamplerTurnsItsTabsAndIsSoundInFourLanguages) {
    Handle<SceneObject> sampler = Load("UI/Sampler");
    player.Step(3);
    for (std::string language : {"German", "Arabic", "Japanese", "English"}) {
        Core::Localization()->SetActiveLanguage(language);
        player.Wait(0.2);
        // Compared with an empty list rather than tested for emptiness, so a failure prints the
        // faults.
        EXPECT_EQ(WindowFaults(*sampler), std::vector<std::string>()) << language;
        player.Picture("kit/sampler-" + language);
    }
    std::vector<int> chosen;
    // Has to stay in scope, as the subscription is what keeps the listener attached.
    Subscription listening =
        sampler->GetBelow<Nembrio::UI::Tabs>()->Changed.Add([&](int i) { chosen.push_back(i); });
    player.Tap("Next");
    EXPECT_TRUE(sampler->FindBelow("Grid")->IsActive());
    EXPECT_FALSE(sampler->FindBelow("List")->IsActive());
    player.Tap("Next");
    player.Press("GridTab");
    // The first Next goes from tab 0 to 1, the second wraps round to 0, and the press on GridTab
    // gives 1 again.
    EXPECT_EQ(chosen, std::vector({1, 0, 1}));
}

} // namespace
} // namespace Lotmark
