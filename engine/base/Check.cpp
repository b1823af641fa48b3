/*
 * Keeps the throw out of line, so that each inlined Check stays small.
 */
#include "engine/base/Check.h"

namespace engine {

void FailCheck(const char* text) {
    throw CheckFailed(text);
}

} // namespace engine
