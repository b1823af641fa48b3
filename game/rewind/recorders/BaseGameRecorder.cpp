/*
 * Drives the registered recorders from the level's clock and moves clock and objects back
 * together. While recording, each change of the clock becomes a frame; StartRewind fixes the span
 * that can be reached, SetTime moves within it, and StopRewind or UndoRewind sets the game going
 * again. The state decides which of these calls have an effect. EndRewind leaves the state as it
 * is, so its callers must go on to StartRecording or StopRecording.
 */
#include "game/rewind/recorders/BaseGameRecorder.h"

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/Moment.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/common/properties/SharedProperties.h"
#include "game/rewind/recorders/GameRecorderConfig.h"
#include "game/rewind/recorders/IObjectStateRecorder.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(GameRecorderConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(enableTimeRewind).FIELD(bufferLength);
    c.FIELD(forcedTimeRewind).FIELD(forcedTimeRewindStart).FIELD(forceRewindAnimationDuration);
}

DESCRIBE(BaseGameRecorder) {}

void BaseGameRecorder::Initialize() {
    using namespace Performance;
    // A second recorder stops here, without configuration, clock or ticks.
    if (instance) return;
    instance = this;
    config = Core::Config()->GetDeserializedPropertyTree<GameRecorderConfig>(GameRecorderConfig::configKey);
    const std::vector<float>& lengths = config->bufferLength;
    bool isSlow = DevicePerformance::ClassSlowerEqual(DevicePerformanceClass::Medium_Slow);
    // With {30, 15} a slow machine gets 15 and others 30. A single value serves both, and an empty
    // list leaves the default.
    if (!lengths.empty()) bufferLength = lengths[isSlow && lengths.size() > 1 ? 1 : 0];
    elapsedTime = SharedProperties::ElapsedTime();
    ticks = elapsedTime->ValueChanged.Add({this, &BaseGameRecorder::HandleTick});
    Initialized.Raise();
}

void BaseGameRecorder::Deinitialize() {
    if (instance.Get() != this) return;
    StopRecorder();
    ticks.End();
    objectStateRecorders.clear();
    instance = nullptr;
}

bool BaseGameRecorder::RecordingEnabled() const {
    return config && config->enableTimeRewind;
}

void BaseGameRecorder::SetRewindOnDemandActive(bool isActive) {
    if (std::exchange(rewindOnDemandActive, isActive) != isActive) RewindOnDemandStateChanged.Raise(isActive);
}

void BaseGameRecorder::RegisterRecorder(Handle<IObjectStateRecorder> recorder) {
    // The length is handed over once, so a recorder registered before Initialize would get the
    // default one.
    recorder->InitObject(bufferLength);
    objectStateRecorders.push_back(recorder);
}

void BaseGameRecorder::DeregisterRecorder(const IObjectStateRecorder& recorder) {
    for (Handle<IObjectStateRecorder>& each : objectStateRecorders) {
        // The place is emptied, not erased, as this may be called while TellRecorders walks the
        // list. HandleTick clears the gaps.
        if (each.Get() == &recorder) each = nullptr;
    }
}

// Recorders may come and go meanwhile.
void BaseGameRecorder::TellRecorders(void (IObjectStateRecorder::*call)(float), float time) {
    // An index and a fresh size survive a list that grows and moves during a call; a recorder
    // added meanwhile is still reached.
    for (std::size_t i = 0; i < objectStateRecorders.size(); ++i) {
        if (IObjectStateRecorder* recorder = objectStateRecorders[i].Get()) (recorder->*call)(time);
    }
}

void BaseGameRecorder::SetState(RecorderState state) {
    recorderState = state;
    // Set before the event, so that its listeners already find the new value.
    Moment::isRewinding = state == RecorderState::Rewinding || state == RecorderState::ForcingRewind;
    StateChanged.Raise(state);
}

// Recording.

void BaseGameRecorder::HandleTick(const float& time) {
    // A rewind writes to the same clock, and those changes must not be recorded as new frames.
    if (recorderState != RecorderState::Recording) return;
    std::erase_if(objectStateRecorders, [](const auto& recorder) { return !recorder; });
    time == 0 ? ResetRecorderState() : TellRecorders(&IObjectStateRecorder::RecordFrame, time);
}

void BaseGameRecorder::ActivateRecorder() {
    ResetRecorderState();
    StartRecording();
}

void BaseGameRecorder::StartRecording() {
    // With a buffer of 30 and the clock at 50, a start of 10 moves to 20, while a start of 30
    // stays. With the clock at 5 the result is -25, which is still negative, so StartRewind works
    // it out anew.
    if (recordingStartTime < 0 || recordingStartTime + bufferLength < ElapsedTime())
        recordingStartTime = ElapsedTime() - bufferLength;
    SetState(RecorderState::Recording);
}

void BaseGameRecorder::StopRecording() {
    SetRewindOnDemandActive(false);
    SetState(RecorderState::Idle);
}

void BaseGameRecorder::StopRecorder() {
    // The game must be released first, since StopRecording changes only the state.
    if (Moment::isRewinding) EndRewind(StopRewindMethod::Regular);
    StopRecording();
}

void BaseGameRecorder::ResetRecorderState() {
    recordingStartTime = -1;
    recordingEndTime = 0;
    for (const Handle<IObjectStateRecorder>& recorder : objectStateRecorders) {
        if (recorder) recorder->Reset();
    }
}

void BaseGameRecorder::ForgetPast() {
    if (recorderState == RecorderState::Recording) recordingStartTime = ElapsedTime();
}

void BaseGameRecorder::TakeOffTheClock(float seconds) {
    ResetRecorderState();
    elapsedTime->SetValue(std::max(ElapsedTime() - seconds, 0.0f));
    // Comes after the clock is set, as it takes the new time for the start: 20 less 5 seconds
    // leaves nothing to rewind before 15.
    ForgetPast();
}

// Rewinding.

void BaseGameRecorder::StartRewind(float leastSeconds) {
    if (recorderState != RecorderState::Recording || !RecordingEnabled()) return;
    SetRewindOnDemandActive(false);
    const float now = rewindBeganAt = ElapsedTime();
    // At 50 with a buffer of 30 the span begins at 20; at 10 it begins at the configured earliest
    // time.
    if (recordingStartTime < 0 || now >= recordingStartTime + bufferLength)
        recordingStartTime = std::max(config->forcedTimeRewindStart, now - bufferLength);
    // Very early in a level the configured earliest time may lie ahead of the clock. The start
    // must not pass the end, or the clamp in SetTime has no valid range.
    recordingStartTime = std::min(recordingStartTime, now);
    TellRecorders(&IObjectStateRecorder::StartRewind, now);
    PauseGameOnStartRewind(); // only now: it takes the speed that the recorders have just noted

    constexpr float leastChoice = 0.1f; // seconds that stay to choose from
    float longest = now - recordingStartTime - leastChoice;
    // At 50, with a start of 20 and one forced second, the rewind goes to 49. A wish for 5 seconds
    // gives 45, and one for 100 is cut to 29.9, giving 20.1. At 20.5 the target 19.5 lies before
    // the start, so nothing is forced and the whole span is open.
    float forcedEnd = now - std::max(config->forcedTimeRewind, std::min(leastSeconds, longest));
    bool isForced = forcedEnd > recordingStartTime && forcedEnd < now;
    recordingEndTime = isForced ? forcedEnd : now;
    SetState(isForced ? RecorderState::ForcingRewind : RecorderState::Rewinding);
    if (isForced) rewindAnimation = Core::TarselHost()->StartRoutine(RewindByItself(now, forcedEnd));
}

Routine BaseGameRecorder::RewindByItself(float from, float to) {
    const float duration = config->forceRewindAnimationDuration;
    // The steps use unscaled time, as the game may be paused. A duration of 0 skips the loop, so
    // nothing is divided by it.
    for (float seconds = 0; seconds < duration; seconds += Clock::UnscaledFrameTime()) {
        SetTimeInternal(Lerp(from, to, seconds / duration));
        co_await NextFrame();
    }
    // The state has to change first, since SetTime refuses any other. The last call lands exactly
    // on the target, which the loop may stop short of.
    SetState(RecorderState::Rewinding);
    SetTime(to);
}

void BaseGameRecorder::SetTime(float time) {
    if (recorderState != RecorderState::Rewinding) return;
    SetTimeInternal(std::clamp(time, recordingStartTime, recordingEndTime));
    TimeSet.Raise(ElapsedTime());
}

void BaseGameRecorder::SetTimeInternal(float time) {
    elapsedTime->SetValue(time);
    TellRecorders(&IObjectStateRecorder::SetFrame, time);
}

void BaseGameRecorder::StopRewind(StopRewindMethod method) {
    if (!Moment::isRewinding) return;
    EndRewind(method);
    StartRecording();
}

void BaseGameRecorder::UndoRewind() {
    if (!Moment::isRewinding) return;
    // Goes past the clamp of SetTime: after a forced rewind from 50 to 49 the span ends at 49, but
    // the way back leads to 50.
    SetTimeInternal(rewindBeganAt);
    StopRewind();
}

void BaseGameRecorder::EndRewind(StopRewindMethod method) {
    // The animation stops first, or it would go on setting frames after the recorders have let go.
    rewindAnimation.Stop();
    TellRecorders(&IObjectStateRecorder::StopRewind, ElapsedTime());
    UnpauseGameOnStopRewind(method);
    OnWentBack();
    Moment::WentBack.Raise();
}

void BaseGameRecorder::ImmediatelyGoBackInTime(float timeAmount) {
    if (!RecordingEnabled() || Moment::isRewinding) return;
    // Set without StateChanged. It keeps the jump of the clock from being recorded by HandleTick.
    recorderState = RecorderState::Idle;
    const float now = ElapsedTime();
    TellRecorders(&IObjectStateRecorder::StartRewind, now);
    // At 50 with a start of 20, going back 40 stops at 20. The outer limit keeps a negative amount
    // from leading forward.
    SetTimeInternal(std::min(std::max({0.0f, recordingStartTime, now - timeAmount}), now));
    TellRecorders(&IObjectStateRecorder::StopRewind, ElapsedTime());
    OnWentBack();
    Moment::WentBack.Raise();
}

} // namespace Lotmark
