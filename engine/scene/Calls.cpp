#include "engine/scene/Calls.h"

#include "engine/base/Log.h"

namespace engine {

DESCRIBE(Call) {
    c.Name("Call").FIELD(target).FIELD(method).FIELD(argument).FIELD(passes);
}

DESCRIBE(Calls) {
    c.Name("Calls").FIELD(list);
}

bool CallMethod(Described& object, std::string_view method, const Value& argument) {
    const Class& type = object.GetClass();
    if (argument) {
        const Class* parameters[] = {argument.GetClass()};
        if (const Method* found = type.FindMethod(method, parameters)) {
            found->call(&object, {&argument, 1});
            return true;
        }
    }
    const Method* found = type.FindMethod(method, {});
    if (found) found->call(&object, {});
    return found != nullptr;
}

void Call::Run(const Value& eventValue) const {
    const Value& handed = passes ? eventValue : argument;
    if (!target) return LogWarning("a call of " + method + " has lost its target");
    if (auto* object = As<SceneObject>(target.Get())) {
        for (const Ref<Component>& component :
             std::vector(object->Components().begin(), object->Components().end())) {
            if (component && CallMethod(*component, method, handed)) return;
        }
    } else if (CallMethod(*target, method, handed)) {
        return;
    }
    LogWarning("nothing to call: " + target->GetClass().Name() + " has no method " + method);
}

void Calls::Run(const Value& eventValue) const {
    for (const Call& call : std::vector(list)) {
        try {
            call.Run(eventValue);
        } catch (...) {
            LogException("call of " + call.method, std::current_exception());
        }
    }
}

} // namespace engine
