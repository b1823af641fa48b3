/*
 * Builds small pieces of interface from XML, works them through clicks, keys, settings or elapsed
 * time, and compares the state they end in. Most tests go through Show, which puts the XML into a
 * window and waits for it to appear; components that need no window are added to bare objects.
 * Tests with several observations collect them in the inherited notes and compare the whole
 * string, which checks order and count at once. Many checks come in loops whose rows build on the
 * state left by the row before, so the rows cannot be reordered freely.
 */
#include "engine/audio/AudioSource.h"
#include "engine/base/Text.h"
#include "engine/render/Screen.h"
#include "engine/ui/Image.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/effects/Effect.h"
#include "game/common/properties/PropertyManager.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/garage/ui/StarsBar.h"
#include "game/missions/finish/StayForSeconds.h"
#include "game/spare/TapCounter.h"
#include "game/ui/controls/SmartToggle.h"
#include "game/ui/controls/StepSlider.h"
#include "game/ui/controls/TwoSideSlider.h"
#include "game/ui/spare/AnimatedStarDisplay.h"
#include "game/ui/spare/StarsPanel.h"
#include "game/ui/spare/SwitchSpriteButton.h"
#include "game/ui/spare/TempDisableButtons.h"
#include "game/ui/spare/ToggleObjectActive.h"
#include "game/ui/visibility/UIShowElementWithConditionFullfiled.h"
#include "tests/game/screens/GameWindows.h"

namespace Lotmark {

using namespace engine;

// Holds when the test says so.
class WhenTheTestSays final : public UIShowElementWithConditionFullfiled {
    DESCRIBED(WhenTheTestSays)

public:
    // Shared by all instances, so one assignment decides for every object that carries the
    // component. It also outlives a test and keeps the last value set.
    inline static bool holds = false;
    bool IsConditionFulfilled() override { return holds; }
};
// The description lets XML create the class by its name, and naming the base brings in inherited
// fields such as activeStateWithCondition.
DESCRIBE(WhenTheTestSays) {
    c.Base<UIShowElementWithConditionFullfiled>();
}

namespace {

class Widgets : public GameWindows {
protected:
    Widgets() { Begin(); }

    SceneObject& Show(const std::string& inside) {
        window = AddWindow("FreeWindow", "Widgets", inside);
        window->Show();
        // Gives the window time to finish appearing before a test looks at it.
        RunSeconds(0.5);
        return window->Object();
    }

    Handle<Nembrio::UI::Window> window;
};

// A letter for the topmost picture of each: empty, bronze, silver, gold, next.
std::string Tiers(const std::vector<Handle<UIStar>>& stars) {
    std::string tiers;
    for (const Handle<UIStar>& star : stars) {
        // Searches from the highest tier down, because lower tiers may be lit underneath. With
        // gold on and special off it stops at 3, the letter g; with nothing on it reaches 0, the
        // dash.
        int tier = UIStar::Special;
        while (tier > 0 && !star->IsOn(UIStar::Tier(tier))) --tier;
        tiers += "-bsg+"[tier];
    }
    return tiers;
}

TEST_F(Widgets, StarsRiseTierByTier) {
    auto bar = Show("<use template='UI/Parts/StarsBar'/>").GetBelow<StarsBar>();
    EXPECT_EQ(Tiers(bar->stars), "b----");
    // The bar shows one star more than the upgrades, and each full round of five starts the next
    // tier. So 4 upgrades give five bronze stars, 5 turn the first one silver, and 14 make all
    // five gold. The next star is marked after the last one earned, or at the front when a round
    // is full: "bbbbb" becomes "+bbbb". At 14 the marking changes nothing.
    const std::tuple<int, const char*, const char*> rows[] = {{0, "b----", "b+---"},
                                                              {4, "bbbbb", "+bbbb"},
                                                              {5, "sbbbb", "s+bbb"},
                                                              {14, "ggggg", "ggggg"},
                                                              {99, "+++++", "+++++"}};
    for (auto [upgrades, shown, withNext] : rows) {
        // Has to clear the mark left by the previous row as well as set the new stars.
        bar->SetStars(upgrades, 5);
        EXPECT_EQ(Tiers(bar->stars), shown);
        bar->SetNextUpgradeStar();
        EXPECT_EQ(Tiers(bar->stars), withNext);
    }
    PropertyManager::ChangeIntValueBy("van_Stars", PropertyManager::Load<int>("van_Stars") + 11);
    bar->SetVehicleId("van");
    // Eleven upgrades make twelve stars: ten complete the silver round and two go on to gold.
    EXPECT_EQ(Tiers(bar->stars), "ggsss");

    // A bar without a template or stars has to survive both calls.
    auto bare = Create()->Add<StarsBar>();
    bare->SetStars(3);
    bare->SetNextUpgradeStar();

    auto panel = Create()->Add<StarsPanel>();
    panel->starTemplate = bar->starTemplate;
    // Unlike the bar, the panel gives all its lit stars one tier, chosen by rank. Rank 7 lights
    // seven of the eight in silver, 11 lights all eight in gold, and 16 lights none.
    for (auto [rank, shown] :
         {std::pair{5, "bbbbb---"}, {7, "sssssss-"}, {11, "gggggggg"}, {16, "--------"}}) {
        panel->SetNumberOfStars(8);
        panel->SetRank(rank);
        EXPECT_EQ(Tiers(panel->stars), shown);
    }
}

TEST_F(Widgets, StarDisplaysTakeTurnsFromTheMostStars) {
    std::string displays, items;
    for (std::string count : {"1", "3", "2"}) {
        displays += "<use template='UI/Texts/Number' name='" + count +
                    "'><StarDisplay starCountFont='.' starCount='" + count + "'/></use>";
        items += "<item value='" + count + "'/>";
    }
    SceneObject& shown =
        Show("<AnimatedStarDisplay><starLabels>" + items + "</starLabels></AnimatedStarDisplay>" + displays);
    // Moves the samples away from the changes, as turns are then read every 4 s. The counts were
    // written as 1, 3, 2, so "3213" shows sorting from the most stars and a return to the start.
    // Four letters also mean that one display was visible at each sample.
    RunSeconds(3);
    for (int turn = 0; turn < 4; ++turn, RunSeconds(4)) {
        for (Handle<StarDisplay> display : shown.GetAllBelow<StarDisplay>()) {
            if (display->starCountFont->Color().a > 0) notes += display->Object().Name();
        }
    }
    EXPECT_EQ(notes, "3213");
}

TEST_F(Widgets, AStepSliderReachesEveryStepAndKeepsItsOwnValue) {
    auto sliders =
        Show("<use template='UI/Controls/StepSlider' setting='a'><StepSlider defaultValue='0'/></use>"
             "<use template='UI/Controls/StepSlider' setting='b' offset='600 0'/>")
            .GetAllBelow<StepSlider>();
    auto lit = [](Handle<StepSlider> slider) {
        return std::ranges::count_if(slider->steps, [](auto step) { return step->IsActiveSelf(); });
    };
    sliders[0]->Select();
    // Ten presses to the right light all ten steps and ten to the left put them out again: press
    // 13 leaves 20 - 13 = 7. The second slider must stay at its 8 throughout.
    for (int press = 1; press <= 20; ++press) {
        press <= 10 ? Press(Key::Right) : PressOnGamepad("dpleft");
        EXPECT_EQ(lit(sliders[0]), press <= 10 ? press : 20 - press);
        EXPECT_EQ(lit(sliders[1]), 8);
    }
    sliders[1]->Object().Child("More")->Send("Press");
    EXPECT_FLOAT_EQ(Core::Data()->GetProperty<float>("b")->Value(), 0.9f);
}

TEST_F(Widgets, AGaugeFillsFromItsMiddle) {
    auto gauge = Show("<use template='UI/Controls/Gauge' size='200 24'/>").GetBelow<TwoSideSlider>();
    auto fill = gauge->Object().Child("Fill")->Get<Image>();
    // The gauge is 200 wide, so each side has 100 and a value of 0.5 reaches 50. Corner 0 stays in
    // the middle even for negative values, where corner 3 lies to its left. Zero takes the
    // negative colour.
    for (auto [value, farEnd] : {std::pair{0.5f, 50.0f}, {-0.5f, -50.0f}, {0.0f, 0.0f}}) {
        gauge->Get<Nembrio::UI::Slider>()->SetValue(value);
        RunFrames();
        EXPECT_NEAR(gauge->Transform().ToLocal(fill->Rect().Corners()[0]).x, 0, 0.1);
        EXPECT_NEAR(gauge->Transform().ToLocal(fill->Rect().Corners()[3]).x, farEnd, 0.1);
        EXPECT_EQ(fill->Color(), value > 0 ? gauge->positiveColor : gauge->negativeColor);
    }
}

TEST_F(Widgets, ConditionsAndSettingsAreAskedAtEachShow) {
    SceneObject& shown = Show(R"(<object name="If"><WhenTheTestSays/></object>
        <object name="Unless"><WhenTheTestSays activeStateWithCondition="false"/></object>
        <object name="Apple"><ShowOnApplePlatformOnly/></object>
        <use template="UI/Controls/SmartToggle" setting="test"/>)");
    // Stands outside the window, so showing the window does not ask its condition, and it stays
    // active even while holds is false.
    auto outside = Create();
    outside->Add<WhenTheTestSays>();
    // Going back to false shows that a new answer replaces the old one in both directions.
    for (bool holds : {false, true, false}) {
        WhenTheTestSays::holds = holds;
        Core::Data()->GetProperty<bool>("test")->SetValue(holds);
        window->HideWithoutTransition();
        window->ShowWithoutTransition();
        EXPECT_EQ(shown.Child("If")->IsActive(), holds);
        EXPECT_EQ(shown.Child("Unless")->IsActive(), !holds);
        EXPECT_EQ(shown.GetBelow<SmartToggle>()->IsOn(), holds);
        EXPECT_FALSE(shown.Child("Apple")->IsActive());
    }
    EXPECT_TRUE(outside->IsActive());
}

TEST_F(Widgets, SwitchesExcludeEachOther) {
    auto switches = Show(R"(<ToggleObjectActive toToggle="A"/><object name="A"/>
        <object name="Other"><ToggleObjectActive toToggle="B"/><object name="B"/></object>)")
                        .GetAllBelow<ToggleObjectActive>();
    // Pressing the second switch turns B on and A off. Pressing it again turns B off without
    // bringing A back.
    for (auto [pressed, a, b] : {std::tuple{0, true, false}, {1, false, true}, {1, false, false}}) {
        switches[pressed]->Toggle();
        EXPECT_EQ(std::pair(switches[0]->toToggle->IsActive(), switches[1]->toToggle->IsActive()),
                  std::pair(a, b));
    }
}

TEST_F(Widgets, AToggleAndTheScreenSwitchObjects) {
    SceneObject& shown = Show(R"(
        <ToggleElementsVisibility toggle="#Switch"><objectsToToggle><item value="Details"/></objectsToToggle></ToggleElementsVisibility>
        <SetActiveByAspectRatio minimumAspectRatio="1.5" stateToSet="true"><targets><item value="Wide"/></targets></SetActiveByAspectRatio>
        <object name="Switch"><RectTransform/><Toggle isOn="false"/></object>
        <object name="Details"/><object name="Wide"/>
        <object name="AtFirst"><SetActiveAsToggleState toggle="#Switch"/></object>)");
    auto isOn = [&](std::string_view name) { return shown.Child(name)->IsActive(); };
    // Checked before the switch is touched: the state comes from the toggle's starting value.
    EXPECT_FALSE(isOn("AtFirst"));
    for (bool on : {true, false}) {
        shown.Child("Switch")->Get<Nembrio::UI::Toggle>()->SetIsOn(on);
        EXPECT_EQ(isOn("Details"), on);
    }
    // 1024 by 768 is about 1.33 and falls short of the minimum of 1.5; 1920 by 1080 is about 1.78
    // and passes.
    for (auto [width, height, isWide] : {std::tuple{1024, 768, false}, {1920, 1080, true}}) {
        Screen::SetResolution(width, height, false);
        RunFrames(2);
        EXPECT_EQ(isOn("Wide"), isWide);
    }
}

TEST_F(Widgets, ClicksCountPlayAndLock) {
    SceneObject& shown = Show(R"(
        <TempDisableButtons DelayBeforeEnabledAgain="1"><buttons><item value="Button"/></buttons></TempDisableButtons>
        <object name="Button"><RectTransform/><Image/><Button clicks="false"/>
          <SwitchSpriteButton><sprites><item value="Pictures/Ui/round"/><item value="Pictures/Ui/panel"/></sprites></SwitchSpriteButton>
          <ChangeValueOnFloatPrefs propertyName="loudness" valueChange="0.4"/>
          <PlaySoundOnClick soundKey="coins"/><PlayEffectOnClick effect="../Glow"/></object>
        <object name="Glow"><RectTransform/><CanvasGroup/><Effect container="Effects/Pulse"/></object>)");
    SceneObject& button = *shown.Child("Button");
    auto click = [&] {
        PointerEvent made;
        // Goes straight to the handlers of the object, without searching for what lies under the
        // pointer.
        EventDispatcher::Send(&button, &EventHandler::OnPointerClick, made);
    };
    auto loudness = Core::Data()->GetProperty<float>("loudness");
    auto sounds = [] {
        return std::ranges::count_if(scenes.FindAll<AudioSource>(), [](const auto& source) {
            return source->IsPlaying() && source->ignoresListenerPause &&
                   Contains(source->Clip()->Path(), "coins");
        });
    };
    auto glow = shown.GetBelow<Nembrio::Effects::Effect>();
    // Each click adds 0.4, and the third stops at 1 instead of reaching 1.2. The two sprites
    // alternate, so the third click is back at the first result.
    for (auto [sprite, value] : {std::pair{"panel", 0.4f}, {"round", 0.8f}, {"panel", 1.f}}) {
        click();
        button.Get<SwitchSpriteButton>()->SetSprite();
        EXPECT_TRUE(Contains(button.Get<Image>()->GetSprite()->Path(), sprite));
        EXPECT_FLOAT_EQ(loudness->Value(), value);
    }
    // No frame has run since the first click, so all three sounds are still playing.
    EXPECT_EQ(sounds(), 3);
    EXPECT_TRUE(glow->IsPlaying());

    RunSeconds(3);
    // The sounds have run out and the effect is stopped by hand, so anything playing after the
    // next click would have been started by it.
    glow->Stop();
    shown.Get<TempDisableButtons>()->Run();
    click();
    EXPECT_TRUE(sounds() == 0 && !glow->IsPlaying());
    RunSeconds(1.1);
    EXPECT_TRUE(button.Get<Nembrio::UI::Button>()->IsInteractable());
}

TEST_F(Widgets, StartingValuesAreSet) {
    SceneObject& shown = Show(R"(
        <object name="Bound"><RectTransform/><Slider maxValue="9"/><SliderBinder type="Value" value="7"/></object>
        <object name="Placed"><RectTransform anchoredPosition="5 5"/><MoveToPoint position="30 -4" target="."/></object>
        <object name="Choose"><RectTransform/><VehicleParam vehicle="van"/><LevelGroupParam levelGroup="FreeRoamNight"/>
          <Button><events>
            <call class="Lotmark.CommonCommands" method="SetVehicle" object="."/>
            <call class="Lotmark.CommonCommands" method="SetLevelGroup" object="."/></events></Button></object>)");
    EXPECT_EQ(shown.GetBelow<Nembrio::UI::Slider>()->Value(), 7);
    RectTransform& placed = *shown.Child("Placed")->Get<RectTransform>();
    EXPECT_EQ(placed.AnchoredPosition(), Vector2(30, -4));
    // Creates the object anew at each call, because the two checks need the answer before and
    // after the level group is chosen.
    auto roaming = [&] { return FromText("<template><object><ShowElementInFreeRoam/></object></template>"); };
    EXPECT_FALSE(roaming()->IsActive());
    shown.Child("Choose")->Get<Nembrio::UI::Button>()->Press();
    EXPECT_EQ(GameplaySettings::Current().VehicleType->Value(), "van");
    EXPECT_TRUE(roaming()->IsActive());
    for (const char* status : {"NotConnected", "InLobby", "InRoom", "InGame"}) {
        auto shown = FromText(
            Format("<template><object><ShowElementInMultiplayer status='{0}'/></object></template>", status));
        if (shown->IsActive()) notes += status;
    }
    EXPECT_EQ(notes, "InGame"); // offline too: its room is in memory
    // Moved away on purpose: showing the window again has to put it back, not just the first
    // showing.
    placed.SetAnchoredPosition({});
    window->HideWithoutTransition();
    window->ShowWithoutTransition();
    EXPECT_EQ(placed.AnchoredPosition(), Vector2(30, -4));
}

TEST_F(Widgets, EachWaitTakesItsFullTime) {
    const Handle<SubconditionController> waits[] = {Create()->Add<StayForSecondsSlider>(),
                                                    Create()->Add<StayForSeconds>()};
    // The second wait runs twice to show that a finished one starts over with its full time. At
    // 0.02 s a frame, 2 s take 100 frames; the limit of 200 keeps a wait that never ends from
    // hanging the test.
    for (int which : {0, 1, 1}) {
        SharedProperties::WaitingTime()->SetValue(2);
        int frames = 0;
        for (; frames < 200 && !waits[which]->IsConditionMet(); ++frames) {
            // About half a second has passed by then, so 1.5 s of the 2 are left.
            if (which == 1 && frames == 24) notes += SharedProperties::UpdatingText()->Value() + " ";
            RunFrames();
        }
        EXPECT_NEAR(frames, 100, 1);
        // Once met, the condition stays met however often it is asked within the same frame.
        for (int i = 0; i < 20; ++i) EXPECT_TRUE(waits[which]->IsConditionMet());
    }
    EXPECT_EQ(notes + SharedProperties::UpdatingText()->Value(), "1.5 1.5 0.0");
}

TEST_F(Widgets, ClicksAndSubmitCountAsTaps) {
    auto taps = Create()->Add<TapCounter>();
    bool isMet = false;
    // Asks once per frame, as taps come in between, and stops asking when the counter is gone.
    Frame::Add(Frame::BeforeFrame, 1000, [&] { isMet = taps && taps->IsConditionMet(); });
    // Even turns click and odd ones press Return, five and four taps, which add up to 9.
    for (int i = 0; i < 9; ++i) i % 2 ? Press(Key::Return) : Click({10, 10});
    EXPECT_FALSE(isMet);
    EXPECT_EQ(SharedProperties::UpdatingText()->Value(), "9/10");
    Click({10, 10});
    // The eleventh tap must not push the text past 10/10.
    Click({10, 10});
    EXPECT_TRUE(isMet);
    EXPECT_EQ(SharedProperties::UpdatingText()->Value(), "10/10");
}

} // namespace

} // namespace Lotmark
