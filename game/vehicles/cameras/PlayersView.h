#pragma once

namespace engine {
struct Vector3;
}

namespace Lotmark {

// What the player's camera can see of the world.
struct PlayersView {
    static bool IsCovered(const engine::Vector3& place); // by a house or another solid thing
    static bool Shows(const engine::Vector3& place);     // in the picture, and not covered
};

} // namespace Lotmark
