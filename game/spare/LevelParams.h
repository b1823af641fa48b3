#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Lotmark {

// Names a level to the method that an event calls.
class LevelParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(LevelParam)

public:
    std::string level;
};

// Names a level group to the method that an event calls.
class LevelGroupParam final : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(LevelGroupParam)

public:
    std::string levelGroup;
};

} // namespace Lotmark
