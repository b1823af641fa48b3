#pragma once

#include "engine/scene/Component.h"
#include "game/world/roads/LaneKinds.h"

namespace Lotmark {

class Waypoint;

// Hangs in a gate before a junction, where the arrows on the road end, and points to where the route turns
// off.
class TurnSign final : public engine::Component {
    DESCRIBED(TurnSign)

public:
    engine::Handle<engine::SceneObject> arrow; // points to the right

    void OnCreated() override;
    void OnFrame() override;

private:
    TrafficSystem::Direction TurnBehindGate() const;

    engine::Handle<Waypoint> gate;
};

} // namespace Lotmark
