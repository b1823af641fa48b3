/*
 * Lets data name a method and have it called: a Call holds the target or class, the method's name
 * and what to hand over. While reading XML, ReadCall fills a Call and CheckMethod reports a method
 * that cannot be found. Call::Run looks the method up again by name, on the target and then on its
 * components, and CallMethod picks the overload. Fitted converts the argument for both the check
 * and the call, so the two agree on which types fit.
 */
#include "engine/scene/Calls.h"

#include "engine/base/Guarded.h"
#include "engine/base/Log.h"
#include "engine/scene/XmlFields.h"

namespace engine {

namespace {

// A method that takes an object gets it as the pointer that it wants.
Value Fitted(const Value& argument, const Class& wanted) {
    if (argument.GetClass() == &wanted) return argument;
    // Different classes fit only when both are kinds of pointer; a number is not converted to
    // another type of number. An empty value means that there is no fit.
    if (!argument.GetClass()->Pointer().get || !wanted.Pointer().set) return {};
    Value fitted(wanted);
    Described* object = argument.GetClass()->Pointer().get(argument.Data());
    // The object itself is tried first. If it is a scene object and the method wants a component,
    // the object's component of that class is handed over, so a method that takes a camera can be
    // given the object that carries one.
    if (wanted.Pointer().set(fitted.Data(), object)) return fitted;
    auto* sceneObject = dynamic_cast<SceneObject*>(object);
    Component* component = sceneObject ? sceneObject->Get(*wanted.Element()) : nullptr;
    return component && wanted.Pointer().set(fitted.Data(), component) ? fitted : Value();
}

// Methods with one parameter are tried first, in their listed order, and the first that the
// argument fits is called. After that the method without parameters serves, and the argument is
// dropped. Without an object only static methods count.
bool CallMethod(const Class& type, Described* object, std::string_view name, const Value& argument) {
    for (const Method& method : type.Methods()) {
        if (!argument || method.name != name || method.parameters.size() != 1) continue;
        if (!object && !method.isStatic) continue;
        Value fitted = Fitted(argument, *method.parameters[0]);
        if (!fitted) continue;
        method.call(object, {&fitted, 1});
        return true;
    }
    const Method* method = type.FindMethod(name, {});
    if (!method || (!object && !method->isStatic)) return false;
    method->call(object, {});
    return true;
}

bool Takes(const Class& type, const Call& call) {
    return std::ranges::any_of(type.Methods(), [&](const Method& method) {
        if (method.name != call.method || (call.type && !method.isStatic)) return false;
        // A method without parameters takes any call, as CallMethod falls back to it.
        if (method.parameters.size() != 1) return method.parameters.empty();
        // An event's value is not known yet while reading, and an object's components are not
        // looked at here, so for these the name and the single parameter are enough. Only a fixed
        // argument is checked by type.
        return call.passes || call.object || (call.argument && Fitted(call.argument, *method.parameters[0]));
    });
}

void CheckMethod(const XmlFields& fields, const XmlNode& element, const Call& call) {
    const Class* type = call.type ? call.type : call.target ? &call.target->GetClass() : nullptr;
    // With neither a class nor a target there is nothing to check against, and the call is let
    // through.
    if (!type || Takes(*type, call)) return;
    auto* object = call.type ? nullptr : dynamic_cast<SceneObject*>(call.target.Get());
    auto takes = [&](const Ref<Component>& component) { return Takes(component->GetClass(), call); };
    // Mirrors the search in Call::Run: the components of a target object count as well as the
    // object.
    if (object && std::ranges::any_of(object->Components(), takes)) return;
    fields.Fail(element, (object ? object->Name() : type->Name()) + " has no method " + call.method);
}

void ReadCall(XmlFields& fields, const XmlNode& element, void* value) {
    Call& call = *static_cast<Call*>(value);
    for (const XmlAttribute& attribute : element.attributes) {
        auto read = [&](auto& field) {
            fields.ReadText(element, attribute.name, attribute.value, {&ClassOf<decltype(field)>(), &field});
        };
        if (attribute.name == "target") {
            read(call.target);
        } else if (attribute.name == "class") {
            read(call.type);
        } else if (attribute.name == "method") {
            read(call.method);
        } else if (attribute.name == "passes") {
            read(call.passes);
        } else if (attribute.name == "object") {
            // An attribute with none of the fixed names is taken as the name of a class that can
            // be read from text, and its value becomes the argument of that class.
            read(call.object);
        } else if (const Class* type = Registry::Find(attribute.name); type && type->Values().fromText) {
            call.argument = Value(*type);
            fields.ReadText(element, attribute.name, attribute.value, call.argument.AsPlace());
        } else {
            fields.Fail(element, "a call has no " + attribute.name);
        }
    }
    // Has to wait for all attributes, since they may come in any order.
    CheckMethod(fields, element, call);
}

void WriteCall(XmlFields& fields, XmlNode& element, const void* value) {
    const Call& call = *static_cast<const Call*>(value);
    auto write = [&](const std::string& name, const Class& type, const void* data) {
        std::string text;
        if (fields.WriteText(type, data, text)) element.SetAttribute(name, text);
    };
    if (call.target) write("target", ClassOf<Handle<Described>>(), &call.target);
    if (call.type) element.SetAttribute("class", call.type->Name());
    element.SetAttribute("method", call.method);
    if (call.passes) element.SetAttribute("passes", "true");
    if (call.object) write("object", ClassOf<Handle<SceneObject>>(), &call.object);
    // The class name serves as the attribute's name, which is how ReadCall finds the type again.
    if (call.argument)
        write(call.argument.GetClass()->Name(), *call.argument.GetClass(), call.argument.Data());
}

} // namespace

DESCRIBE(Call) {
    // The XML goes through ReadCall and WriteCall because the argument's attribute is named after
    // its type, which a fixed list of fields cannot express.
    c.Name("Call").With(XmlForm{ReadCall, WriteCall});
    c.FIELD(target).FIELD(method).FIELD(object).FIELD(passes);
}

DESCRIBE(Calls) {
    c.Name("Calls").FIELD(list);
}

bool CallMethod(Described& object, std::string_view method, const Value& argument) {
    return CallMethod(object.GetClass(), &object, method, argument);
}

void Call::Run(const Value& eventValue) const {
    // The event's value comes before the object, and the object before the fixed argument.
    Value handed = passes ? eventValue : object ? Value::Of(object) : argument;
    // A class takes precedence over a target: the method is called without an object, so it must
    // be static.
    if (type) {
        if (!CallMethod(*type, nullptr, method, handed))
            LogWarning(type->Name() + " has no method " + method);
        return;
    }
    if (!target) return LogWarning("a call of " + method + " has lost its target");
    if (CallMethod(*target, method, handed)) return;
    if (auto* targetObject = dynamic_cast<SceneObject*>(target.Get())) {
        // The first component that takes the call ends the search; the ones after it are not
        // asked.
        for (std::size_t i = 0; i < targetObject->Components().size(); ++i) {
            if (CallMethod(*targetObject->Components()[i], method, handed)) return;
        }
    }
    LogWarning(target->GetClass().Name() + " has no method " + method);
}

void Calls::Run(const Value& eventValue) const {
    // Goes through a copy, so a method that adds or removes calls does not disturb the round that
    // is running.
    for (const Call& call : std::vector(list))
        Guarded("call of " + call.method, [&] { call.Run(eventValue); });
}

} // namespace engine
