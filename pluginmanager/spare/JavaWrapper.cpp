#include "pluginmanager/spare/JavaWrapper.h"

#include "engine/reflect/Registry.h"

namespace PM {

using namespace engine;

namespace {

Described* ObjectIn(const Value& reference) {
    bool isReference = reference && reference.GetClass()->Pointer().get;
    return isReference ? reference.GetClass()->Pointer().get(reference.Data()) : nullptr;
}

} // namespace

const Class& JavaWrapper::Type() const {
    const Class* type = Registry::Find(className);
    Check(type, "there is no such class");
    return *type;
}

Described& JavaWrapper::Instance() {
    if (!ObjectIn(instance)) instance = CallOn(nullptr, instanceGetter, {});
    Described* object = ObjectIn(instance);
    Check(object, "its getter gives no object");
    return *object;
}

const Field& JavaWrapper::FieldOf(const std::string& name) const {
    const Field* field = Type().FindField(name);
    Check(field, "there is no such field");
    return *field;
}

Value JavaWrapper::CallOn(Described* object, const std::string& method,
                          const std::vector<Value>& arguments) const {
    std::vector<const Class*> types;
    for (const Value& argument : arguments) types.push_back(argument.GetClass());
    const Method* found = Type().FindMethod(method, types);
    Check(found && (object || found->isStatic), "there is no such method that takes this");
    return found->call(object, arguments);
}

Value JavaWrapper::Call(const std::string& method, const std::vector<Value>& arguments) {
    Value result;
    Guarded(className + "." + method, [&] { result = CallOn(&Instance(), method, arguments); });
    return result;
}

Value JavaWrapper::CallStatic(const std::string& method, const std::vector<Value>& arguments) {
    Value result;
    Guarded(className + "." + method, [&] { result = CallOn(nullptr, method, arguments); });
    return result;
}

} // namespace PM
