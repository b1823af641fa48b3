#pragma once

#include "engine/scene/Component.h"

namespace Lotmark::Multiplayer {

// Marks a numbered place for a player's car.
class MultiplayerSpawnPoint final : public engine::Component {
    DESCRIBED(MultiplayerSpawnPoint)

public:
    static constexpr std::string_view SpawnPointNamePrefix = "MultiplayerSpawnPoint";

    int index = 0;
    int inTriggerCnt = 0;
    engine::Vector3 spawnPointSize = {4, 2, 8}; // metres

    void SetIndexBasedByName(); // "MultiplayerSpawnPoint (3)"; 0 without a number
};

} // namespace Lotmark::Multiplayer
