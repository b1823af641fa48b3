#pragma once

#include "engine/base/Event.h"

namespace Lotmark::Performance {

// The only way to the debug window.
class DebugMode {
public:
    static void SwitchOn(); // before the services start

private:
    inline static engine::Subscription starting;
    inline static engine::Subscription polling;
};

} // namespace Lotmark::Performance
