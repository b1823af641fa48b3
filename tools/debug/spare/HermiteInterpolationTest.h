#pragma once

#include "engine/base/Event.h"
#include "tools/debug/spare/HermiteEquationTest.h"
#include "tools/debug/spare/SnapshotReplay.h"

namespace Working {

// Replays along curves between buffered records, guesses on when they run out, and catches up when they pile
// up.
class HermiteInterpolationTest final : public SnapshotReplay {
    DESCRIBED(HermiteInterpolationTest)

public:
    engine::Color bufferPositionColor = engine::Color::Yellow();
    engine::Color extrapolationColor = engine::Color::Red();
    engine::Handle<HermiteEquationTest> equationInstance;
    bool useDoubleBuffer = false;     // records arrive at their time; else all are there at once
    bool stopOnExtrapolation = false; // raises the event with false when the guessing begins
    engine::Event<bool> SimulationStateChanged;

    void InitializeSimulation() override;
    void FeedEquation() const; // with the segment of the last step

private:
    struct Segment {
        engine::Vector3 start, end, startVel, endVel;

        engine::Vector3 At(float t) const;
    };

    void Step() override;
    void Draw() const override;
    void TakeFirst();
    void Play();
    void Interpolate(const Record& next);
    void Extrapolate();
    void EndExtrapolation();
    void CatchUp();

    std::deque<Record> buffer; // received, not yet passed
    bool bufferingState = true;
    Record passed;
    Segment segment;
    float interpolationBufferTime = 0; // the playback's clock, in send time
    float networkingLagTime = 0;       // seconds that it is behind the receiver's
    bool useExtrapolation = false;
    float extrapolateTime = 0; // seconds
};

} // namespace Working
