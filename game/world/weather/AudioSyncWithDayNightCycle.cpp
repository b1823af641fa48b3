#include "game/world/weather/AudioSyncWithDayNightCycle.h"
#include "engine/audio/AudioGroup.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/SoundType.h"

#include "engine/audio/AudioSource.h"
#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/WeatherManager.h"

namespace Lotmark::Weather {

using namespace engine;

DESCRIBE(AudioSyncWithDayNightCycle) {
    c.Base<Component>().FIELD(playOnNight).FIELD(muteSpeed);
}

void AudioSyncWithDayNightCycle::OnCreated() {
    audioSource = Get<AudioSource>();
    baseVolume = audioSource->Volume();
}

void AudioSyncWithDayNightCycle::OnEnabled() {
    audioSource->group = Core::Audio()->GroupOf(Nembrio::Audio::SoundType::Sfx);
    WeatherManager::TimeOfDayChanged.Add(this, &AudioSyncWithDayNightCycle::FollowTimeOfDay);
    Handle<WeatherManager> hub = WeatherManager::Instance();
    if (!hub) return;
    if (hub->rainSystem) {
        hub->rainSystem->RainBegan.Add(this, &AudioSyncWithDayNightCycle::FollowRain);
        hub->rainSystem->RainStopped.Add(this, &AudioSyncWithDayNightCycle::FollowRain);
    }
    if (hub->IsDayNightInitialized()) FollowTimeOfDay();
}

void AudioSyncWithDayNightCycle::OnDisabled() {
    WeatherManager::TimeOfDayChanged.Remove(this, &AudioSyncWithDayNightCycle::FollowTimeOfDay);
    const Handle<WeatherManager> hub = WeatherManager::Instance();
    if (!hub || !hub->rainSystem) return;
    hub->rainSystem->RainBegan.Remove(this, &AudioSyncWithDayNightCycle::FollowRain);
    hub->rainSystem->RainStopped.Remove(this, &AudioSyncWithDayNightCycle::FollowRain);
}

float AudioSyncWithDayNightCycle::WantedVolume() const {
    const WeatherManager& hub = *WeatherManager::Instance();
    const bool isRaining = hub.rainSystem && hub.rainSystem->stormPower > 0;
    const bool isMorning = hub.dayNightCycle->timeOfDay == TimeOfDay::DUSKTOZENIT;
    return playOnNight != isMorning && !isRaining ? baseVolume : 0;
}

void AudioSyncWithDayNightCycle::FollowTimeOfDay() {
    StopRoutines();
    if (WeatherManager::Instance()->dayNightCycle->timeOfDay == TimeOfDay::NIGHT)
        audioSource->SetVolume(WantedVolume());
    Start(FadeTo(WantedVolume()));
}

void AudioSyncWithDayNightCycle::FollowRain() {
    StopRoutines();
    Start(FadeTo(WantedVolume()));
}

Routine AudioSyncWithDayNightCycle::FadeTo(float volume) {
    if (volume > 0 && !audioSource->IsPlaying()) audioSource->Play();
    while (audioSource->Volume() != volume) {
        audioSource->SetVolume(MoveTowards(audioSource->Volume(), volume, FrameTime() * muteSpeed));
        co_await NextFrame();
    }
    if (volume == 0) audioSource->Stop();
}

} // namespace Lotmark::Weather
