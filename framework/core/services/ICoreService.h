#pragma once

#include "engine/base/Event.h"

namespace Nembrio {

// A service as the start-up sees it. Facade interfaces extend it, always with `virtual`, so that a service
// has it only once.
class ICoreService {
public:
    virtual ~ICoreService() = default;

    virtual bool IsInitialized() const = 0;

    // Called by the start-up alone.
    virtual void StartService() = 0;
    virtual void StopService() = 0;
};

// A service whose start and stop may end in a later frame.
class IAsyncCoreService : public virtual ICoreService {
public:
    engine::Event<> WillInitialize;
    engine::Event<> InitializationSucceeded;
    engine::Event<> InitializationFailed;
    engine::Event<> WillDeinitialize;
    engine::Event<> Deinitialized;
};

} // namespace Nembrio
