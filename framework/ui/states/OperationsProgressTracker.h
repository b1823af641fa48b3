#pragma once

#include "framework/ui/states/CumulativeProgress.h"

namespace Nembrio::States {

// Makes one progress of routines that know nothing of each other. The first that registers is the whole; each
// later one is a part of the innermost open one, with the share that its caller announced.
class OperationsProgressTracker {
public:
    OperationsProgressTracker(engine::Delegate<void(float)> rootChangedProgressTo,
                              engine::Delegate<void()> rootCompleted)
        : rootChangedProgressTo(std::move(rootChangedProgressTo)), rootCompleted(std::move(rootCompleted)) {}

    float Progress() const { return rootProgress ? rootProgress->Progress() : 0; }

    void SetNextSuboperationMagnitude(float magnitude);
    float TakeNextSuboperationMagnitude();

    CumulativeProgress& RegisterOperation(); // lives until it is unregistered
    void UnregisterOperation(CumulativeProgress& operation);
    void UnregisterOperation(); // the innermost part, if there is one

private:
    engine::Delegate<void(float)> rootChangedProgressTo;
    engine::Delegate<void()> rootCompleted;
    std::unique_ptr<CumulativeProgress> rootProgress;
    engine::Subscription changes;
    engine::Subscription completion;
    float nextSuboperationMagnitude = 0; // 0: not announced
};

} // namespace Nembrio::States
