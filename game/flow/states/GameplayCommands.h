#pragma once

#include "engine/base/Event.h"

namespace Lotmark {

// What the buttons of a level ask of the game.
class GameplayCommands {
public:
    inline static engine::Event<> PauseMenuShowed;
    inline static engine::Event<> PauseMenuHided;
    inline static engine::Event<> LevelRestarted;
    inline static engine::Event<> LevelAbadoned;
};

} // namespace Lotmark
