#pragma once

#include "engine/base/Delegate.h"
#include "engine/reflect/Describe.h"

#include <optional>

namespace OlvexStore {

// One piece of business with the platform, which takes frames. Steps that are bound to it fall away with it.
class Errand : public engine::Described {
    DESCRIBED(Errand)

public:
    // Goes on when the busy window is up. Hiding takes down only what this errand has put up.
    void ShowActivity(engine::Delegate<void()> next);
    void HideActivity();

    void AwaitPlatform();
    void StopWaiting() { deadline.reset(); }
    bool IsWaiting() const { return deadline.has_value(); }
    bool IsOverdue() const;

private:
    bool isInActivity = false;
    std::optional<double> deadline; // s, unscaled: that clock stands while the platform's dialog is up
};

} // namespace OlvexStore
