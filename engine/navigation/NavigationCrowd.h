/*
 * Ties all agents and obstacles to one Detour crowd on one mesh, reached through Get because the
 * constructor is private. Agents and obstacles are handed in by reference and kept as plain
 * pointers, so each must be removed before it is destroyed. The mesh, its tiles and the crowd are
 * owned here.
 */
#pragma once

#include "engine/base/Bytes.h"
#include "engine/base/Quaternion.h"
#include "engine/navigation/DetourMesh.h"
#include "engine/navigation/NavigationAgent.h"
#include "engine/navigation/NavigationObstacle.h"

class dtCrowd;

namespace engine {

// All agents on the one navigation mesh, moved together once a frame.
class NavigationCrowd {
public:
    static NavigationCrowd& Get();

    // Nothing happens when it is the same mesh again.
    void SetMesh(const Bytes& tiles);
    bool SetDestination(NavigationAgent& agent, const Vector3& point);

    void Add(NavigationAgent& agent);
    void Remove(NavigationAgent& agent);
    // Does not look for duplicates: an obstacle added twice is listed twice.
    void Add(NavigationObstacle& obstacle) { obstacles.push_back(&obstacle); }
    void Remove(NavigationObstacle& obstacle);

    void Update(float seconds);

    // Also the length of lastFrames, so a change here changes how many frame times there is room
    // for.
    static constexpr int FramesOfStride = 4;

private:
    NavigationCrowd() = default;
    void Attach(NavigationAgent& agent);
    void Detach(NavigationAgent& agent);
    void Prepare(NavigationAgent& agent);
    void Place(NavigationObstacle& obstacle);
    void Walk(std::span<NavigationAgent* const> walkers, float seconds);
    void Move(NavigationAgent& agent, float seconds);
    void Put(NavigationAgent& agent, Vector3 position, float seconds);

    void Watch(NavigationObstacle& obstacle, float seconds);
    void LosePatience(NavigationAgent& agent, float seconds);
    bool FindWayRound(NavigationAgent& agent, NavigationObstacle& obstacle);
    void GoRound(NavigationAgent& agent, float seconds);

    Bytes tiles;
    std::unique_ptr<DetourMesh> mesh;
    // The deleter starts as null, which works only while the pointer is null too: whoever sets a
    // crowd must set its deleter with it. Being declared after the mesh, the crowd is destroyed
    // before it.
    std::unique_ptr<dtCrowd, void (*)(dtCrowd*)> crowd{nullptr, nullptr};
    std::vector<NavigationAgent*> agents;
    std::vector<NavigationObstacle*> obstacles;

    int turn = 0;
    std::array<float, FramesOfStride> lastFrames = {}; // seconds
    std::vector<NavigationAgent*> walking, striding;   // in this frame
};

} // namespace engine
