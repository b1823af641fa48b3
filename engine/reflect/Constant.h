#pragma once

#include "engine/reflect/Value.h"

namespace engine {

// Attribute of a class: a value that is asked for by its name. It stands before the fields:
// c.With(Constant("spaceSize", 5.0f)).
class Constant {
public:
    template <class T>
    Constant(std::string name, T value) : name(std::move(name)), read([value] { return Value::Of(value); }) {}

    // Of the class or its nearest base that has one of this name; none otherwise.
    static Value Find(const Class& type, std::string_view name) {
        for (const Class* owner : type.Ancestors()) {
            for (const Constant* constant : owner->GetAttributes().All<Constant>()) {
                if (constant->name == name) return constant->read();
            }
        }
        return {};
    }

private:
    std::string name;
    std::function<Value()> read; // a Value needs its class, which may be described later
};

} // namespace engine
