/*
 * Fades the gain of all sound effects to silence and back. Static calls flip one flag on a shared
 * component, and OnFrame then moves the gain toward what the flag asks. The events are raised at
 * once, before the fade has run, so listeners act while the gain still moves.
 */
#include "game/audio/MuteAudioSystem.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/IWindow.h"
#include "framework/ui/audio/ICoreAudioSource.h"

namespace Lotmark {

using namespace engine;
using Nembrio::UI::IWindow;

namespace {

void SetEffectsGain(float gain) {
    bool isRunning = Core::Audio() && Core::Audio()->PredefinedSounds(); // not while the services restart
    if (isRunning) Core::Audio()->SetGain(gain, Nembrio::Audio::SoundType::Sfx);
}

} // namespace

DESCRIBE(MuteAudioSystem) {
    c.Base<Component>();
}

Handle<MuteAudioSystem> MuteAudioSystem::Instance() {
    if (!instance) {
        instance = scenes.Active()->Create("MuteAudioSystem")->Add<MuteAudioSystem>();
        instance->Object().KeepForGood();
    }
    return instance;
}

void MuteAudioSystem::AddWindow(Handle<IWindow> window) {
    Instance()->windows.push_back(window);
}

void MuteAudioSystem::MuteSFX() {
    // The exchange yields the former flag, so a second call while muted raises nothing.
    if (!std::exchange(Instance()->isMuted, true)) SFXMuted.Raise();
}

void MuteAudioSystem::TryUnmuteSFX() {
    if (!CanBeUnmuted()) return;
    Instance()->isMuted = false;
    SFXUnmuted.Raise();
}

bool MuteAudioSystem::CanBeUnmuted() {
    return std::ranges::none_of(Instance()->windows,
                                [](const Handle<IWindow>& window) { return window && window->IsEnabled(); });
}

// A window that is destroyed never says that it was hidden.
void MuteAudioSystem::OnFrame() {
    std::size_t destroyed = std::erase_if(windows, [](const Handle<IWindow>& window) { return !window; });
    // Without a mute there is nothing to lift, and SFXUnmuted would be raised for no reason.
    if (destroyed > 0 && isMuted) TryUnmuteSFX();
    constexpr float fadeSeconds = 0.5f;
    float wanted = isMuted ? 0 : 1;
    if (gain == wanted) return;
    // A frame of 0.05 s moves the gain by 0.1, so a full fade takes ten such frames.
    gain = MoveTowards(gain, wanted, Clock::UnscaledFrameTime() / fadeSeconds);
    SetEffectsGain(gain);
}

} // namespace Lotmark
