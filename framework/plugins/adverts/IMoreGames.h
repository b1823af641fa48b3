#pragma once

#include "engine/base/Event.h"

namespace Nembrio::Advertisements {

// The publisher's list of other games.
class IMoreGames {
public:
    virtual ~IMoreGames() = default;

    engine::Event<> WillShow;

    virtual void Show() = 0;
    virtual bool IsAvailable() const = 0;
};

} // namespace Nembrio::Advertisements
