#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class GeneratedMissionData;
struct PropsData;

// Lays the placeholders of its level along the route of the selected generated mission, and sets out the
// props.
class GeneratedLevelCreator : public engine::Component {
    DESCRIBED(GeneratedLevelCreator)

public:
    // Its children are the placeholders, from the start on. Points beyond them are dropped.
    engine::Handle<engine::SceneObject> waypoints;
    engine::Handle<engine::Transform> finish;                     // takes the last point; may be none
    engine::Handle<engine::Transform> objectToMoveToCarPlacement; // may be none
    bool enableGPS = false;

    void OnCreated() override;

private:
    void LayOut(const GeneratedMissionData& data);
    void PlaceProp(const PropsData& prop);
    void StartGuiding();

    engine::Subscription awaitingLevel;
};

} // namespace Lotmark
