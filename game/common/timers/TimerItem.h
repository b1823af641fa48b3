#pragma once

#include "game/common/timers/PersistentTimer.h"
#include "game/common/timers/TimersModule.h"

namespace Lotmark {

// Base of a timer of which there is one. It needs an entry in "TimersConfig".
//
//     class VIPPass : public TimerItem<VIPPass> { DESCRIBED(VIPPass) };
//     DESCRIBE(VIPPass) { c.Base<PersistentTimer>(); }
//     if (VIPPass::Instance().IsActive()) ...
template <class T>
class TimerItem : public PersistentTimer {
public:
    // Made and loaded at its first use. It ends with the services, so don't keep it.
    static T& Instance() { return static_cast<T&>(TimersModule::InstanceOf(engine::ClassOf<T>())); }
};

} // namespace Lotmark
