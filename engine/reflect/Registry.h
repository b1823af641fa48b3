#pragma once

#include "engine/base/Handle.h"
#include "engine/reflect/Class.h"

#include <typeinfo>

namespace engine {

// All described classes of the program, in an order that every build shares: by room, then by full name.
class Registry {
public:
    // Runs every DESCRIBE. `main` calls it before any other thread starts; later calls do nothing.
    static void DescribeAll();

    static const std::vector<const Class*>& Classes();
    // Lists, maps and other generics that the program uses, by stored name.
    static std::vector<const Class*> Generics();

    // By full, stored or former name. Lists, maps and other generics are found as soon as code that uses them
    // is part of the program and ClassOf was asked for them.
    static const Class* Find(std::string_view name);
    // By short name, when only one class has it.
    static const Class* FindShort(std::string_view shortName);
    // By any of these, as people write them.
    static const Class* FindAny(std::string_view name);

    // Those that can be created and derive from the base or carry the interface.
    static std::vector<const Class*> CreatableFrom(const Class& base);
    // A new object by its class's name; none unless it fits the wanted base.
    static Ref<Described> Create(std::string_view name, const Class& base);
    template <class T>
    static Ref<T> Create(std::string_view name) {
        return As<T>(Create(name, ClassOf<T>()));
    }

    // Another name under which the class is found. Only a second class for one name is refused.
    static bool AddFormerName(std::string_view name, const Class& described);

    // Classes below this folder whose name begins with this first part (any, when empty) are stored under the
    // module.
    static bool AddModule(std::string folder, std::string firstPart, std::string module);

private:
    friend struct Noted;
    template <class T>
    friend struct GenericBase;
    using Fill = void (*)(Class& record);

    static void Note(Class& record, const std::type_info& type, const char* file, Fill fill);
    static const Class& MakeGeneric(Kind kind, const char* genericName, const ValueOperations& values,
                                    Fill fill);
    static void Complete(Class& record);
    // Puts the name together from those of the elements, as soon as these are known.
    static void NameGeneric(Class& record);
};

} // namespace engine
