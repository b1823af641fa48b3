#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Knows what the player is doing, counts how long he plays, and greets him when he comes back to the game.
class Sessions : public engine::Component {
    DESCRIBED(Sessions)

public:
    void SetGameState(PM::GameState state);
    PM::GameState GetGameState() const { return PM::GameState::MainMenu; }
    void SetInGameplay(bool inGameplay);

    void OnBackFromBackground();
};

} // namespace PM
