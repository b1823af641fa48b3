/*
 * Measures the time between adverts with two persistent timers, one for the open world and one for
 * the pause. Both share the warning and the showing in AdvertTimer and differ in where their
 * interval comes from.
 */
#include "game/flow/states/InterstitialTimer.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/common/timers/TimersModule.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/common/util/RemoteConfig.h"

namespace Lotmark::Gameplay {

using namespace engine;

DESCRIBE(AdvertTimer) {
    c.Base<PersistentTimer>();
}
DESCRIBE(InterstitialTimer) {
    c.Base<AdvertTimer>();
}
DESCRIBE(InterstitialOnPauseTimer) {
    c.Base<AdvertTimer>();
}

bool AdvertTimer::CanShowPopup() const {
    // With a timeForVideo of 10 this is false at 11 seconds left and true from 10 on. Once the
    // timer has run out it is false again.
    return IsActive() && RemainingTime().TotalSeconds() <= Settings().baseSettings.timeForVideo;
}

void AdvertTimer::ShowInterstitial(const std::string& interstitialKey) {
    Multiplayer::MultiplayerUtils::ChangeReconnectText("Refuelling");
    Core::Adverts()->Interstitials().Show(interstitialKey);
    // Starts the next interval right away, so a caller that checks for an expired timer doesn't
    // show a second advert.
    Reset();
    bool isInPause = dynamic_cast<InterstitialOnPauseTimer*>(this) != nullptr;
    Analytics::ExponeaReporterModule::ReportInterstitial(isInPause ? Analytics::AdSource::pause
                                                                   : Analytics::AdSource::lobby);
}

InterstitialTimer& InterstitialTimer::Instance() {
    return static_cast<InterstitialTimer&>(TimersModule::InstanceOf(ClassOf<InterstitialTimer>()));
}

void InterstitialTimer::Prolong(int) {
    std::string seconds = Core::Plugins()->Config().GetParameter("VESTREL_LOBBY_INTERSTITIAL_TIMER", "180");
    // The argument is ignored in favour of the remote parameter, which comes as text. Text that
    // ParseInt can't read counts as 0 seconds.
    AdvertTimer::Prolong(ParseInt(seconds).value_or(0));
}

InterstitialOnPauseTimer& InterstitialOnPauseTimer::Instance() {
    return static_cast<InterstitialOnPauseTimer&>(
        TimersModule::InstanceOf(ClassOf<InterstitialOnPauseTimer>()));
}

void InterstitialOnPauseTimer::Prolong(int) {
    AdvertTimer::Prolong(RemoteConfig::GetParameter("INTERSTITIAL_ON_PAUSE_INTERVAL", 180));
}

} // namespace Lotmark::Gameplay
