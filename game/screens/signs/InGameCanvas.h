#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Canvas;
class Template;
} // namespace engine
namespace Nembrio::Effects {
class Effect;
}

namespace Lotmark {

class Billboard;

// A sign in the world. It reads the right way round in a mirrored picture too, and is neither turned nor
// drawn while it is far away, right before the camera or out of view.
class InGameCanvas : public engine::Component {
    DESCRIBED(InGameCanvas)

public:
    static constexpr float heightAboveTrigger = 6; // metres
    static constexpr float sightDistance = 150;    // metres

    engine::Handle<Nembrio::Effects::Effect> effect; // none: its object is switched instead
    bool showOnStart = false;                        // plays the effect
    float fullSizeFrom = 0; // metres; nearer to the camera it shrinks and sinks, so as to look no larger

    // Makes a sign above a trigger. It hangs below the trigger's first child, so that it comes and goes with
    // that, but keeps its own size.
    static engine::Handle<engine::SceneObject> HangAbove(engine::SceneObject& trigger,
                                                         const engine::Template& sign);

    virtual void OnShow();
    virtual void OnHide();
    bool IsInSight() const { return isInSight; }

    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;

private:
    void PlayEffect();
    void FitToDistance(const engine::Transform& camera);

    engine::Handle<engine::Canvas> canvas;
    engine::Handle<Billboard> billboard;
    bool showState = false; // of the effect
    bool isInSight = true;
    engine::Vector3 homePlace; // below its parent
    float share = 1;           // of its full size
};

} // namespace Lotmark
