#pragma once

#include "engine/base/Described.h"
#include "engine/base/Ref.h"

#include <any>
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Value;

// What a class is made of, as far as those need to know who walk its values.
enum class Kind {
    Unknown,     // not described yet
    Simple,      // a number, a text, a date: read and written as one text
    Enumeration, // named int32 values
    Record,      // a plain struct with described fields
    Object,      // derives from Described
    Interface,   // abstract, reached by cast
    List,        // std::vector
    Array,       // std::array
    Map,         // OrderedMap
    Optional,    // std::optional
    Reference,   // Ref
    Handle,      // Handle
};

// Any values attached to a class, a field or a method, asked for by their type. Upper rooms keep here what
// only they understand.
class Attributes {
public:
    template <class A>
    void Add(A attribute) {
        values.push_back(std::move(attribute));
    }
    // The last one of this type, or none.
    template <class A>
    const A* Find() const {
        for (std::size_t i = values.size(); i-- > 0;) {
            if (const A* found = std::any_cast<A>(&values[i])) return found;
        }
        return nullptr;
    }
    template <class A>
    std::vector<const A*> All() const {
        std::vector<const A*> found;
        for (const std::any& value : values) {
            if (const A* attribute = std::any_cast<A>(&value)) found.push_back(attribute);
        }
        return found;
    }

private:
    std::vector<std::any> values;
};

// One field of a class. `offset` counts from Described::Data, or from the start of a record.
struct Field {
    std::string name;
    std::vector<std::string> formerNames;
    const Class* type = nullptr;
    const Class* owner = nullptr; // the class that describes it
    std::size_t offset = 0;
    bool isPublic = true;
    bool isStored = true; // saved, and set by templates
    bool isReadOnly = false;
    Attributes attributes;

    void* At(void* data) const { return static_cast<std::byte*>(data) + offset; }
    const void* At(const void* data) const { return static_cast<const std::byte*>(data) + offset; }
    Value Read(const void* data) const;
    // False when the value is of another class or the field is read only.
    bool Write(void* data, const Value& value) const;
    bool IsCalled(std::string_view wanted) const;
};

// One method that can be called by its name.
struct Method {
    std::string name;
    const Class* owner = nullptr;
    std::vector<const Class*> parameters;
    const Class* result = nullptr; // none for void
    bool isStatic = false;
    std::function<Value(Described* object, std::span<const Value> arguments)> call;
    Attributes attributes;
};

struct EnumerationMember {
    std::string name;
    std::int32_t value;
};

// How values of a class are handled in memory. Objects have none of these.
struct ValueOperations {
    std::size_t size = 0;
    std::size_t alignment = 0;
    void (*construct)(void* place) = nullptr;
    void (*copy)(void* place, const void* from) = nullptr; // constructs; none: the bytes are copied
    void (*destroy)(void* value) = nullptr;                // none: nothing to do
    bool (*equal)(const void* a, const void* b) = nullptr; // NaN equals itself
    std::size_t (*hash)(const void* value) = nullptr;
    std::string (*toText)(const void* value) = nullptr;
    bool (*fromText)(std::string_view text, void* value) = nullptr; // false: unreadable, value untouched

    void Copy(void* place, const void* from) const; // constructs
    void Assign(void* to, const void* from) const noexcept;
    void Destroy(void* value) const;
};

// Lists, arrays, maps and optionals; what a kind cannot do is none.
struct ContainerOperations {
    std::size_t (*size)(const void* container) = nullptr;
    void (*clear)(void* container) = nullptr;
    void* (*at)(void* container, std::size_t index) = nullptr; // lists, arrays, optionals
    void (*resize)(void* list, std::size_t size) = nullptr;
    void (*erase)(void* list, std::size_t index) = nullptr;
    void* (*find)(void* map, const void* key) = nullptr;         // the value, none when absent
    void* (*insert)(void* container, const void* key) = nullptr; // present or new value of a map or optional
    void (*eraseKey)(void* map, const void* key) = nullptr;
    // In order.
    void (*visit)(void* map, const std::function<void(const void* key, void* value)>& visitor) = nullptr;
};

// Ref and Handle.
struct PointerOperations {
    Described* (*get)(const void* pointer) = nullptr;
    bool (*set)(void* pointer, Described* object) = nullptr; // false when the object is of another class
};

// The run-time description of a class: its names, bases, fields and methods. There is one record per class,
// filled by DESCRIBE before anything else runs.
class Class {
public:
    constexpr Class() = default;
    Class(const Class&) = delete;
    ~Class();

    const std::string& Name() const { return name; } // "Kordyn.Wheel", nested "Kordyn.Car/Door"
    std::string_view ShortName() const;              // "Wheel"
    const std::string& Module() const { return module; }
    const std::string& Room() const { return room; } // the folder of its description
    std::string StoredName() const;                  // "Kordyn.Wheel, Kordyn"

    Kind GetKind() const { return kind; }
    bool IsAbstract() const { return isAbstract; }
    bool IsObject() const { return kind == Kind::Object; }
    bool IsInterface() const { return kind == Kind::Interface; }
    bool IsValue() const { return values.size > 0; } // can be made, copied and held by a Value
    bool IsEnumeration() const { return kind == Kind::Enumeration; }

    const std::vector<const Class*>& Bases() const { return bases; } // direct ones, interfaces among them
    const std::vector<const Class*>& Ancestors() const { return ancestors; } // all of them, itself first
    bool DerivesFrom(const Class& base) const;                               // also true for the class itself
    template <class T>
    bool DerivesFrom() const {
        return DerivesFrom(ClassOf<T>());
    }

    // Own fields first, in their order, then those of the bases.
    const std::vector<Field>& Fields() const { return fields; }
    const Field* FindField(std::string_view name) const; // also by a former name
    const std::vector<Method>& Methods() const { return methods; }
    // The method that takes exactly these parameters; own ones before those of the bases.
    const Method* FindMethod(std::string_view name, std::span<const Class* const> parameters) const;

    const std::vector<EnumerationMember>& Members() const { return members; }
    const EnumerationMember* FindMember(std::string_view name, bool ignoreCase = false) const;
    const EnumerationMember* FindMember(std::int32_t value) const;

    const Attributes& GetAttributes() const { return attributes; }

    // A new object of this class; none for abstract classes and those without a plain constructor.
    Ref<Described> Create() const { return create ? create() : nullptr; }
    bool IsCreatable() const { return create != nullptr; }

    // What lists, arrays, maps and optionals hold; the target of Ref and Handle.
    const Class* Element() const { return element; }
    const Class* Key() const { return key; } // of maps
    const ValueOperations& Values() const { return values; }
    const ContainerOperations& Container() const { return container; }
    const PointerOperations& Pointer() const { return pointer; }

private:
    template <class T>
    friend class Describer;
    template <class T>
    friend struct GenericClass;
    template <class T>
    friend struct GenericBase;
    template <class Pointer, class E>
    friend void FillPointer(Class& c);
    friend class ClassWriter;
    friend class Registry;

    std::string name;
    std::string module;
    std::string room;
    std::vector<std::string> formerNames;
    Kind kind = Kind::Unknown;
    bool isAbstract = false;
    std::vector<const Class*> bases;
    std::vector<std::size_t> baseOffsets;
    std::vector<const Class*> ancestors; // all of them, itself included
    std::vector<Field> fields;
    std::vector<Method> methods;
    std::vector<EnumerationMember> members;
    Attributes attributes;
    Ref<Described> (*create)() = nullptr;
    const Class* element = nullptr;
    const Class* key = nullptr;
    const char* genericName = nullptr;
    ValueOperations values;
    ContainerOperations container;
    PointerOperations pointer;
};

} // namespace engine
