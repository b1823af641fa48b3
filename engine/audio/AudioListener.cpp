/*
 * Keeps the enabled listeners in a list, and two switches that all of them share. When the last
 * one enabled is disabled, the one before it counts again. The list holds plain pointers, so a
 * listener must pass OnDisabled before it is destroyed.
 */
#include "engine/audio/AudioListener.h"

namespace engine {

namespace {

std::vector<AudioListener*> enabled; // in the order of enabling
bool isPaused = false;
bool isMirrored = false;

} // namespace

DESCRIBE(AudioListener) {
    c.Name("AudioListener").Base<Component>();
}

Handle<AudioListener> AudioListener::Current() {
    return enabled.empty() ? nullptr : enabled.back();
}

bool AudioListener::IsPaused() {
    return isPaused;
}

void AudioListener::SetPaused(bool paused) {
    isPaused = paused;
}

bool AudioListener::IsMirrored() {
    return isMirrored;
}

void AudioListener::SetMirrored(bool mirrored) {
    isMirrored = mirrored;
}

void AudioListener::OnEnabled() {
    enabled.push_back(this);
}

void AudioListener::OnDisabled() {
    std::erase(enabled, this);
}

} // namespace engine
