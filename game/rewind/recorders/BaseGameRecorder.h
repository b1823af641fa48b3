#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/base/OnlyOne.h"
#include "engine/reflect/Describe.h"
#include "engine/scene/Routine.h"
#include "framework/core/properties/SmartProperty.h"

namespace Lotmark {

class GameRecorderConfig;
class IObjectStateRecorder;

enum class RecorderState : std::int32_t { Idle = 0, Recording = 1, Rewinding = 2, ForcingRewind = 3 };
enum class StopRewindMethod : std::int32_t { Regular = 0, BulletTime = 1 }; // the game treats both alike

// Follows the level's clock and has every registered object recorded, so that the last seconds can be undone.
// A rewind first goes back a little by itself; then any moment of the recorded span can be chosen.
class BaseGameRecorder : public engine::Described, public engine::OnlyOne<BaseGameRecorder> {
    DESCRIBED(BaseGameRecorder)

public:
    inline static engine::Event<> Initialized; // there is a new Instance
    inline static engine::Event<RecorderState> StateChanged;
    inline static engine::Event<bool> RewindOnDemandStateChanged;
    inline static engine::Event<float> TimeSet;

    RecorderState recorderState = RecorderState::Idle;

    virtual void Initialize(); // it becomes the Instance, unless there is one
    virtual void Deinitialize();

    bool RecordingEnabled() const; // off, nothing can be rewound
    // Seconds of the level.
    virtual float ElapsedTime() const { return elapsedTime->Value(); }
    float RecordingStartTime() const { return recordingStartTime; }
    float RecordingEndTime() const { return recordingEndTime; }
    bool HasGoneBack() const { return ElapsedTime() < rewindBeganAt; } // in the present rewind

    bool RewindOnDemandActive() const { return rewindOnDemandActive; }
    void SetRewindOnDemandActive(bool isActive);

    void RegisterRecorder(engine::Handle<IObjectStateRecorder> recorder);
    void DeregisterRecorder(const IObjectStateRecorder& recorder);

    void ActivateRecorder(); // records, from an empty history
    void StartRecording();
    void StopRecording();
    void StopRecorder();       // whatever it is doing
    void ResetRecorderState(); // empties the history
    void ForgetPast();         // no rewind goes back beyond this moment

    // Only while it records. It goes back by itself for so many seconds, or as the configuration has it.
    void StartRewind(float leastSeconds = 0);
    void SetTime(float time); // only in the state Rewinding, and within the span
    void StopRewind(StopRewindMethod method = StopRewindMethod::Regular);
    void UndoRewind();                                      // goes on where the rewind began
    virtual void ImmediatelyGoBackInTime(float timeAmount); // leaves it idle
    void TakeOffTheClock(float seconds);                    // nothing moves, and the history begins anew

protected:
    virtual void PauseGameOnStartRewind() {}
    virtual void UnpauseGameOnStopRewind(StopRewindMethod) {}
    virtual void OnWentBack() {} // all things have been set going at an earlier moment

private:
    void TellRecorders(void (IObjectStateRecorder::*call)(float), float time);
    void SetState(RecorderState state);
    void HandleTick(const float& time);
    void SetTimeInternal(float time);
    void EndRewind(StopRewindMethod method);
    engine::Routine RewindByItself(float from, float to);

    engine::Ref<GameRecorderConfig> config;
    engine::Ref<Nembrio::SmartProperty<float>> elapsedTime;
    engine::Subscription ticks;
    std::vector<engine::Handle<IObjectStateRecorder>> objectStateRecorders; // with gaps, until the next tick
    engine::RunningRoutine rewindAnimation;
    float bufferLength = 30;
    float recordingStartTime = -1; // negative: not worked out yet
    float recordingEndTime = 0;
    float rewindBeganAt = 0;
    bool rewindOnDemandActive = false;
};

} // namespace Lotmark
