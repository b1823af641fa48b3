#pragma once

#include "engine/scene/Scene.h"

namespace Lotmark {

// Makes its object the place from which sounds are heard, also after its scene is gone. It stays until a
// newer one has taken over.
class AttachListener final : public engine::Component {
    DESCRIBED(AttachListener)

public:
    void OnStarted() override;

private:
    void Retire();
    void OnSceneUnloaded(engine::Handle<engine::Scene> unloaded);

    inline static engine::Handle<AttachListener> newest;
    engine::Handle<engine::Scene> home;
};

} // namespace Lotmark
