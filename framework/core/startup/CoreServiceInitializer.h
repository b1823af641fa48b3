#pragma once

#include "engine/base/Answer.h"
#include "engine/reflect/Class.h"
#include "framework/core/services/ICoreService.h"

namespace Nembrio {

// One service as the start-up drives it: makes it, starts it and stops it, whether that takes frames or not.
class CoreServiceInitializer {
public:
    CoreServiceInitializer(const engine::Class& type, const engine::Class& identity)
        : type(&type), identity(&identity) {}

    const engine::Class& ServiceType() const { return *type; }
    const engine::Class& ServiceIdentifyingType() const { return *identity; } // what others know it by
    bool Matches(const engine::Class* wanted) const { return wanted == type || wanted == identity; }
    bool FailCoreInitializationOnServiceInitializationFail() const;

    void CreateServiceInstance();
    const engine::Ref<engine::Described>& ServiceInstance() const { return instance; }
    // It may be ready for use only later: see ICoreService::IsInitialized.
    bool IsServiceStarted() const { return isStarted; }

    engine::Answer<bool> InitializeService(); // false also when the service throws
    engine::Answer<> DeinitializeService();

private:
    const engine::Class* type;
    const engine::Class* identity;
    engine::Ref<engine::Described> instance;
    bool isStarted = false;
    engine::Subscription succeeded, failed, stopped; // of a service that takes frames
};

} // namespace Nembrio
