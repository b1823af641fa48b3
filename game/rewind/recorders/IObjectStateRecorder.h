#pragma once

namespace Lotmark {

// Keeps the past of one thing for the game's recorder. Times are seconds of the level's clock.
class IObjectStateRecorder {
public:
    virtual ~IObjectStateRecorder() = default;

    virtual void InitObject(float bufferLengthSeconds) = 0; // when it registers
    virtual void Reset() = 0;                               // the history begins anew
    virtual void RecordFrame(float time) = 0;               // at each tick of the clock
    virtual void StartRewind(float time) = 0;
    virtual void SetFrame(float time) = 0;   // shows that moment
    virtual void StopRewind(float time) = 0; // play goes on from there, and all that came later is forgotten
};

} // namespace Lotmark
