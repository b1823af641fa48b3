#pragma once

#include "engine/render/Renderer.h"

namespace TrafficSystem {

class TrafficCarBehaviour;

// What is seen of a traffic car. It fades in, knows whether a camera has it in view, and has it taken away
// when it has crashed, or got stuck for a minute, and nobody looks. One that is jammed fades out before all
// eyes.
class TrafficCarBody : public engine::Component {
    DESCRIBED(TrafficCarBody)

public:
    bool despawnAfterCrash = true;
    float invisibleTime = 3; // seconds for which a crashed car must be out of sight
    float fadeTime = 1;      // seconds

    bool isInView = false; // any of its levels of detail was in the last picture
    bool visible = false;  // the same, or it was in another player's

    void Appear();                                    // at each spawn
    float StandingFor() const { return standingFor; } // seconds

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { isInView = visible = false; }

private:
    void Show(float newAlpha);
    bool MayGo() const;
    bool IsStuck();
    void FadeAway();
    void RemoveWreck(bool wasVisible);

    engine::Handle<TrafficCarBehaviour> car;
    std::vector<engine::Handle<engine::Renderer>> renderers; // on and below its object
    float alpha = 1;
    engine::Overrides fading;
    std::optional<float> unseenFor; // seconds since a crashed car was lost from sight
    float standingFor = 0;          // seconds
};

} // namespace TrafficSystem
