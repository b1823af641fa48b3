#pragma once

#include "engine/reflect/Describe.h"

namespace Nembrio::Missions {

// One thing that a mission asks of the player.
class ObjectiveBase : public engine::Described {
    DESCRIBED(ObjectiveBase)

public:
    std::string Identifier() const; // within its mission; its class's short name unless it has one of its own
    virtual bool HasFailed() const = 0;

protected:
    std::string identifier;
};

} // namespace Nembrio::Missions
