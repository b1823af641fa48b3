#include "framework/ui/states/OperationsProgressTracker.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::States {

void OperationsProgressTracker::SetNextSuboperationMagnitude(float magnitude) {
    if (nextSuboperationMagnitude > 0) {
        Log::Warning("Previous value of \"NextSuboperationMagnitude\" was not consumed!");
    }
    nextSuboperationMagnitude = magnitude;
}

float OperationsProgressTracker::TakeNextSuboperationMagnitude() {
    if (nextSuboperationMagnitude <= 0) {
        Log::Warning("Next suboperation magnitude was not set! Progress won't be viewed properly!");
    }
    return std::exchange(nextSuboperationMagnitude, 0);
}

CumulativeProgress& OperationsProgressTracker::RegisterOperation() {
    if (rootProgress) {
        CumulativeProgress* innermost = rootProgress->DeepestSubprogress();
        return (innermost ? *innermost : *rootProgress).StartSubprogress(TakeNextSuboperationMagnitude());
    }
    rootProgress = std::make_unique<CumulativeProgress>();
    if (rootChangedProgressTo) changes = rootProgress->ChangedTo.Add(rootChangedProgressTo);
    if (rootCompleted) completion = rootProgress->Completed.Add(rootCompleted);
    return *rootProgress;
}

void OperationsProgressTracker::UnregisterOperation(CumulativeProgress& operation) {
    if (&operation == rootProgress.get()) {
        rootProgress = nullptr;
    } else {
        operation.ParentProgress()->FinishSubprogress();
    }
}

void OperationsProgressTracker::UnregisterOperation() {
    CumulativeProgress* innermost = rootProgress ? rootProgress->DeepestSubprogress() : nullptr;
    if (innermost) UnregisterOperation(*innermost);
}

} // namespace Nembrio::States
