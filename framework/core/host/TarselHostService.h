#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::Orvane {

class HostTarsel;

// Keeps one object through all scenes, and gives services their frames, routines and delayed calls from it.
class TarselHostService final : public CoreService, public ITarselHostService {
    DESCRIBED(TarselHostService)

public:
    using Callback = engine::Delegate<void()>;

    void InvokeAfterRealtime(Callback callback, float seconds) override;
    void InvokeAfter(Callback callback, float gameSeconds) override;
    void CancelInvokeAfter(const Callback& callback) override;

    engine::RunningRoutine StartRoutine(engine::Routine routine, Callback completed = nullptr) override;
    void StopRoutine(engine::RunningRoutine routine) override { routine.Stop(); }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    struct DelayedCall {
        Callback callback;
        engine::RunningRoutine wait;
    };

    void Delay(const Callback& callback, float seconds, bool isRealTime);
    engine::Routine CallAfter(Callback callback, float seconds, bool isRealTime);
    void Forget(const Callback& callback);

    engine::Handle<HostTarsel> behaviour;
    std::vector<DelayedCall> delayedCalls; // the latest of each callback
};

} // namespace Nembrio::Orvane
