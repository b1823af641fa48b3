/*
 * Binds the audio listener to its own object and passes that role on: a newer instance retires the
 * former, which is destroyed at once or when its home scene unloads.
 */
#include "game/spare/AttachListener.h"

#include "framework/core/Core.h"
#include "framework/ui/audio/DynamicAudioListener.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(AttachListener) {
    c.Base<Component>();
}

void AttachListener::OnStarted() {
    auto listener = Core::GetService<Nembrio::Audio::DynamicAudioListener>();
    if (!listener) return;
    listener->BindToObject(&Object());
    if (Handle<AttachListener> former = std::exchange(newest, nullptr)) former->Retire();
    if (Object().Parent()) return; // a part of something else lives as long as that does
    newest = this;
    home = &Scene();
    Object().KeepForGood();
}

void AttachListener::Retire() {
    // While the home scene still exists, the object stays until that scene is unloaded.
    if (home)
        scenes.unloaded.Add(this, &AttachListener::OnSceneUnloaded);
    else
        Object().Destroy();
}

void AttachListener::OnSceneUnloaded(Handle<engine::Scene> unloaded) {
    if (unloaded == home) Object().Destroy();
}

} // namespace Lotmark
