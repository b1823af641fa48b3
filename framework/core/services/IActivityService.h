#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio {

// Blocks the game while something outside it is pending: `Core::Activity()`. Each Enter wants one Exit; the
// activity window stays until the last.
class IActivityService : public virtual ICoreService {
public:
    using Callback = engine::Delegate<void(bool succeeded)>; // false: cancelled or failed

    virtual bool IsEntered() const = 0;

    virtual void Enter(bool withTransition, Callback callback = nullptr) = 0; // calls back when it blocks
    virtual void Exit(bool withTransition, Callback callback = nullptr) = 0;  // calls back when all have left
    void Enter() { Enter(true); }
    void Exit() { Exit(true); }
    // Templates, because a lambda that captures nothing would pass for a bool as well.
    template <std::invocable<bool> F>
    void Enter(F callback) {
        Enter(true, std::move(callback));
    }
    template <std::invocable<bool> F>
    void Exit(F callback) {
        Exit(true, std::move(callback));
    }
};

} // namespace Nembrio
