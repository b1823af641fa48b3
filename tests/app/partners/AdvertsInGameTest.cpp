#include "engine/device/OutsideScreen.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAudioService.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/AdvertScreen.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "tests/app/offer/OfferTest.h"

namespace PM {

using namespace engine;

// A network that always has an advert.
class RichNetwork : public IProvider, public IAdsProvider, public ICachedInterstitial {
    DESCRIBED(RichNetwork)

public:
    void Initialize(Handle<SceneObject>, const Texts&) override {}
    bool IsAdShowed() const override { return false; }
    bool ShowMoreGames(const std::string&) override { return false; }
    void CacheInterstitial(const std::string&) override {}
    bool IsInterstitialCached() override { return true; }
    bool ShowAd(const std::string&) override {
        FalseBackFromBackgroundEvent.Raise();
        partners::Advert advert;
        advert.network = "Rich";
        advert.closed = [this](bool) { EndOfAdEvent.Raise(); };
        OutsideScreen::Show(std::make_shared<partners::AdvertScreen>(advert));
        return true;
    }
};

DESCRIBE(RichNetwork) {
    c.Base<IProvider>();
}

} // namespace PM

namespace Lotmark {

using namespace engine;

namespace {

class AdvertsInGame : public OfferTest {
protected:
    AdvertsInGame() {
        PM::Surroundings::Permit();
        AddContent(
            "Partners/Server/adverts.xml",
            "<config><AD_SEQUENCE>RICH</AD_SEQUENCE><DELAY_BETWEEN_ADS>0</DELAY_BETWEEN_ADS></config>");
        DriveOffAt("kerbside");
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
        PM::PlatformPluginManager& platform = *PM::PlatformPluginManager::Instance();
        Handle<PM::RichNetwork> network = platform.Object().CreateChild("Rich")->Add<PM::RichNetwork>();
        platform.providerStart->Join(network, "RICH");
        platform.providers->Add("RICH", network);
    }

    void LeaveAMission() {
        StartMission("bakery-run");
        player.Tap("Pause");
        player.Press("GiveUp");
        player.WaitFor("UIEndgameScreen");
        player.Wait(3.5);
        Continue();
        player.WaitUntil("the open world", [] { return LevelsConfigHelper::IsLobby(); });
    }
    void ExpectToDriveWithSound() {
        player.Wait(0.5);
        EXPECT_FALSE(Core::Activity()->IsEntered());
        EXPECT_FALSE(application.IsPaused());
        Vector3 before = GameplayState::PlayersVehicle()->Transform().Position();
        player.Hold("Throttle", 1.5);
        EXPECT_GT(Distance(GameplayState::PlayersVehicle()->Transform().Position(), before), 0.3);
    }
};

} // namespace

TEST_F(AdvertsInGame, OneFollowsEverySecondMissionAndTheGameGoesOn) {
    int shown = 0;
    for (InputDevice device : {InputDevice::Keyboard, InputDevice::Gamepad}) {
        player.Use(device);
        LeaveAMission();
        player.Wait(1);
        EXPECT_FALSE(OutsideScreen::IsAnyOpen());
        ExpectToDriveWithSound();
        LeaveAMission();
        player.WaitUntil(
            "the advert", [] { return OutsideScreen::IsAnyOpen(); }, 3);
        player.Picture("advertAfterMission" + std::to_string(++shown));
        player.Press("Close");
        ExpectToDriveWithSound();
    }
}

} // namespace Lotmark
