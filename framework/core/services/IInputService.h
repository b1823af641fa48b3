#pragma once

#include "engine/base/Handle.h"
#include "framework/core/services/ICoreService.h"

namespace engine {
class EventDispatcher;
}

namespace Nembrio::Input {

// Gives the screen its pointer and key events: `Core::Input()`.
class IInputService : public virtual ICoreService {
public:
    // None when the configuration says so.
    virtual engine::Handle<engine::EventDispatcher> EventSystem() const = 0;
};

} // namespace Nembrio::Input
