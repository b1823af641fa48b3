/*
 * Registers the first container as the town's and the next as the level's, and puts the points of
 * each into a tree, so that a range query need not go through the whole list.
 */
#include "game/world/pedestrians/NavMeshPointsContainer.h"

#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(NavMeshPointsContainer) {
    c.Base<Component>().FIELD(points).FIELD(pointsSpawnFrequency).FIELD(neighbourSearchRadius);
}

// While both places are taken, a further container registers nowhere, but still builds its own
// tree.
void NavMeshPointsContainer::OnCreated() {
    if (!instance || !levelInstance) {
        Log::InfoFormat("<color=lime>Initializing {0} points container, it has {1} points </color>",
                        std::string(instance ? "level" : "global"), int(points.size()));
        (instance ? levelInstance : instance) = this;
    }
    BuildQuadTree();
}

// Dead handles go first, since the tree is built from the points' places.
void NavMeshPointsContainer::BuildQuadTree() {
    std::erase_if(points, [](const Handle<NavMeshPoint>& point) { return !point; });
    if (points.empty()) {
        return Log::Error("no cached points!, use Validate And Cache Points in  NavMeshPointsContainer "
                          "context menu in inspector");
    }
    pointsQuadTree = TrafficSystem::QuadTreeOf(points);
}

} // namespace Lotmark
