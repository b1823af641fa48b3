/*
 * Drives an animation by the seconds passed since its start, on game or real time as timeMode
 * says.
 */
#include "pluginmanager/spare/ClockedAnimationPMGUI.h"

#include "engine/base/Clock.h"

namespace PM {

using namespace engine;

bool ClockedAnimationPMGUI::MoveNext(Transform& transform) const {
    return MoveTo(transform, float(Now() - startTime));
}

void ClockedAnimationPMGUI::Reset(Transform& transform) {
    Start();
    // Shows the beginning at once, without waiting for the next MoveNext.
    MoveTo(transform, 0);
}

double ClockedAnimationPMGUI::Now() const {
    return timeMode == TimeMode::GameTime ? Clock::GameTime() : Clock::RealTime();
}

} // namespace PM
