// The stopwatches that the configuration can choose from.

#include "engine/base/Clock.h"
#include "engine/reflect/Describe.h"
#include "framework/core/time/ISpanSource.h"

namespace Nembrio::ServerTime {

using namespace engine;

// Counts the real time of the engine's frames.
class OrvaneTimeSpanSource final : public Described, public ISpanSource {
    DESCRIBED(OrvaneTimeSpanSource)

public:
    double SecondsSinceReceived() const override { return Clock::RealTime() - start; }

private:
    double start = Clock::RealTime();
};

// Counts the ticks of the system.
class TickCount final : public Described, public ISpanSource {
    DESCRIBED(TickCount)

public:
    double SecondsSinceReceived() const override {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }

private:
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

DESCRIBE(ISpanSource) {}
DESCRIBE(OrvaneTimeSpanSource) {
    c.Base<Described, ISpanSource>();
}
DESCRIBE(TickCount) {
    c.Base<Described, ISpanSource>();
}

} // namespace Nembrio::ServerTime
