/*
 * Keeps an AudioListener in the world and hangs it on whatever object should hear. Reset and
 * BindToObject first make sure that the listener exists, and LateUpdate does the same, so one that
 * was destroyed along with its target is soon replaced.
 */
#include "framework/ui/audio/DynamicAudioListenerService.h"

#include "engine/audio/AudioListener.h"
#include "engine/scene/Scene.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::Audio {

using namespace engine;

DESCRIBE(DynamicAudioListenerService) {
    c.Base<CoreService, DynamicAudioListener>();
    // Initialize and Deinitialize both reach LateUpdate through this host.
    c.With(RequiredServices{ClassOf<Orvane::ITarselHostService>()});
}

void DynamicAudioListenerService::Initialize() {
    Reset();
    Core::TarselHost()->LateUpdate.Add(this, &DynamicAudioListenerService::EnsureListener);
}

void DynamicAudioListenerService::Deinitialize() {
    Core::TarselHost()->LateUpdate.Remove(this, &DynamicAudioListenerService::EnsureListener);
}

void DynamicAudioListenerService::Reset() {
    EnsureListener();
    pivRel->SetParent(nullptr);
    Core::Scene()->Adopt(*pivRel);
    pivRel->Transform().SetPosition({});
}

void DynamicAudioListenerService::BindToObject(Handle<SceneObject> target, bool resetTransform) {
    if (!target) return Reset();
    EnsureListener();
    // False keeps the local pose, which the lines below clear on request.
    pivRel->SetParent(target, false);
    if (!resetTransform) return;
    pivRel->Transform().SetLocalPosition({});
    pivRel->Transform().SetLocalRotation({});
}

void DynamicAudioListenerService::EnsureListener() {
    // The handle reads as null once the object is destroyed.
    if (pivRel) return;
    pivRel = Core::Scene()->Create("DynamicAudioListener");
    pivRel->Add<AudioListener>();
}

} // namespace Nembrio::Audio
