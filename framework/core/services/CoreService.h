#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/services/ICoreService.h"
#include "framework/core/services/ServiceDeclarations.h"

#include <functional>

namespace Nembrio {

// Base of services that start at once. `Core` finds every described service by itself, makes one of each and
// starts it after those it needs.
//
//     class Radio : public CoreService {
//         DESCRIBED(Radio)
//     protected:
//         void Initialize() override;      // what it throws counts as a failed start
//         void Deinitialize() override;
//     };
//     DESCRIBE(Radio) {
//         c.Base<CoreService>().With(RequiredServices{engine::ClassOf<Audio::IAudioService>()});
//     }
//     Core::GetService<Radio>()
//
// A service behind an interface names that one too: `.Base<CoreService, IRadio>()`.
class CoreService : public engine::Described, public virtual ICoreService {
    DESCRIBED(CoreService)

public:
    bool IsInitialized() const final { return isInitialized; }
    void StartService() final;
    void StopService() final;

protected:
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;

private:
    bool isInitialized = false;
};

// Base of services whose start may take several frames. Both completions are called exactly once, on the main
// thread.
class AsyncCoreService : public engine::Described, public virtual IAsyncCoreService {
    DESCRIBED(AsyncCoreService)

public:
    bool IsInitialized() const final { return isInitialized; }
    void StartService() final;
    void StopService() final;

protected:
    virtual void Initialize(std::function<void(bool succeeded)> onFinished) = 0;
    virtual void Deinitialize(std::function<void()> onDone) = 0;

private:
    void OnInitializationFinished(bool succeeded);
    void OnDeinitialized();

    bool isInitialized = false;
};

} // namespace Nembrio
