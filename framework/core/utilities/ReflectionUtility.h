#pragma once

#include "engine/reflect/Describe.h"

namespace Nembrio::Utility {

// Turns class names from configuration and saves into classes. Other questions about a class are answered by
// engine::Class itself.
class ReflectionUtility {
public:
    // By full or stored name: "Ns.Name", "Ns.Name, Module".
    static const engine::Class* GetType(std::string_view fullName) {
        return engine::Registry::Find(fullName);
    }

    // The same, and also by earlier names, of arrays ("Ns.Name[], Module") and generics
    // ("Ns.Name`1[[Ns.Other, Module]], Module") too. Version, culture and key parts don't matter.
    static const engine::Class* GetTypeIncludingFormerNames(std::string_view name);

    // Another name under which a class is found. Throws std::invalid_argument when it already means another
    // class.
    static void AddFormerTypeName(const engine::Class& type, std::string_view previousName);

    static std::string StripAssemblyFullyQualifiedTypeName(std::string_view name);

    // None when there is no such class, or when it is not of the wanted kind.
    template <class T = engine::Described>
    static engine::Ref<T> CreateInstance(std::string_view name) {
        return CreateInstance<T>(GetTypeIncludingFormerNames(name));
    }
    template <class T = engine::Described>
    static engine::Ref<T> CreateInstance(const engine::Class* type) {
        return type && type->DerivesFrom<T>() ? engine::As<T>(type->Create()) : nullptr;
    }

    struct Listing {
        bool includeAbstract = false;
        bool includeInterfaces = false; // interfaces are abstract too
        bool includeBaseType = false;
        std::string module = {};                                      // empty: all
        std::vector<const engine::Class*> excludingDerivingFrom = {}; // nor these themselves
    };
    // The classes that derive from this one or implement it, in the order of the registry. Without a listing:
    // those that are neither abstract nor this class itself; remembered.
    static std::vector<const engine::Class*> GetInheritingTypes(const engine::Class& baseType,
                                                                const Listing& listing);
    static const std::vector<const engine::Class*>& GetInheritingTypes(const engine::Class& baseType);
};

} // namespace Nembrio::Utility
