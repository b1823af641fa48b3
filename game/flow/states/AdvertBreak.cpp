/*
 * Blocks adverts while the game switches away from a StartState or MenuState. Follow() runs on
 * each host update: it sets the block during the switch, then counts down once the switch is over
 * and the loading cover is gone. A video that starts, or the end of the service, lifts the block
 * at once through End().
 */
#include "game/flow/states/AdvertBreak.h"

#include "engine/base/Clock.h"
#include "framework/core/Core.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/interfaces/IAds.h"
#include "game/flow/states/LoadingCover.h"
#include "game/flow/states/MenuState.h"
#include "game/flow/states/StartState.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AdvertBreak) {
    c.Base<Nembrio::CoreService>();
}

void AdvertBreak::Initialize() {
    frames = Core::TarselHost()->Update.Add([this] { Follow(); });
    if (Core::Plugins())
        videos = Core::Plugins()->Ads().Video().ShowingStart.Add([this](const std::string&) { End(); });
}

void AdvertBreak::Deinitialize() {
    frames.End();
    videos.End();
    End();
}

// The flag is cleared first, so a second call does not unblock what this service has not blocked.
void AdvertBreak::End() {
    if (std::exchange(isOn, false) && Core::Plugins()) Core::Plugins()->Ads().SetAreBlocked(false);
}

bool AdvertBreak::HasBegun() {
    Ref<Nembrio::States::State> left = Core::States()->CurrentState();
    return Core::States()->IsSwitchingState() && (As<StartState>(left) || As<MenuState>(left));
}

void AdvertBreak::Follow() {
    if (!Core::States() || !Core::Plugins()) return;
    if (HasBegun()) {
        // Set anew on every frame of the switch, so the countdown starts from a full second.
        rest = 1;
        if (!std::exchange(isOn, true)) Core::Plugins()->Ads().SetAreBlocked(true);
        return;
    }
    if (!isOn || Core::States()->IsSwitchingState() || !LoadingCover::IsGone()) return;
    rest -= Clock::FrameTime();
    if (rest <= 0) End();
}

} // namespace Lotmark
