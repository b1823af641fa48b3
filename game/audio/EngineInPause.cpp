#include "game/audio/EngineInPause.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(EngineInPause) {
    c.Base<Component>().FIELD(patience).FIELD(fadeOut).FIELD(fadeIn);
}

void EngineInPause::Begin() {
    isInPause = true;
    waited = 0;
    following =
        Core::TarselHost()->Update.Add({this, &EngineInPause::Follow}); // the hidden menu has no frames
}

void EngineInPause::End() {
    isInPause = false;
}

// In each frame, since a room that is lost takes the car away, and the next one brings another.
void EngineInPause::TakeSounds() {
    const Handle<CompoundVehicle>& car = PlayersCar::Vehicle();
    if (!car || !car->soundController) return;
    for (const auto& source : car->soundController->Sources()) source->SetAudioMixerGroup(sounds);
}

void EngineInPause::Follow() {
    TakeSounds();
    const float seconds = Clock::UnscaledFrameTime();
    waited += seconds;
    if (!isInPause)
        sounds->volume = MoveTowards(sounds->volume, 1, seconds / fadeIn);
    else if (waited > patience)
        sounds->volume = MoveTowards(sounds->volume, 0, seconds / fadeOut);
    if (!isInPause && sounds->volume == 1) following.End();
}

} // namespace Lotmark
