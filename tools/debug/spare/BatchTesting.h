#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Template.h"

namespace Working {

// Makes a test object anew, or joins its meshes, to see what that does to the frame rate.
class BatchTesting final : public engine::Component {
    DESCRIBED(BatchTesting)

public:
    engine::Ref<engine::Template> testTemplate;
    engine::Handle<engine::SceneObject> objectToChange;

    void Renew(); // as its child
    void Reset(); // beside it, not turned
    void Batch();
};

// Caps the frame rate, and passes the presses of buttons on to the scene's BatchTesting.
class ToggleFps final : public engine::Component {
    DESCRIBED(ToggleFps)

public:
    int target = 60; // frames per second

    void Renew() { testing->Renew(); }
    void Reset() { testing->Reset(); }
    void Batch() { testing->Batch(); }

    void OnCreated() override;
    void OnStarted() override;

private:
    engine::Handle<BatchTesting> testing;
};

} // namespace Working
