#pragma once

#include "engine/scene/Routine.h"
#include "framework/core/services/ICoreService.h"

namespace Nembrio::Orvane {

// The frame for code that is no component: `Core::TarselHost()`.
//
//     Core::TarselHost()->Update.Add(this, &Radio::Tune);
//     Core::TarselHost()->InvokeAfter({this, &Radio::SwitchOff}, 30);
class ITarselHostService : public virtual ICoreService {
public:
    engine::Event<> Update;               // each frame
    engine::Event<> LateUpdate;           // each frame, after all updates
    engine::Event<bool> ApplicationPause; // true: the window was minimised
    engine::Event<bool> ApplicationFocus; // true: the window has the keyboard
    engine::Event<> ApplicationQuit;      // before anything is taken down
    engine::Event<> Disable;              // the host stops

    // Calls once after this many seconds, in the next frame at the earliest; never for a negative time.
    virtual void InvokeAfterRealtime(engine::Delegate<void()> callback, float seconds) = 0;
    virtual void InvokeAfter(engine::Delegate<void()> callback, float gameSeconds) = 0;
    virtual void CancelInvokeAfter(const engine::Delegate<void()>& callback) = 0;

    // Runs the routine up to its first wait, and the rest as long as the host lives. One that is stopped
    // never calls back.
    virtual engine::RunningRoutine StartRoutine(engine::Routine routine,
                                                engine::Delegate<void()> completed = nullptr) = 0;
    virtual void StopRoutine(engine::RunningRoutine routine) = 0;
};

} // namespace Nembrio::Orvane
