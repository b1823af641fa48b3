/*
 * Logs a hook's exception with class, hook and object path; it must be called inside a catch
 * block, where std::current_exception finds it.
 */
#include "engine/scene/HookCalls.h"

#include "engine/base/Log.h"

namespace engine {

void HookCalls::LogFailure(Component& component, const char* hook) {
    std::string context = component.GetClass().Name() + "." + hook + " on " + component.Object().Path();
    LogException(context, std::current_exception());
}

} // namespace engine
