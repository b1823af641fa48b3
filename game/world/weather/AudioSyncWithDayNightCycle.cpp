/*
 * Fades a sound in and out with the phase of the day. Each change of phase, and enabling once the
 * day is initialized, picks a target volume and starts one fade towards it. The fade also starts
 * the source when it is to be heard and stops it once silent.
 */
#include "game/world/weather/AudioSyncWithDayNightCycle.h"
#include "engine/audio/AudioGroup.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundType.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/WeatherManager.h"

namespace Lotmark::Weather {

using namespace engine;

DESCRIBE(AudioSyncWithDayNightCycle) {
    c.Base<Component>().FIELD(playOnNight).FIELD(muteSpeed);
}

void AudioSyncWithDayNightCycle::OnCreated() {
    audioSource = Get<AudioSource>();
    // Read once at creation, since the fades overwrite the source's volume.
    baseVolume = audioSource->Volume();
}

void AudioSyncWithDayNightCycle::OnEnabled() {
    audioSource->group = Core::Audio()->GroupOf(Nembrio::Audio::SoundType::Sfx);
    WeatherManager::TimeOfDayChanged.Add(this, &AudioSyncWithDayNightCycle::FollowTimeOfDay);
    Handle<WeatherManager> hub = WeatherManager::Instance();
    // The last change may have been told while this was disabled, so the present phase is caught
    // up with here.
    if (hub && hub->IsDayNightInitialized()) FollowTimeOfDay();
}

void AudioSyncWithDayNightCycle::OnDisabled() {
    WeatherManager::TimeOfDayChanged.Remove(this, &AudioSyncWithDayNightCycle::FollowTimeOfDay);
}

void AudioSyncWithDayNightCycle::FollowTimeOfDay() {
    TimeOfDay phase = WeatherManager::Instance()->dayNightCycle->timeOfDay;
    // With playOnNight off this is the base volume only in DUSKTOZENIT; with it on, only in the
    // other two phases.
    float wanted = playOnNight != (phase == TimeOfDay::DUSKTOZENIT) ? baseVolume : 0;
    // Two fades with different targets would pull the volume back and forth.
    StopRoutines();
    // At nightfall the volume jumps, and the routine has only to start or stop the source.
    if (phase == TimeOfDay::NIGHT) audioSource->SetVolume(wanted);
    Start(FadeTo(wanted));
}

Routine AudioSyncWithDayNightCycle::FadeTo(float volume) {
    if (volume > 0 && !audioSource->IsPlaying()) audioSource->Play();
    while (audioSource->Volume() != volume) {
        // MoveTowards does not overshoot, so the exact comparison ends the loop. At a speed of 3,
        // going from 0 to 1 takes a third of a second.
        audioSource->SetVolume(MoveTowards(audioSource->Volume(), volume, FrameTime() * muteSpeed));
        co_await NextFrame();
    }
    if (volume == 0) audioSource->Stop();
}

} // namespace Lotmark::Weather
