#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

namespace Lotmark::Multiplayer {

struct CollisionData;

// Draws what the CollisionsRecorder holds, each car in a colour of its own, while DebugDraw is on.
class CollisionsDrawer final : public engine::Component {
    DESCRIBED(CollisionsDrawer)

public:
    // The frames that are drawn. The first two are kept within the recording.
    int startFrame = 0;
    int endFrame = 0;
    int frameOffset = 0;
    bool drawCollisions = false;
    engine::Color collisionColor = engine::Color::Red();
    float contactSize = 0.1f; // metres
    int followId = 0;         // an index of `viewIds`

    int dataCount = 0;  // frames of the recording
    int drawnBoxes = 0; // in the last frame
    std::vector<int> viewIds;
    std::vector<engine::Color> colors;

    void EnableRecording();
    void DisableRecording();
    void ClearData();
    void SaveData();

    int followViewId() const;                  // -1
    engine::Color GetColorForId(int id) const; // white
    void CollectIds();

    void OnFrame() override;

private:
    void Draw(const CollisionData& record);

    std::map<int, engine::Vector3> lastPositions;
};

} // namespace Lotmark::Multiplayer
