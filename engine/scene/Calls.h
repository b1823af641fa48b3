#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

// Calls the described method of this name that takes the argument, or else the one that takes none. False
// when there is neither.
bool CallMethod(Described& object, std::string_view method, const Value& argument);

// One call of a described method, as a template names it: <call target="Lamp/Bulb" method="Light" int="2"/>.
// The argument's attribute is a class: int, float, bool, string, or object with the path of an object.
struct Call {
    Handle<Described> target; // an object or a component; an object means the first component with the method
    const Class* type = nullptr; // of a static method, instead of the target
    std::string method;
    Value argument;             // none: no argument
    Handle<SceneObject> object; // as the argument
    bool passes = false;        // hands on the value of the event instead

    void Run(const Value& eventValue = {}) const; // a missing target or method is one warning
};

// A field that designers fill with calls. They run in order; one that fails does not keep back the others.
struct Calls {
    std::vector<Call> list;

    void Run(const Value& eventValue = {}) const;
};

} // namespace engine
