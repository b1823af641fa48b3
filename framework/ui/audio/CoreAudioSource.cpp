/*
 * Plays a list of sounds in turn on one engine source. Open gets that source and prepares the
 * first sound; Play starts it, or parks the request while a streamed clip is loading. From then on
 * the Supervisor polls HasStopped, and OnStopped leads to EndSound, which prepares the next sound
 * or finishes. The engine source can vanish with its scene object at any time, so nearly every
 * step tests the handle first. Volume, fade and settings are kept apart and meet only in
 * ApplyVolume.
 */
#include "framework/ui/audio/CoreAudioSource.h"

#include "framework/core/logging/Log.h"
#include "framework/ui/audio/AudioService.h"
#include "framework/ui/audio/Supervisor.h"

namespace Nembrio::Audio {

using namespace engine;

DESCRIBE(CoreAudioSource) {
    c.Base<ICoreAudioSource>();
}

// The play list must not be empty. Its front is copied, not taken off, so that Key() works before
// Open; PrepareNextSound removes it later. The copy is made before the list is moved, because
// soundData is declared ahead of clipsToPlay.
CoreAudioSource::CoreAudioSource(Handle<AudioService> audioService, std::vector<SoundData> playList,
                                 bool isManaged, const SoundOptions& options)
    : audioService(audioService), isManaged(isManaged), referencePivRel(options.pivRel.value_or(nullptr)),
      audioMixerGroup(options.mixerGroup), soundData(playList.front()), clipsToPlay(std::move(playList)) {}

// Has to come before Play, which returns at once while there is no engine source.
void CoreAudioSource::Open() {
    AcquireAudioSource();
    if (audioSource) {
        PrepareNextSound();
        return;
    }
    Log::ErrorFormat("Audio Source is empty. The Sound with a key: '{0}' won't be played.", Key());
    Destroy();
}

void CoreAudioSource::AcquireAudioSource() {
    // On the caller's object an AudioSource that is already there gets reused. Without such an
    // object, a new one named after the key is made in the active scene.
    if (!isManaged) {
        pivRel = referencePivRel ? referencePivRel : scenes.Active()->Create(Key());
        audioSource = pivRel->GetOrAdd<AudioSource>();
    } else if (referencePivRel) {
        pivRel = audioService->AudioPivRelObjectPool().Get();
        audioSource = pivRel->Get<AudioSource>();
        pivRel->SetParent(referencePivRel, false);
    } else {
        audioSource = audioService->AudioSourceObjectPool().Get();
    }
}

void CoreAudioSource::Destroy() {
    // The flag is set before Stop runs, so that Stop does not start a new watch for a parked play.
    // It also makes a second call harmless.
    if (std::exchange(isDestroyed, true)) return;
    Stop();
    if (isManaged) {
        ReturnAudioSource();
    } else if (pivRel && pivRel != referencePivRel) {
        // An object made in AcquireAudioSource goes as a whole; from the caller's own object only
        // the AudioSource is removed.
        pivRel->Destroy();
    } else if (audioSource) {
        audioSource->Destroy();
    }
    audioSource = nullptr;
    pivRel = nullptr;
}

// Also one that went down with its object: the pool then forgets it.
void CoreAudioSource::ReturnAudioSource() {
    // PrepareNextSound touches the group only when there is one to set, so a group left here would
    // carry over to the next borrower.
    if (audioSource) {
        audioSource->SetClip(nullptr);
        audioSource->group = nullptr;
        audioSource->mute = false;
        audioSource->spatialize = false;
    }
    // A handle reads as null once its object is destroyed, but still keeps its identity. A plain
    // null test would send a destroyed object to the wrong pool.
    if (pivRel.Identity() == engine::Identity()) { // it never had an object
        audioService->AudioSourceObjectPool().Release(audioSource);
    } else {
        audioService->AudioPivRelObjectPool().Release(pivRel);
    }
}

// Needs an engine source and at least one entry in clipsToPlay. The old clip is cleared first, so
// Clip() stays empty until the new one has arrived.
void CoreAudioSource::PrepareNextSound() {
    soundData = std::move(clipsToPlay.front());
    clipsToPlay.erase(clipsToPlay.begin());
    audioSource->SetClip(nullptr);
    audioSource->SetEnabled(true);
    audioSource->playsWhenActivated = false;
    audioSource->ignoresListenerPause = false;
    soundData.soundPlaybackData.ApplyTo(*audioSource);
    if (audioMixerGroup.value_or(audioService->GlobalMixerGroup())) UpdateMixerGroup();
    // Each sound starts from its own default, so a volume set during the previous sound does not
    // carry over.
    volume = Clamp01(soundData.soundPlaybackData.defaultVolume);
    // Also brings the settings factor up to date and applies the volume, which is why soundData
    // and volume are set before it.
    SetTag(soundData.tag);
    LoadSound();
}

void CoreAudioSource::LoadSound() {
    const std::string& path = soundData.pathToAudioFile;
    Ref<AudioClip> clip;
    if (soundData.soundSource == SoundSource::StreamingAssets) {
        // Makes Play park its request until OnStreamed; the other kinds of sound load within this
        // call.
        isLoading = true;
        AudioClip::LoadFile(path).Then(this, &CoreAudioSource::OnStreamed);
        return;
    }
    if (soundData.soundSource == SoundSource::AssetBundle) {
        if (audioService->BundleSounds().IsEmpty()) {
            Log::ErrorFormat("You're trying to load a sound from the AssetBundle, but it appears that you "
                             "forgot to load the Asset Bundle first. Requested asset: '{0}'.",
                             path);
            return;
        }
        clip = audioService->BundleSounds().Find(Key());
        if (!clip) {
            Log::WarningFormat("You're trying to load a sound with a key: '{0}' from the AssetBundle, but it "
                               "appears that there is no sound with a given key.",
                               Key());
        }
    }
    if (soundData.soundSource == SoundSource::Resources) clip = resources.Load<AudioClip>(path);
    OnAudioClipLoaded(clip);
}

void CoreAudioSource::OnStreamed(const Answer<Ref<AudioClip>>& answer) {
    // Must be cleared before the parked play is started, or Play would park it again.
    isLoading = false;
    if (answer.Succeeded()) {
        OnAudioClipLoaded(answer.Value());
    } else {
        Log::Error(answer.Reason());
    }
    // Noted now, because the Play below may end this sound and move on to the next, whose clip
    // would then be seen instead.
    bool hasClip = bool(Clip());
    if (std::optional<WaitingPlay> play = std::exchange(waitingPlay, std::nullopt)) {
        if (audioSource) {
            Play(play->playbackEnded, play->time);
        } else {
            Log::ErrorFormat("Error while trying to start playing sound with a key: '{0}'.", Key());
        }
    }
    if (hasClip) ClipLoaded.Raise();
}

void CoreAudioSource::OnAudioClipLoaded(const Ref<AudioClip>& clip) {
    if (!clip) {
        Log::WarningFormat("There is no sound with a key: '{0}' and a source: '{1}' at a path: '{2}'.", Key(),
                           soundData.soundSource, soundData.pathToAudioFile);
    } else if (audioSource) {
        audioSource->SetClip(clip);
    }
}

// While paused this only resumes, and the new callback and time are ignored. While loading, a
// later request replaces the parked one.
void CoreAudioSource::Play(Delegate<void()> playbackEnded, float time) {
    if (!audioSource || IsPlaying()) return;
    if (isPaused) return Resume();
    if (isLoading) {
        waitingPlay = {std::move(playbackEnded), time};
        return;
    }
    // Looping effects and all other types start even while muted. A dropped effect loses its
    // callback but still goes through EndSound, so SoundPlaybackStopped is raised as usual.
    bool isDropped = soundData.type == SoundType::Sfx && !Loop() &&
                     (audioService->IsMuted() || audioService->IsMuted(SoundType::Sfx));
    playCallback = isDropped ? nullptr : std::move(playbackEnded);
    // The callback of a sound without clip comes a frame later, because it may play that sound again.
    if (isDropped || (!Clip() && !playCallback)) return EndSound();
    if (time > 0) audioSource->SetTime(time);
    audioSource->SetEnabled(true);
    audioSource->Play();
    Watch();
}

void CoreAudioSource::Pause() {
    if (!IsPlaying()) return;
    // Keeps HasStopped false, so the watch does not take the pause for the end of the sound.
    isPaused = true;
    audioSource->Pause();
}

void CoreAudioSource::Resume() {
    if (std::exchange(isPaused, false) && audioSource) audioSource->Resume();
}

// Does not end the sound itself: the watch notices the silence and calls OnStopped. A parked play
// has no watch yet, so one is started here. The fade level goes back to 1, or the next Play could
// be silent.
void CoreAudioSource::Stop() {
    isPaused = false;
    EndFade(1);
    if (audioSource) audioSource->Stop();
    if (std::exchange(waitingPlay, std::nullopt) && !isDestroyed) Watch();
}

void CoreAudioSource::Watch() {
    if (std::exchange(isWatched, true)) return;
    Supervisor::Observe({this, &CoreAudioSource::HasStopped}, {this, &CoreAudioSource::OnStopped});
}

void CoreAudioSource::OnStopped() {
    // Cleared first, since EndSound may play again and Watch would otherwise refuse to register.
    isWatched = false;
    // A managed source that was destroyed ends without a word; any other goes on to EndSound,
    // which still tells its listeners.
    if (isDestroyed && isManaged) return;
    // The callback of another sound may have started this one again.
    if (HasStopped() && !(isLoading && audioSource)) return EndSound();
    // The sound is playing or paused again, or its clip is still loading.
    Watch();
}

void CoreAudioSource::EndSound() {
    Delegate<void()> callback = std::exchange(playCallback, nullptr);
    if (audioSource && !clipsToPlay.empty()) {
        PrepareNextSound();
        Play();
        return;
    }
    EndFade(1);
    // Raised before Destroy, which clears Clip and PivRel, so listeners can still read them.
    SoundPlaybackStopped.Raise();
    if (isManaged) Destroy();
    // Called from a local copy, so a callback that plays this sound again can store a new one.
    if (callback) callback();
}

void CoreAudioSource::FadeIn(float fadeTime, Delegate<void()> playbackEnded) {
    EndFade(0);
    // Set before Play, because Play may end the sound at once and EndSound must find the fade to
    // stop it.
    fade = Start(FadeTo(1, fadeTime));
    Play(std::move(playbackEnded));
}

void CoreAudioSource::FadeOut(float fadeTime) {
    if (HasStopped() && !waitingPlay) return;
    // Stops a running fade where it is: from a fade-in that has reached 0.4, the way down starts
    // at 0.4.
    EndFade(fadeLevel);
    fade = Start(FadeTo(0, fadeTime), {this, &CoreAudioSource::Stop});
}

Routine CoreAudioSource::FadeTo(float target, float fadeTime) {
    while (isLoading) co_await NextFrame();
    for (float way = std::abs(target - fadeLevel); fadeLevel != target;) {
        // The speed is constant. From 0.4 to 0 in 2 seconds, a frame of 0.1 seconds moves 0.4 *
        // 0.1 / 2 = 0.02. Without a fade time the whole way is one step.
        float step = fadeTime > 0 ? way * Clock::UnscaledFrameTime() / fadeTime : way;
        fadeLevel = MoveTowards(fadeLevel, target, step);
        ApplyVolume();
        co_await NextFrame();
    }
}

void CoreAudioSource::EndFade(float level) {
    fade.Stop();
    fadeLevel = level;
    ApplyVolume();
}

void CoreAudioSource::SetVolume(float newVolume) {
    volume = Clamp01(newVolume);
    ApplyVolume();
}

void CoreAudioSource::UpdateVolume() {
    if (!audioSource) return;
    settingsFactor = audioService->Levels().Factor(soundData.type, tagChannel);
    ApplyVolume();
}

void CoreAudioSource::ApplyVolume() {
    // A volume of 0.8, half faded, under a settings factor of 0.5 gives 0.2.
    if (audioSource) audioSource->SetVolume(volume * fadeLevel * settingsFactor);
}

void CoreAudioSource::SetTag(std::string tag) {
    soundData.tag = std::move(tag);
    // The channel is kept, so later volume updates need no lookup by tag; null stands for no tag.
    tagChannel = Tag().empty() || !audioSource ? nullptr : &audioService->Levels().Of(Tag());
    UpdateVolume();
}

void CoreAudioSource::SetTime(float seconds) {
    Ref<AudioClip> clip = Clip();
    if (!clip) return;
    // The end itself is refused too: in a clip of 3 seconds, 2.9 is set and 3 only logs the
    // warning.
    if (seconds < clip->Length()) {
        audioSource->SetTime(seconds);
        return;
    }
    Log::WarningFormat(
        "Playback position you are trying to set ({0}) is greater than the Audio Clip's length ({1}).",
        seconds, clip->Length());
}

void CoreAudioSource::SetPitch(float pitch) {
    if (audioSource) audioSource->SetPitch(pitch);
}

void CoreAudioSource::SetLoop(bool loop) {
    if (audioSource) audioSource->SetLoop(loop);
}

void CoreAudioSource::SetMute(bool mute) {
    if (audioSource) audioSource->mute = mute;
}

void CoreAudioSource::SetSpatialBlend(float blend) {
    if (audioSource) audioSource->spatialBlend = Clamp01(blend);
}

void CoreAudioSource::SetSpatialize(bool spatialize) {
    if (audioSource) audioSource->spatialize = spatialize;
}

void CoreAudioSource::SetIgnoreListenerPause(bool ignore) {
    if (audioSource) audioSource->ignoresListenerPause = ignore;
}

void CoreAudioSource::SetAudioMixerGroup(Ref<AudioGroup> mixerGroup) {
    // A null group also counts as a choice and hides the global one; only ResetAudioMixerGroup
    // brings that back.
    audioMixerGroup = std::move(mixerGroup);
    UpdateMixerGroup();
}

void CoreAudioSource::ResetAudioMixerGroup() {
    audioMixerGroup.reset();
    UpdateMixerGroup();
}

void CoreAudioSource::UpdateMixerGroup() {
    if (audioSource) audioSource->group = audioMixerGroup.value_or(audioService->GlobalMixerGroup());
}

} // namespace Nembrio::Audio
