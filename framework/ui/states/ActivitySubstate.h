#pragma once

#include "framework/ui/states/SubState.h"

namespace Nembrio {

// Lies on top of all states during an activity and swallows the back key.
class ActivitySubstate : public States::SubState {
    DESCRIBED(ActivitySubstate)

public:
    using Callback = engine::Delegate<void()>;

    // `Core::Activity()` with one callback for each outcome; without that service nothing happens.
    static void Enter(bool withTransition, Callback successCallback = nullptr,
                      Callback cancelCallback = nullptr);
    static void Exit(bool withTransition, Callback successCallback = nullptr,
                     Callback cancelCallback = nullptr);
    template <std::convertible_to<Callback>... F>
    static void Enter(F... successAndCancel) {
        Enter(true, Callback(successAndCancel)...);
    }
    template <std::convertible_to<Callback>... F>
    static void Exit(F... successAndCancel) {
        Exit(true, Callback(successAndCancel)...);
    }

    void ProcessBackRequest() override;

protected:
    void BecameActive(const engine::Ref<State>& previousActiveState) override;
};

} // namespace Nembrio
