#pragma once

#include "engine/audio/AudioSource.h"
#include "framework/core/pools/ComponentObjectPool.h"

namespace Nembrio::Audio {

// The engine's sources for sounds that have no place. They outlast all scenes.
class AudioSourceObjectPool final : public ComponentObjectPool<engine::AudioSource> {
public:
    AudioSourceObjectPool();
    void Clear() override; // with the root, and all that is still in use
};

// Objects with one source each, for sounds that follow another object while they play.
class AudioPivRelObjectPool final : public BaseObjectPool<engine::Handle<engine::SceneObject>> {
public:
    AudioPivRelObjectPool();
    engine::Handle<engine::SceneObject> PivRel() const { return root; }
    void Clear() override; // with the root

protected:
    engine::Handle<engine::SceneObject> CreateElement() override;
    void DestroyElement(const engine::Handle<engine::SceneObject>& element) override { element->Destroy(); }
    void OnObjectReturned(const engine::Handle<engine::SceneObject>& element) override;

private:
    engine::Handle<engine::SceneObject> root;
};

} // namespace Nembrio::Audio
