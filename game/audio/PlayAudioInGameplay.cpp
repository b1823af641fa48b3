/*
 * Starts and stops a group of audio sources as the game enters and leaves its gameplay state.
 * State changes and the events of MuteAudioSystem lead either to StopAudios or, through
 * PlayOnceHeard, to PlayAudios, which may first wait for the camera's target. The flag
 * shouldBeStopped decides whether a late start still counts.
 */
#include "game/audio/PlayAudioInGameplay.h"

#include "engine/audio/AudioSource.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/states/State.h"
#include "game/audio/MuteAudioSystem.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/vehicles/cameras/FollowCarTransform.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Audio::SoundType;
using Nembrio::States::State;

DESCRIBE(PlayAudioInGameplay) {
    c.Base<Component>();
    c.FIELD(followCarTransform);
    c.METHOD(PlayAudios).METHOD(TryPlayAudios).METHOD(StopAudios);
}

void PlayAudioInGameplay::OnCreated() {
    for (const Handle<AudioSource>& source : Object().GetAllBelow<AudioSource>()) {
        // The volume is noted before a mute can set it to 0, since OnMutedAudioType returns to
        // this number.
        audios.push_back({source, source->Volume()});
        source->group = Core::Audio()->GroupOf(SoundType::Sfx);
    }
    gameplayStateName = MiscConfigNode::Config()->GameplayStateName;
    Core::States()->ActiveStateChanged.Add(this, &PlayAudioInGameplay::OnStateChanged);
    Core::Audio()->MutedAudioType.Add(this, &PlayAudioInGameplay::OnMutedAudioType);
    MuteAudioSystem::SFXMuted.Add(this, &PlayAudioInGameplay::StopAudios);
    MuteAudioSystem::SFXUnmuted.Add(this, &PlayAudioInGameplay::TryPlayAudios);
}

void PlayAudioInGameplay::PlayAudios() {
    // StopAudios leaves the wait for the car in place, so its callback may still come after a
    // stop. It ends here.
    if (shouldBeStopped) return;
    // Once the sources play, a later change of target must not start them again.
    waitingForCar.End();
    // Brings the volumes in line with the current setting before the first sound is heard.
    OnMutedAudioType(SoundType::Sfx, Core::Audio()->IsMuted(SoundType::Sfx));
    for (const Audio& audio : audios) {
        if (audio.source) audio.source->Play();
    }
}

void PlayAudioInGameplay::TryPlayAudios() {
    if (IsGameplay(Core::States()->CurrentState())) PlayOnceHeard();
}

void PlayAudioInGameplay::StopAudios() {
    shouldBeStopped = true;
    for (const Audio& audio : audios) {
        if (audio.source) audio.source->Stop();
    }
}

void PlayAudioInGameplay::OnStateChanged(Ref<State>, Ref<State> state) {
    IsGameplay(state) ? PlayOnceHeard() : StopAudios();
}

void PlayAudioInGameplay::OnMutedAudioType(SoundType type, bool muted) {
    if (type != SoundType::Sfx) return;
    for (const Audio& audio : audios) {
        if (audio.source) audio.source->SetVolume(muted ? 0 : audio.initialVolume);
    }
}

bool PlayAudioInGameplay::IsGameplay(const Ref<State>& state) const {
    return state && state->Identifier() == gameplayStateName;
}

bool PlayAudioInGameplay::IsListenerAttached() const {
    // With no transform set there is nothing to wait for, and the sources start at once.
    return !followCarTransform || followCarTransform->HaveTarget();
}

void PlayAudioInGameplay::PlayOnceHeard() {
    // This has to come before PlayAudios, which returns at once while the flag is set.
    shouldBeStopped = false;
    if (IsListenerAttached()) return PlayAudios();
    waitingForCar = followCarTransform->onTargetSetted.Add({this, &PlayAudioInGameplay::PlayAudios});
}

} // namespace Lotmark
