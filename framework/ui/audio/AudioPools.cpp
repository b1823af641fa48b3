/*
 * Sets up two pools of audio sources, each below a root object that is kept for good. Clear
 * destroys the root as well, so a cleared pool has to be replaced by a new one.
 */
#include "framework/ui/audio/AudioPools.h"

namespace Nembrio::Audio {

using namespace engine;

AudioSourceObjectPool::AudioSourceObjectPool() {
    Root()->SetName("Nembrio.Audio.AudioSourceObjectPoolRoot");
    Root()->KeepForGood();
}

void AudioSourceObjectPool::Clear() {
    ComponentObjectPool::Clear();
    Root()->Destroy();
}

AudioPivRelObjectPool::AudioPivRelObjectPool()
    : root(scenes.Active()->Create("Nembrio.Audio.AudioPivRelObjectPoolRoot")) {
    root->KeepForGood();
}

void AudioPivRelObjectPool::Clear() {
    BaseObjectPool::Clear();
    if (root) root->Destroy();
}

Handle<SceneObject> AudioPivRelObjectPool::CreateElement() {
    Handle<SceneObject> element = root->CreateChild("3dSoundPivRel");
    element->Add<AudioSource>();
    return element;
}

void AudioPivRelObjectPool::OnObjectReturned(const Handle<SceneObject>& element) {
    // Back under the root, or the element would go down with the object it followed.
    element->SetParent(root, false);
    element->Transform().SetLocalPosition({});
}

} // namespace Nembrio::Audio
