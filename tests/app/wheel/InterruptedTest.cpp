// Whatever keeps a player from the wheel, he finds it again as he left it.

#include "engine/audio/AudioGroup.h"
#include "engine/input/DeviceEvents.h"
#include "engine/physics/BoxCollider.h"
#include "engine/scene/Application.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/windows/FocusableWindow.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/rewind/ui/PedestrianRewindOnHit.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/store/StoreUtils.h"
#include "game/store/tiles/UIStoreItem.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/effects/SoundController.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/player/Sight.h"

#include <set>

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::UI::FocusableWindow;

// What is on the screen, and what the player's own hands bring about.
using Wheel = std::set<std::string>;

// Both sets are walked, so a value that merely changed gives two lines: a sound going from "at
// 0.8" to "at 0.5" is told as lost and as new. Equal sets give an empty string, which is what
// Compare expects.
std::string Differences(const Wheel& before, const Wheel& now) {
    std::string differences;
    for (const std::string& each : before) {
        if (!now.contains(each)) differences += "lost: " + each + "\n";
    }
    for (const std::string& each : now) {
        if (!before.contains(each)) differences += "new: " + each + "\n";
    }
    return differences;
}

// The name goes into the trace of a failure. happen has to leave the player at the wheel or on his
// way to it, since TakeDown waits for that next.
struct Interruption {
    std::string name;
    std::function<void()> happen;
};

class Interrupted : public OfferTest, public testing::WithParamInterface<InputDevice> {
protected:
    Interrupted() {
        player.Use(GetParam());
        noTickets.End();
    }

    // Has to run before TakeDown, since it sets top and builds the ground there. With byReturn the
    // game is entered by the Submit key, whatever the device of the run.
    void Arrive(bool byReturn = false) {
        Begin([] {
            OpenCareerUpTo("kerbside");
            Core::Store()->SetCurrencyCount("Gold", 5000);
        });
        player.WaitFor("UIStartScreen");
        player.GoTo("Play");
        byReturn ? TapKey("Submit") : player.Press("Play");
        WaitForLevel();
        // The car's own x and z, at a height of 300. The box is 2 high and its centre lies at 299,
        // so its upper face is at 300, where TakeDown sets the car down.
        top = {Car()->Transform().Position().x, 300, Car()->Transform().Position().z};
        Handle<SceneObject> ground = Create("Plateau");
        ground->Transform().SetPosition(top - Vector3::Up());
        ground->Add<BoxCollider>()->SetSize({400, 2, 400});
        ground->SetLayer(Layers::Find("Chanks"));
        player.Wait(5); // the new mission is announced
    }

    // His hands.

    bool HasKeys() const { return GetParam() == InputDevice::Keyboard || GetParam() == InputDevice::Gamepad; }
    // Keyboard and gamepad go by the binding, the other devices by the button on the screen, so
    // both names must lead to the same thing.
    void Choose(std::string_view binding, std::string_view button) {
        HasKeys() ? player.Tap(binding) : player.Press(button);
    }
    // The tap comes from the keyboard in every run; the device of the run is put back at once, as
    // what follows goes on with it.
    void TapKey(std::string_view binding) {
        player.Use(InputDevice::Keyboard);
        player.Tap(binding);
        player.Use(GetParam());
    }
    void Touch(Vector2 place, bool isDown) {
        if (GetParam() == InputDevice::Finger)
            isDown ? DeviceEvents::FingerDown(1, place) : DeviceEvents::FingerUp(1, place);
        else
            isDown ? DeviceEvents::MouseDown(MouseButton::Left, place)
                   : DeviceEvents::MouseUp(MouseButton::Left, place);
    }
    static Rect AreaOf(std::string_view control) {
        const SceneObject& hud = Core::UI()->GetWindow<Nembrio::UI::Window>("SteeringHud")->Object();
        Handle<SceneObject> found = hud.FindBelow(control);
        return found ? Sight::AreaOf(*found->Get<RectTransform>()) : Rect();
    }
    // A press needs its release with the same part, or the control stays held. The gamepad steers
    // by an axis, so that case is taken out before the bindings, which serve its throttle and
    // horn.
    void Hold(const std::string& part, bool isDown) {
        if (GetParam() == InputDevice::Gamepad && part == "Left")
            return DeviceEvents::GamepadAxis("leftx", isDown ? -1.f : 0.f);
        if (HasKeys()) return player.Set(part == "Left" ? "MoveLeft" : part, isDown);
        if (GetParam() == InputDevice::Finger || part == "Horn") return Touch(AreaOf(part).Centre(), isDown);
        const Rect travel = AreaOf("Travel"); // of the joystick
        // What is left here drives by the joystick, pressed straight at its edge. With travel from
        // (100, 50) to (300, 250), Left presses at (100, 150) and Throttle at (200, 250).
        Touch(part == "Left" ? Vector2{travel.x, travel.Centre().y}
                             : Vector2{travel.Centre().x, travel.Max().y},
              isDown);
    }

    static void AddWhatHeSees(Wheel& wheel) {
        for (const Handle<Graphic>& graphic : scenes.FindAll<Graphic>()) {
            const std::string path = graphic->Object().Path();
            // Messages are left out, so one that happens to be up in one take makes no difference.
            if (!Sight::IsInView(graphic->Rect()) || Contains(path, "MessagesWindow/")) continue;
            Handle<Selectable> control = graphic->Object().Get<Selectable>();
            wheel.insert(path + (control && !control->IsInteractable() ? " (locked)" : ""));
        }
        // In the car's own space behind is negative z, hence the sign. Whole metres keep a slight
        // sway out of the comparison: an eye at z -6.2 and y 2.3 gives 6 m behind and 2 m up.
        const Vector3 eye = Car()->Transform().ToLocal(Camera::Main()->Transform().Position());
        wheel.insert(Format("his view, {0:F0} m behind and {1:F0} m up", -eye.z, eye.y));
    }
    static void AddWhatHeHears(Wheel& wheel) {
        for (const Handle<AudioSource>& source : Car()->Object().GetAllBelow<AudioSource>()) {
            if (!source->IsPlaying() || source->mute) continue;
            // The group's volume is counted in, to one decimal: 0.8 in a group at 0.5 is told as
            // 0.4. A source without a group counts with 1, and a group turned down to 0 still
            // gives an entry, "at 0.0".
            wheel.insert(Format("{0} at {1:F1}", source->Object().Name(),
                                source->Volume() * (source->group ? source->group->volume : 1)));
        }
    }
    // Two takes can be compared because each puts the car at the same place and goes through the
    // same trials and waits. The controls are tried first; what is seen and heard is noted after
    // the car has been put back.
    Wheel TakeDown() {
        player.WaitUntil("the wheel", Moment::PlayerDrives);
        if (!Moment::isOpenWorld) SetClock(1);
        Car()->PlaceAt(top, {});
        Car()->Get<TrafficSystem::GPS::GPSPlayerCar>()->OnStopRewind();
        player.Wait(1);
        Wheel found;
        // No control is held here, so speed left after the second of waiting, forwards or
        // backwards, points to one the game still takes as held, such as a throttle let go during
        // a Surprise.
        if (std::abs(Car()->Velocity()) > 0.5f) found.insert("he drives without a control");
        // The result is asked while the control is still held; after the release two steps pass,
        // so that it is taken in before the next trial.
        auto hold = [&](const char* part, double seconds, const char* result, auto happens) {
            Hold(part, true);
            player.Wait(seconds);
            if (happens()) found.insert(result);
            Hold(part, false);
            player.Step(2);
        };
        hold("Throttle", 1, "he drives", [] { return Car()->Velocity() > 2; });
        hold("Left", 0.3, "he steers",
             [] { return Car()->Get<Steering::TouchScreenCarController>()->steering < -0.3f; });
        hold("Horn", 0.04, "he honks", [] { return Car()->soundController->CarHornSource->IsPlaying(); });
        Car()->PlaceAt(top, {});
        player.Wait(5.5); // until the arrows lead to a mission again
        AddWhatHeSees(found);
        AddWhatHeHears(found);
        return found;
    }

    // With keyboard or gamepad nothing is clicked, and an interruption that ends in a click is
    // then only what came before it. Press and release get a step each, so the game meets them
    // apart.
    void Click() {
        constexpr Vector2 openPicture = {640, 400};
        if (HasKeys()) return;
        Touch(openPicture, true), player.Step();
        Touch(openPicture, false), player.Step();
    }

    // What may happen.

    void CloseWindows() {
        // Closing one window may bring up another, so this goes on until none has the focus, but
        // for five rounds at most, lest a window that keeps coming back hold the test.
        for (int i = 0; i < 5 && Core::UI()->GetCurrentFocusedWindow(); ++i) {
            auto window = As<Nembrio::UI::Window>(Core::UI()->GetCurrentFocusedWindow());
            if (window->Key() == "UITicketWindow") {
                player.Press("Pay");
            } else {
                std::string button;
                // With several controls for Cancel in view the last one found is pressed; with
                // none, or with keys, Back is used.
                for (const auto& control : window->Object().GetAllBelow<Selectable>()) {
                    if (Sight::ShortcutOf(*control) == "Cancel" && Sight::IsInView(control->Rect()))
                        button = control->Object().Path();
                }
                HasKeys() || button.empty() ? player.Back() : player.Press(button);
            }
            player.Wait(1);
        }
    }
    // What comes unasked finds him at full throttle, and he lets go under it.
    void Surprise(const std::function<void()>& cover) {
        // The release comes after the cover. If it goes unheard there, the car later drives on by
        // itself and TakeDown notes it.
        Hold("Throttle", true);
        player.Wait(0.5);
        cover();
        player.Wait(0.2);
        Hold("Throttle", false);
    }
    // With takesFocus the focus goes as the video starts and comes back before its end is awaited.
    // Nothing here presses Resume, so unlike LoseFocus this must not end in the pause menu, or the
    // player is not back at the wheel.
    void SeeVideo(bool takesFocus = false) {
        bool isOver = false;
        Surprise([&] {
            Core::Adverts()->Videos().Show("videoForCrate", [&](const std::string&, auto) { isOver = true; });
            application.SetFocus(!takesFocus);
        });
        application.SetFocus(true);
        player.WaitUntil("its end", [&] { return isOver; });
    }
    void SeeAdvert() {
        bool isOver = false;
        Surprise([&] { Core::Adverts()->Interstitials().Show("crosspromo", [&](bool) { isOver = true; }); });
        player.WaitUntil("its end", [&] { return isOver; });
    }
    void BuyDiamonds() {
        Shop::StoreUtils::ShowShop(Shop::StorePanelToShow::Diamonds);
        player.WaitFor("UIStoreWindow");
        player.Wait(0.5);
        player.Press(scenes.FindAll<Shop::UIStoreItem>().at(1)->Object().Path() + "/Buy");
        player.WaitFor("UIStorePurchasePopup");
        player.Press("Ok");
        player.Wait(1);
        CloseWindows();
    }
    void OpenGift() {
        Choose("SidePanel", "SidePanelButton");
        player.Wait(0.5);
        player.Press("Crates");
        player.WaitFor("LootWindow");
        player.Press("FreeCargo");
        player.WaitFor("UILootOpenWindow");
        player.Wait(2.2);
        player.Press("Collect");
        player.Wait(1);
        CloseWindows();
    }
    // wayOut is the button that leaves the ticket, "Pay" or "Video". The points are set straight
    // to 500 instead of being earned by bad driving.
    void GetTicket(const char* wayOut) {
        Surprise([] { ComfortPointsConfig::Get()->NegativePoints()->SetValue(500); });
        player.WaitFor("UITicketWindow");
        player.Press(wayOut);
        player.WaitUntil("the wheel", Moment::IsAtWheel);
    }
    void LookAtMap() {
        Choose("Map", "OpenMap");
        player.WaitFor("UINavigationMap");
        player.Wait(1);
        Choose("Map", "Back");
    }
    void Rewind() {
        Choose("Rewind", "Rewind");
        player.WaitFor("UITimeRewindHud");
        player.Wait(1);
        Choose("Submit", "DriveOn");
    }
    // Leaves the menu open: the caller has to resume, restart or give up.
    void OpenPause() {
        Choose("Pause", "Pause");
        player.WaitFor("UIGameplayMenu");
    }
    void Pause() {
        OpenPause();
        player.Press("Resume");
    }
    void MoveNoControl() {
        OpenPause();
        for (const char* button : {"Controls", "Move", "Done"}) player.Press(button);
        player.Wait(1);
        CloseWindows();
    }
    void HitSomebody() {
        Surprise([] {
            PedestrianRewindOnHit::RewindForHit("UIFailScreenPedestrian",
                                                *UITimeRewindHud::EndGameAnimationLocaleKey());
        });
        player.WaitFor("UITimeRewindHud");
        player.Wait(3);
        Choose("Submit", "DriveOn");
    }
    void LoseFocus() {
        Surprise([] { application.SetFocus(false); });
        player.Wait(1);
        application.SetFocus(true);
        player.WaitFor("UIGameplayMenu");
        player.Press("Resume");
    }
    void LoseGamepad() {
        // A press and its release come from gamepad 1 before it goes; the loss is then expected to
        // open the pause by itself.
        DeviceEvents::GamepadButton("dpup", true, 1);
        DeviceEvents::GamepadButton("dpup", false, 1);
        DeviceEvents::GamepadGone(1);
        player.WaitFor("UIGameplayMenu");
        player.Press("Resume");
    }
    void VisitGarage() {
        Garage::GarageUtils::OpenGarageOfDrivenCar();
        player.WaitFor("GarageWindow");
        player.Wait(1);
        Garage::GarageUtils::ReturnToGameFromGarage();
        WaitForLevel();
    }
    // Ends on the result, so callers go on with Continue, Retry or the Submit key.
    void GiveUp() {
        OpenPause();
        player.Press("GiveUp");
        WaitForResult();
        player.Wait(3);
    }
    void OpenWindow(const std::string& key) {
        SelectedMissionController::SetMission(LevelsConfigHelper::GetMission("bakery-run"));
        Surprise([&] {
            // Both arms of the conditional must be void, hence the cast of what ShowWindow
            // returns.
            key == "UIPopupWindow" ? UIPopup::Show("NotEnoughCash") : void(Core::UI()->ShowWindow(key));
        });
        player.Wait(1);
        CloseWindows();
    }

    // The start of the load is awaited first, since WaitForGreen could otherwise be content with
    // the run that is about to end.
    void WaitForNextRun() {
        player.WaitUntil("the load", [] { return Loader().IsLoading(); });
        WaitForGreen();
    }

    // These run in this order in one game, which begins anew only after a difference, so each also
    // meets what the earlier ones left behind.
    std::vector<Interruption> Anywhere() {
        return {
            {"a video", [this] { SeeVideo(); }},
            {"a video that takes the focus", [this] { SeeVideo(true); }},
            {"an advert", [this] { SeeAdvert(); }},
            {"an advert in the pause", [this] { OpenPause(), SeeAdvert(), player.Press("Resume"); }},
            {"a purchase", [this] { BuyDiamonds(); }},
            {"the map", [this] { LookAtMap(); }},
            {"a rewind", [this] { Rewind(); }},
            {"the pause", [this] { Pause(); }},
            {"the controls' page", [this] { MoveNoControl(); }},
            {"another car", [this] { ChangeCarOnGameplay::SwapFor("hatch"), WaitForLevel(); }},
            {"a lost focus", [this] { LoseFocus(); }},
            {"an empty gamepad", [this] { LoseGamepad(); }},
            {"Return", [this] { TapKey("Submit"); }},
            {"Escape", [this] { TapKey("Pause"), player.Press("Resume"); }},
            {"Escape twice", [this] { TapKey("Pause"), player.WaitFor("UIGameplayMenu"), TapKey("Pause"); }},
            {"Space", [this] { TapKey("Cruise"); }},
            {"a key of the car, then the pause", [this] { TapKey("Handbrake"), Pause(); }},
            {"a key of the car, then a click", [this] { TapKey("Handbrake"), Click(); }},
        };
    }
    std::vector<Interruption> InTown() {
        return {
            {"a gift box", [this] { OpenGift(); }},
            {"a ticket", [this] { GetTicket("Pay"); }},
            {"a ticket and a video", [this] { GetTicket("Video"); }},
            {"the garage", [this] { VisitGarage(); }},
            {"a result", [this] { StartMission("bakery-run"), GiveUp(), Continue(); }},
            {"a result that Return closes",
             [this] { StartMission("bakery-run"), GiveUp(), TapKey("Submit"), WaitForLevel(); }},
            {"a start by Return, then a click", [this] { StopCore(), Arrive(true), Click(); }},
        };
    }
    std::vector<Interruption> InAMission() {
        return {
            {"a restart", [this] { OpenPause(), player.Press("Restart"), WaitForNextRun(); }},
            {"a hit", [this] { HitSomebody(); }},
            {"another try", [this] { GiveUp(), player.Press("Retry"), WaitForNextRun(); }},
        };
    }
    // Reads the windows of the running game, so it is called after begin. The key is copied into
    // the lambda, because the loop's string is gone by the time it runs, perhaps in a game begun
    // anew.
    std::vector<Interruption> EachWindow() {
        std::vector<Interruption> all;
        for (const Handle<FocusableWindow>& window : Core::UI()->GetWindows<FocusableWindow>()) {
            const std::string key = window->Key();
            if (key == "LoadingWindow" || key == "Dialog" || key == "ActivityWindow") continue;
            if (key == "UIMissionPanel" || key == "UIEndgameScreen") continue; // they lead to another level
            all.push_back({key, [this, key] { OpenWindow(key); }});
        }
        return all;
    }

    void Compare(const std::vector<Interruption>& interruptions, const std::function<void()>& begin) {
        Wheel before = TakeDown();
        // Without this, a wheel that never worked would equal itself after every interruption and
        // pass.
        for (const char* deed : {"he drives", "he steers", "he honks"})
            EXPECT_TRUE(before.contains(deed)) << deed;
        for (const Interruption& interruption : interruptions) {
            SCOPED_TRACE(interruption.name);
            interruption.happen();
            const Wheel now = TakeDown();
            EXPECT_EQ(Differences(before, now), "");
            if (now == before) continue;
            StopCore(); // what is lost may not come back
            begin();
            // The fresh game gives the new measure, so one loss is not told again for all that
            // follow.
            before = TakeDown();
        }
    }

    Vector3 top;
};

// The same fixture under a name of its own, so that the long lists can be filtered apart from the
// short test.
class LongInterrupted : public Interrupted {};

INSTANTIATE_TEST_SUITE_P(, Interrupted, EveryDevice(), DeviceName);
INSTANTIATE_TEST_SUITE_P(, LongInterrupted, EveryDevice(), DeviceName);

TEST_P(Interrupted, HeDrivesOnAsBefore) {
    auto begin = [this] { Arrive(); };
    begin();
    Compare({{"a video", [this] { SeeVideo(); }},
             {"a key of the car, then the pause", [this] { TapKey("Handbrake"), Pause(); }},
             {"a key of the car, then a click", [this] { TapKey("Handbrake"), Click(); }}},
            begin);
}

TEST_P(LongInterrupted, HeDrivesOnInTown) {
    auto begin = [this] { Arrive(); };
    begin();
    for (const auto& interruptions : {Anywhere(), EachWindow(), InTown()}) Compare(interruptions, begin);
}

TEST_P(LongInterrupted, HeDrivesOnInAMission) {
    // A new start has to lead back into the mission, not just to the town, or the takes after it
    // would be made in another place.
    auto begin = [this] { Arrive(), StartMission("bakery-run"); };
    begin();
    for (const auto& interruptions : {Anywhere(), EachWindow(), InAMission()}) Compare(interruptions, begin);
}

} // namespace
} // namespace Lotmark
