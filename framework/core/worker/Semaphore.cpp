/*
 * Counts the holds and raises an event only when the first comes and the last goes.
 */
#include "framework/core/worker/Semaphore.h"

#include "framework/core/diagnostics/Exceptions.h"

#include <stdexcept>

namespace Nembrio {

void Semaphore::Raise() {
    // The count is already up when listeners run, so IsLocked is true for them.
    if (value++ == 0) Locked.Raise();
}

void Semaphore::Release() {
    if (value == 0) {
        Exceptions::Throw(std::logic_error("Semaphore exception: Value is 0 when trying to release"));
        return;
    }
    if (--value == 0) Unlocked.Raise();
}

} // namespace Nembrio
