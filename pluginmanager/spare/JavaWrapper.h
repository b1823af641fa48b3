#pragma once

#include "engine/base/Check.h"
#include "engine/base/Guarded.h"
#include "engine/reflect/Value.h"

namespace PM {

// Reaches the one object of a described class by names alone: a static method of the class gives it. Nothing
// here throws; what fails is logged, and answers a default.
class JavaWrapper {
public:
    JavaWrapper(std::string className, std::string instanceGetter)
        : className(std::move(className)), instanceGetter(std::move(instanceGetter)) {}

    engine::Value Call(const std::string& method, const std::vector<engine::Value>& arguments = {});
    engine::Value CallStatic(const std::string& method, const std::vector<engine::Value>& arguments = {});

    template <class T>
    T Get(const std::string& field) {
        T value{};
        engine::Guarded(className + "." + field,
                        [&] { value = FieldOf(field).Read(Instance().Data()).template Get<T>(); });
        return value;
    }
    template <class T>
    void Set(const std::string& field, const T& value) {
        engine::Guarded(className + "." + field, [&] {
            bool isWritten = FieldOf(field).Write(Instance().Data(), engine::Value::Of(value));
            engine::Check(isWritten, "the field does not take this value");
        });
    }

private:
    const engine::Class& Type() const;
    engine::Described& Instance(); // asked for until there is one
    const engine::Field& FieldOf(const std::string& name) const;
    engine::Value CallOn(engine::Described* object, const std::string& method,
                         const std::vector<engine::Value>& arguments) const;

    std::string className;
    std::string instanceGetter;
    engine::Value instance; // what the getter has answered: a Ref or Handle
};

} // namespace PM
