/*
 * Plays the timed offers (the rented car, the VIP pass and the idle bonus) through hours of
 * simulated time and checks what time and money are left. Wait moves the clock in coarse frames,
 * and Answer presses real popup buttons, so a test reads as a player's session. Several tests stop
 * and start the core in the middle, since the remaining time has to survive in the save. The
 * rental tests begin with RentTheTruck, which leaves 600 seconds on the clock and 500 Gold.
 */
#include "engine/physics/RigidBody.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "framework/core/time/ITimeRequest.h"
#include "framework/ui/controls/Button.h"
#include "game/common/GameplayEvents.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/garage/rental/RentCarDisplay.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/player/offers/IdleBonusTimer.h"
#include "game/player/offers/VIPPass.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/ui/windows/UIPopup.h"
#include "game/ui/windows/UIPopupWindow.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "tests/game/BareGameplay.h"
#include "tests/support/CoreTest.h"

namespace Lotmark::Gameplay {

using namespace engine;

// A time server that takes five seconds.
class SlowTimeRequest : public Described, public Nembrio::ServerTime::ITimeRequest {
    DESCRIBED(SlowTimeRequest)

public:
    bool NeedsAddress() const override { return false; }
    void Send(const Nembrio::ServerDateTimeConfigNode&) override {
        Core::TarselHost()->InvokeAfterRealtime({this, [this] { Completed.Raise(Clock::LocalNow()); }}, 5);
    }
};
// The description lets the core_time config choose this type by its full name.
DESCRIBE(SlowTimeRequest) {
    c.Base<Nembrio::ServerTime::ITimeRequest>();
}

namespace {

using Garage::GarageModule;

class OffersTest : public Nembrio::CoreTest {
protected:
    // Frames of a quarter second keep an hour down to 14,400 frames; shorter waits than that are
    // rounded to whole frames.
    void Wait(double seconds) { RunFrames(int(std::lround(seconds * 4)), 0.25); }
    static double RentalLeft() { return RentCarTimer::Instance().RemainingTime().TotalSeconds(); }
    static double PassLeft() { return VIPPass::Instance().RemainingTime().TotalSeconds(); }
    static std::int64_t Gold() { return Core::Store()->GetCurrencyCount("Gold"); }

    // In the open world with the rental's clock, in `saloon`, and then with `truck` rented for 1,000 Gold.
    void RentTheTruck() {
        StartCore();
        Core::UI()->LoadAndRegisterWindow("UI/Windows/UIPopupWindow");
        Handle<SceneObject> car = Create("Car");
        // Nothing here holds the car up, so with gravity it would fall during the long waits.
        car->Add<RigidBody>()->SetUsesGravity(false);
        car->Add<PoweredVehicle>();
        gameplay = Make<BareGameplay>(car->Add<CompoundVehicle>());
        // This is the car that the player gets back when the rental isn't prolonged.
        GarageModule::Config()->SetLastSelectedVehicle("saloon");
        clock = Load("Player/RentalClock")->Get<RentCarDisplay>();
        RunFrames();
        EXPECT_FALSE(clock->IsActive());

        Core::Store()->AddCurrency("Gold", 1500);
        GarageModule::Config()->SetCurrentGarageObjectType("truck");
        RentCarTimer::ShowRentalPopup();
        Answer("RentCar", 1);
        Take("truck");
    }
    void Take(const std::string& car) {
        // The chosen and the driven car are both set before the event, so that its listeners find
        // the new one.
        GarageModule::Config()->SetLastSelectedVehicle(car);
        gameplay->SetVehicleInfo(VehiclesInfo::GetItem(car));
        GameplayEvents::LevelLoaded.Raise();
        RunFrames();
    }
    // Waits for this popup, and presses a button of it, counted from 1.
    void Answer(const std::string& popup, int button) {
        Wait(2.5);
        // A failed ASSERT leaves this helper alone, and the calling test goes on.
        ASSERT_EQ(UIPopup::Displayed(), popup);
        auto& label = button == 1   ? UIPopup::Button1Label()
                      : button == 2 ? UIPopup::Button2Label()
                                    : UIPopup::Button3Label();
        ASSERT_TRUE(label.IsActive()) << button;
        // The label is a child of its button, hence the step to the parent.
        label.Object().Parent()->Get<Nembrio::UI::Button>()->Press();
    }
    void WaitForTheEnd() {
        Wait(5); // a video
        ASSERT_TRUE(RentCarTimer::Instance().IsActive());
        // The rest is read after the five seconds, so the sum is right with a video and without
        // one.
        Wait(RentalLeft());
    }

    Ref<BareGameplay> gameplay;
    Handle<RentCarDisplay> clock;
};

TEST_F(OffersTest, ARentalRunsOnlyWhileThePlayerIsThere) {
    RentTheTruck();
    EXPECT_EQ(Gold(), 500);
    EXPECT_EQ(GarageModule::Config()->LastSelectedVehicle(), "truck");
    EXPECT_EQ(clock->timer->UnfittedText(), "[10:00]");

    Wait(100);
    application.SetFocus(false);
    Wait(60);
    application.SetFocus(true);
    Wait(0.25);
    // Of 600 seconds the 100 played are gone. Had the 60 without focus counted, 440 would be left.
    EXPECT_NEAR(RentalLeft(), 500, 1);

    StopCore();
    // An hour with the core stopped costs nothing either.
    Wait(3600);
    StartCore();
    EXPECT_NEAR(RentalLeft(), 500, 1);
}

TEST_F(OffersTest, ComingBackToTheWheelGivesNoTimeBack) {
    StartCoreWith(R"({"states": {"initialState": "gameplay", "states": [
        {"identifier": "gameplay", "type": "Lotmark.GameplayState"}]}})");
    // The activity is entered from a settled state, so the test waits for the instance and for the
    // end of the switch.
    RunUntil([] { return GameplayState::Instance() && !Core::States()->IsSwitchingState(); });
    VIPPass::Instance().ResetProlong(900);
    Wait(100);
    Core::Activity()->Enter(false);
    Wait(0.5);
    Core::Activity()->Exit(false);
    Wait(1);
    // 900 less 100 before the activity and 1 after it; the half second inside lies within the
    // tolerance.
    EXPECT_NEAR(PassLeft(), 799, 1);
}

TEST_F(OffersTest, AnEndedRentalIsAskedForUntilThePlayerPaysOrGoesBack) {
    RentTheTruck();
    WaitForTheEnd();
    // Prolonging costs 800, more than the 500 left, so another popup answers. Going back from it
    // must bring the question again and take nothing.
    Answer("RentalEnded", 1);
    Answer("NotEnoughCash", 2);
    EXPECT_EQ(Gold(), 500);

    // Each video starts the rental again, but after three of them the popup comes without that
    // choice.
    for (int video = 0; video < 3; ++video) {
        Answer("RentalEnded", 3);
        WaitForTheEnd();
    }
    Answer("RentalEndedNoProlong", 2);
    Wait(5);
    EXPECT_EQ(GarageModule::Config()->LastSelectedVehicle(), "saloon");
    EXPECT_EQ(UIPopup::Displayed(), "");

    // A day later the videos can be had again, which the last answer relies on.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(1));
    Take("truck"); // as after a quit with the popup open
    Answer("RentalEnded", 3);
}

TEST_F(OffersTest, AnEndedRentalWaitsForTheEndOfTheMission) {
    RentTheTruck();
    LevelsConfigHelper::SetLoadedMission(Make<LotmarkMission>());
    // Five seconds more than the rental has, so it ends during the mission. A restart raises
    // LevelLoaded too, and must not bring the popup while the mission is loaded.
    Wait(605);
    GameplayEvents::GameWillRestart.Raise();
    GameplayEvents::LevelLoaded.Raise();
    Wait(5);
    EXPECT_EQ(UIPopup::Displayed(), "");

    LevelsConfigHelper::LeaveLevels();
    GameplayEvents::LevelLoaded.Raise();
    // 500 + 300 is exactly the price of 800, so the payment leaves 0.
    Core::Store()->AddCurrency("Gold", 300);
    Answer("RentalEnded", 1);
    EXPECT_EQ(Gold(), 0);
    RunFrames();
    EXPECT_EQ(clock->timer->UnfittedText(), "[10:00]");
}

TEST_F(OffersTest, ASlowTimeServerNeitherTakesNorGivesTime) {
    StartCore();
    // The pass is saved in a first session, so that the second has to restore it before its time
    // server has answered.
    VIPPass::Instance().ResetProlong(900);
    StopCore();

    StartCoreWith(R"({"core_time": {"requestProcessor": "Lotmark.Gameplay.SlowTimeRequest"}})");
    EXPECT_TRUE(VIPPass::Instance().IsActive());
    for (int second = 0; second < 10; ++second, Wait(1)) EXPECT_FALSE(IdleBonusTimer::CanIdleBeCollected());
    EXPECT_NEAR(PassLeft(), 890, 1);

    // The half hour of the bonus runs from the server's answer at about 5 seconds, so it is due at
    // about 1805. Here 10 + 1792 = 1802 have passed, and five more are enough.
    Wait(30 * 60 - 8);
    EXPECT_FALSE(IdleBonusTimer::CollectIdleBonus());
    Wait(5);
    EXPECT_TRUE(IdleBonusTimer::CollectIdleBonus());
    EXPECT_FALSE(IdleBonusTimer::CollectIdleBonus());
    EXPECT_EQ(Gold(), 100);
}

TEST_F(OffersTest, AClearedSaveStartsAfreshAndGoesOnSaving) {
    StartCore();
    RentCarTimer::Instance().ResetProlong(600);
    ExperienceModule::SetPlayername("Old");
    bool isCleared = false;
    Core::Data()->ClearAllAndReinitialize([&](bool) { isCleared = true; });
    // The callback alone isn't enough: the services must be up again before they are asked.
    RunUntil([&] { return isCleared && Core::IsInitialized(); });
    EXPECT_FALSE(RentCarTimer::Instance().IsActive());
    EXPECT_NE(ExperienceModule::GetPlayername(), "Old");

    Handle<SceneObject> bar = Load("Player/VIPBar");
    RunFrames();
    EXPECT_FALSE(bar->IsActive());
    Core::Store()->AddCurrency("Diamonds", 20);
    EXPECT_TRUE(VIPPass::TryBuyVIPPass());
    Wait(905);
    // The pass lasts 1800 seconds, so 895 / 1800 fills just under half of the bar.
    EXPECT_NEAR(bar->FindBelow("Fill")->Get<Image>()->FillAmount(), 0.5, 0.01);
    bar->Destroy();
    RestartCore();
    // The pass was bought after the clearing, so finding it after a restart proves that saving
    // goes on.
    EXPECT_NEAR(PassLeft(), 895, 1);
}

} // namespace
} // namespace Lotmark::Gameplay
