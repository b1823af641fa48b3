#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class InGameCanvas;

// A zone that shows a sign while the player's car is in it.
class InGameCanvasTrigger : public engine::Component {
    DESCRIBED(InGameCanvasTrigger)

public:
    std::string playerTag = "Player";
    int timeToBePlayed = -1; // so many entries show it; -1: all
    engine::Handle<InGameCanvas> canvas;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    bool HasCanvas() const;

    engine::Handle<engine::Collider> visitor; // a car has several, and enters once
    int timePlayed = 0;
};

// A zone that hides a sign while the player's car is in it.
class InGameCanvasHideTrigger : public engine::Component {
    DESCRIBED(InGameCanvasHideTrigger)

public:
    std::string playerTag = "Player";
    engine::Handle<InGameCanvas> canvas;

    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    engine::Handle<engine::Collider> visitor;
};

} // namespace Lotmark
