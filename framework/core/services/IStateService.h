#pragma once

#include <functional>

#include "framework/core/services/ICoreService.h"

namespace Nembrio::States {

// The states of the game: `Core::States()`.
class IStateService : public virtual ICoreService {
public:
    virtual void StartUp() = 0; // enters the first state
    virtual void ShutDown(std::function<void()> callback) = 0;
    virtual void ProcessBackRequest() = 0;
};

} // namespace Nembrio::States
