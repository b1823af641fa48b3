#include "framework/ui/states/CumulativeProgress.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::States {

namespace {

bool AreClose(float a, float b) {
    return std::abs(a - b) < 1e-5f;
}

// Equal shares add up to a little more or less than 1.
float SnappedToOne(float value) {
    return AreClose(value, 1) ? 1 : value;
}

} // namespace

float CumulativeProgress::Progress() const {
    return SnappedToOne(progress + (subprogress ? subprogress->Progress() * subprogressMagnitude : 0));
}

void CumulativeProgress::SetProgress(float value) {
    if (subprogress) return Log::Warning("Cannot increase progress while subprogress is active.");
    value = SnappedToOne(value);
    if (value < 0 || value > 1) {
        Log::WarningFormat("Progress cannot be less than 0.0 or more than 1.0. Passed progress: {0}", value);
        value = std::clamp(value, 0.f, 1.f);
    }
    if (AreClose(value, progress)) return;
    progress = value;
    Recompute();
    if (value >= 1) Completed.Raise();
}

void CumulativeProgress::Recompute() {
    float total = Progress();
    if (AreClose(total, std::exchange(cumulativeProgress, total))) return;
    Changed.Raise();
    if (parentProgress) parentProgress->Recompute();
    ChangedTo.Raise(total);
}

CumulativeProgress& CumulativeProgress::StartSubprogress(float magnitude) {
    FinishSubprogress();
    if (magnitude < 0 || magnitude > 1) {
        Log::WarningFormat("Subprogress magnitude inside cumulative progress requires value between 0.0 and "
                           "1.0. Passed value: {0}",
                           magnitude);
    }
    subprogressMagnitude = std::clamp(magnitude, 0.f, 1.f);
    subprogress = std::make_unique<CumulativeProgress>(this);
    return *subprogress;
}

void CumulativeProgress::FinishSubprogress() {
    if (!subprogress) return;
    subprogress = nullptr;
    Add(subprogressMagnitude);
}

CumulativeProgress* CumulativeProgress::DeepestSubprogress() const {
    CumulativeProgress* deepest = subprogress.get();
    while (deepest && deepest->subprogress) deepest = deepest->subprogress.get();
    return deepest;
}

} // namespace Nembrio::States
