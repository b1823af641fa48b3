/*
 * Checks in each steering layout offered, plain and mirrored, that no notice, hint or HUD part
 * covers a control on the screen. The test first forces overlays and hidden HUD parts into view;
 * then ExpectFreeControls goes through the layouts, lays the notices over each and lets
 * CoversOfControls compare rectangles on the screen. An empty set means that all is free,
 * otherwise its entries tell what lies on what. The same round is made in town and again in a
 * mission, with more windows open.
 */
#include "engine/base/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/HudWindow.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/hud/SteeringHud.h"
#include "game/progression/tutorials/overlays/TutorialOverlay.h"
#include "game/screens/hud/UIGameplayButtonsHUD.h"
#include "game/ui/messages/MessagesWindow.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/player/Sight.h"

#include <set>

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::UI::HudWindow;
using Steering::UI::SteeringHud;
using Tutorials::TutorialOverlay;

// Everything that the game may lay over the road, together with the controls on the screen.
class FreeControlsTest : public OfferTest {
protected:
    // Notices left from the pass before are hidden first, so that each layout is judged with a
    // full set that has just appeared.
    static void ShowNotices() {
        MessagesWindow::HideAllMessages();
        auto window = MessagesWindow::Init();
        auto points = Make<MessagePoints>(-40, "-40", "");
        points->SetHeader("newMission");
        points->SetText("tutorial.hint.dealer");
        window->DisplayMessageForced("NegativePoints", points);
        for (const char* kind : {"default", "UITextPopup"}) {
            auto words = Make<MessageBase>();
            words->SetText("route.stopVehicle");
            window->DisplayMessageForced(kind, words);
        }
        window->DisplayMessageForced("counter", Make<UpdatingBase>());
    }
    // Parts of the HUD that come only now and then.
    static void ShowParts(std::initializer_list<const char*> names) {
        for (const Handle<HudWindow>& window : Core::UI()->GetWindows<HudWindow>()) {
            for (const char* name : names) {
                // A part shows only if its parents are active too, so the climb switches on each
                // of them up to the window, which itself is left as it is. A name that a window
                // lacks gives an empty handle, and the loop doesn't run.
                for (Handle<SceneObject> part = window->Object().FindBelow(name);
                     part && part.Get() != &window->Object(); part = part->Parent())
                    part->SetActive(true);
            }
        }
    }

    // The clocks of what he has rented, and the standings of his race.
    static bool AreClocksOnStandings() {
        const SceneObject& hud = Core::UI()->GetWindow<UIGameplayButtonsHUD>()->Object();
        const Handle<SceneObject> standings = hud.FindBelow("Leaderboard"), clocks = hud.FindBelow("Clocks");
        // Hidden standings can't be covered, so the areas are compared only while they are active.
        return standings->IsActive() && Sight::AreaOf(*standings->Get<RectTransform>())
                                            .Overlaps(Sight::AreaOf(*clocks->Get<RectTransform>()));
    }
    static std::set<std::string> CoversOfControls() {
        const SteeringHud& hud = *Core::UI()->GetWindow<SteeringHud>();
        std::set<std::string> covers;
        for (const Handle<Graphic>& graphic : scenes.FindAll<Graphic>()) {
            const bool isSign = Canvas::Above(graphic->Object())->Root()->Mode() == CanvasMode::World;
            if (isSign || graphic->Object().IsBelow(hud.Object()) || graphic->Color().a < 0.05f) continue;
            const Rect area = Sight::AreaOf(graphic->Rect());
            // A graphic larger than 1200 by 700 counts as a backdrop for the whole screen, not as
            // a notice.
            const bool isWholeScreen = area.width > 1200 && area.height > 700;
            if (isWholeScreen || !Sight::IsShown(graphic->Object())) continue;
            for (const Ref<SceneObject>& control : hud.controls->Object().Children()) {
                const Rect own = Sight::AreaOf(*control->Get<RectTransform>());
                // The overlap is the smaller upper corner less the larger lower one, and negative
                // on an axis where the two are apart. A control from 100 to 200 and a notice from
                // 190 on share 10; from 199.5 on they share 0.5, which still passes as touching.
                const Vector2 shared = Min(own.Max(), area.Max()) - Max(own.Min(), area.Min());
                if (std::min(shared.x, shared.y) > 1)
                    covers.insert(graphic->Object().Path() + " on " + control->Name());
            }
        }
        return covers;
    }
    void ExpectFreeControls(const std::string& where) {
        const Handle<Steering::SteeringModule> steering = Steering::SteeringModule::Instance();
        for (const auto& layout : steering->OfferedSteeringTypes()) {
            for (bool isMirrored : {false, true}) {
                steering->ChooseSteeringType(layout->id);
                steering->SteeringHand->SetValue(isMirrored);
                steering->UsesScreenControls->SetValue(true);
                ShowNotices();
                // Layout and notices get 0.6 seconds to settle before they are measured, so both
                // hands together take 1.2 seconds a layout.
                player.Wait(0.6);
                const std::string name =
                    Format("{0}-{1}{2}", where, layout->id, isMirrored ? "-mirrored" : "");
                EXPECT_EQ(CoversOfControls(), std::set<std::string>()) << name;
                EXPECT_FALSE(AreClocksOnStandings()) << name;
            }
        }
    }
};

TEST_F(FreeControlsTest, NoNoticeOrHintLiesOnAControl) {
    player.Use(InputDevice::Finger);
    DriveOffAt("kerbside");
    for (const Handle<TutorialOverlay>& overlay : scenes.FindAll<TutorialOverlay>(true)) {
        if (overlay->ID == "OpenSidePanel") overlay->BeginOverlay();
    }
    ShowParts({"BackOntoRoad", "RentalClock", "VIPBar"});
    player.Wait(1);
    EXPECT_TRUE(player.Sees("tutorial.hint.sidePanel"));
    ExpectFreeControls("town");
    // The hint was on the screen when the round in town began; by now it must have gone by itself.
    player.Wait(3);
    EXPECT_FALSE(player.Sees("tutorial.hint.sidePanel")) << "for the whole drive";

    StartMission("kerbside");
    for (const char* window : {"ParkingIndicatorHud", "UIWaypointStartTimer"}) Core::UI()->ShowWindow(window);
    // ShowParts opens the Leaderboard only in this round, which gives AreClocksOnStandings two
    // areas to compare.
    ShowParts({"BackOntoRoad", "RentalClock", "VIPBar", "MissionComfort", "Leaderboard"});
    player.Wait(1);
    ExpectFreeControls("mission");
}

} // namespace
} // namespace Lotmark
