#pragma once

#include "engine/base/OnlyOne.h"
#include "game/world/pedestrians/NavMeshPoint.h"
#include "game/world/roads/QuadTree.h"

namespace Lotmark {

// Finds the points of the town, or those of a level that brings its own.
class NavMeshPointsContainer final : public engine::Component,
                                     public engine::OnlyOne<NavMeshPointsContainer> {
    DESCRIBED(NavMeshPointsContainer)

public:
    using Points = std::vector<engine::Handle<NavMeshPoint>>;

    static engine::Handle<NavMeshPointsContainer> LevelInstance() { return levelInstance; } // the second

    Points points;

    // For tools that join points.
    float pointsSpawnFrequency = 2;
    float neighbourSearchRadius = 50;

    void QueryRange(const engine::Box& range, Points& found) const {
        pointsQuadTree.QueryRange(range, found);
    }

    void OnCreated() override;

private:
    void BuildQuadTree();

    inline static engine::Handle<NavMeshPointsContainer> levelInstance;
    TrafficSystem::QuadTree<engine::Handle<NavMeshPoint>> pointsQuadTree{{}};
};

} // namespace Lotmark
