/*
 * Shows the advert that asks a question and answers it in each possible way: refused, left with
 * Back, and accepted with a visit to the store. Every round asks, answers and then expects exactly
 * one end of the advert and a game that is no longer blocked. Asking again after each answer
 * proves that the one before left nothing behind.
 */
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "framework/core/services/IActivityService.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The advert that is a question, answered with each device.
class LinkPopupInGame : public DeviceTest {
protected:
    LinkPopupInGame() {
        PM::Surroundings::Permit();
        // LP is the only partner named, so the advert after a mission has to be this question. The
        // title and text given here are what the tests look for on the screen, and the delay of 0
        // allows several questions in a row.
        AddContent(
            "Partners/Server/adverts.xml",
            "<config><AD_SEQUENCE>LP</AD_SEQUENCE><AD_VARIANT_AFTER_MISSION>LP</AD_VARIANT_AFTER_MISSION>"
            "<DELAY_BETWEEN_ADS>0</DELAY_BETWEEN_ADS>"
            "<PM_CP_START_ON>FALSE</PM_CP_START_ON><LINK_POPUP_TITLE>Lantern Tide</LINK_POPUP_TITLE>"
            "<LINK_POPUP_TEXT>The harbour is dark.</LINK_POPUP_TEXT>"
            "<LINK_POPUP_URL>market://details?id=town.lanterntide</LINK_POPUP_URL></config>");
        AddContent("Partners/Server/campaigns.json", "{}");
    }

    void Ask() {
        // Set back before each question, so that ExpectOneEnd counts the ends of this one alone.
        ends = 0;
        PM::PluginManager::ShowAdWithVariant("AFTER_MISSION");
        player.WaitUntil("the question", [&] { return player.Sees("The harbour is dark."); });
        player.Wait(0.2);
    }
    void ExpectOneEnd() {
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
        // The extra second would let a second end arrive, which the count would then show as 2.
        player.Wait(1);
        EXPECT_EQ(ends, 1);
        EXPECT_FALSE(Core::Activity()->IsEntered());
    }

    ScreenDialogs dialogs;
    int ends = 0;
    // Declared after ends, so the counter exists before the subscription is made and outlives it.
    Subscription ending = PM::PluginManager::EndOfAdEvent.Add([this] { ++ends; });
};

INSTANTIATE_TEST_SUITE_P(, LinkPopupInGame, EveryDevice(), DeviceName);

} // namespace

TEST_P(LinkPopupInGame, HoweverItIsAnsweredTheNextOneComes) {
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the partner",
                     [] { return PM::PMProvidersManager::Instance()->Started().Contains("LP"); });
    Device::Use<Dialogs>(dialogs); // the notice of the first start has been accepted
    Ask();
    if (GetParam() == InputDevice::Keyboard) player.Picture("partners/linkPopup");
    player.Press("No, thanks");
    ExpectOneEnd();
    // Back as an answer is tried with keyboard and gamepad only; the other devices go straight on
    // to the next question.
    if (GetParam() == InputDevice::Keyboard || GetParam() == InputDevice::Gamepad) {
        Ask();
        player.Back();
        ExpectOneEnd();
    }
    // Accepting opens the store, and the advert counts as ended once for the question and the
    // store page together, checked after the way back.
    Ask();
    player.Press("Get it now!");
    player.WaitUntil("the store", [&] { return player.Sees("Lantern Tide"); });
    player.Press("Buttons/Back");
    ExpectOneEnd();
}

} // namespace Lotmark
