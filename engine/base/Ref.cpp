/*
 * Turns a call through an empty Ref into a CheckFailed that names the type.
 */
#include "engine/base/Ref.h"

#include "engine/base/CallStack.h"
#include "engine/base/Check.h"

namespace engine {

void ThrowEmptyCall(const std::type_info& type) {
    throw CheckFailed("call through an empty reference to " + ReadableName(type.name()));
}

} // namespace engine
