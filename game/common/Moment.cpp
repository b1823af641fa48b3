/*
 * Answers questions about the present moment by combining facts kept by their owners with the
 * state of the curtain, windows and network.
 */
#include "game/common/Moment.h"

#include "engine/render/Curtain.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"

namespace Lotmark {

bool Moment::IsAtWheel() {
    return isCarReady && !isMapOpen && !isRewinding && !engine::Curtain::IsClosed() &&
           !Core::UI()->GetCurrentFocusedWindow();
}

bool Moment::PlaysOffline() {
    return Nembrio::Networking::offlineMode;
}

} // namespace Lotmark
