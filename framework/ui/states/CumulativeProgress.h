#pragma once

#include "engine/base/Event.h"

namespace Nembrio::States {

// How far a piece of work has come, 0..1. One part of it at a time may count its own way from 0 to 1.
class CumulativeProgress {
public:
    explicit CumulativeProgress(CumulativeProgress* parent = nullptr) : parentProgress(parent) {}

    float Progress() const;        // with the share of the open part
    void SetProgress(float value); // refused while a part is open
    void Add(float share) { SetProgress(progress + share); }

    // The part lives until it is finished, which counts its share in full, or until the next one starts.
    CumulativeProgress& StartSubprogress(float magnitude);
    void FinishSubprogress();

    CumulativeProgress* ParentProgress() const { return parentProgress; }
    CumulativeProgress* Subprogress() const { return subprogress.get(); }
    CumulativeProgress* DeepestSubprogress() const; // none without an open part

    engine::Event<> Changed;
    engine::Event<float> ChangedTo;
    engine::Event<> Completed;

private:
    void Recompute();

    CumulativeProgress* parentProgress;
    std::unique_ptr<CumulativeProgress> subprogress;
    float progress = 0;
    float cumulativeProgress = 0; // as last reported
    float subprogressMagnitude = 0;
};

} // namespace Nembrio::States
