#pragma once

#include "engine/reflect/Describe.h"

namespace engine {

// The colours and sizes of content/values.xml, which templates write as "$name".
class NamedValues {
public:
    // Throws when there is no such value of that type.
    template <class T>
    static T Get(std::string_view name) {
        T value{};
        if (!Assign(name, {&ClassOf<T>(), &value}))
            throw std::invalid_argument("values.xml has no such value: " + std::string(name));
        return value;
    }
    [[nodiscard]] static bool Assign(std::string_view name, Place place);
};

} // namespace engine
