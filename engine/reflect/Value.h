#pragma once

#include "engine/reflect/Class.h"

#include <cstddef>
#include <new>

namespace engine {

// Equality, hash and text of values whose class is known only at run time. Texts compare by content,
// references by identity, not-a-number equals itself.
bool EqualValues(const Class& type, const void* a, const void* b);
std::size_t HashValue(const Class& type, const void* value);
std::string TextOfValue(const Class& type, const void* value);

// The number behind a value of an enumeration, whatever its width.
std::int32_t ReadEnumeration(const Class& type, const void* value);
void WriteEnumeration(const Class& type, void* value, std::int32_t number);

// A value somewhere in memory, seen through its class. Walks from there into fields, items and entries.
struct Place {
    const Class* type = nullptr;
    void* data = nullptr;

    explicit operator bool() const { return data != nullptr; }
    template <class T>
    T* As() const {
        return data && type == &ClassOf<T>() ? static_cast<T*>(data) : nullptr;
    }

    // Through references and filled optionals to what they hold; none when empty.
    Place Inside() const;
    Place Member(std::string_view field) const;
    // An item of a list or array. A list grows by new items when asked to.
    Place Item(std::size_t index, bool grow = false) const;
    // The value under a key given as text; added when asked to.
    Place Entry(std::string_view key, bool add = false) const;
    std::size_t Size() const; // of lists, arrays and maps

    bool Assign(const Value& value) const;
    bool AssignText(std::string_view text) const;
};

// A value, or an object with its run-time class.
template <class T>
Place PlaceOf(const T& value) {
    if constexpr (std::is_base_of_v<Described, T>) {
        return {&value.GetClass(), const_cast<T&>(value).Data()};
    } else {
        return {&ClassOf<T>(), const_cast<T*>(&value)};
    }
}

// Holds one value of any described class, or none.
class Value {
public:
    Value() = default;
    explicit Value(const Class& type) : Value(type, nullptr) {} // the class's default
    Value(const Class& type, const void* from);
    Value(const Value& other) : Value() { *this = other; }
    Value(Value&& other) noexcept : Value() { *this = std::move(other); }
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value() { Clear(); }

    template <class T>
    static Value Of(const T& value) {
        return Value(ClassOf<T>(), &value);
    }
    // The class's default, to be held by Ref.
    static Ref<Described> Share(const Class& type);
    // Reads a text as a value of this class; none when it does not read as one.
    static Value FromText(const Class& type, std::string_view text);

    void Clear();
    bool IsNone() const { return !type; }
    explicit operator bool() const { return type != nullptr; }
    const Class* GetClass() const { return type; }
    void* Data() { return type ? data : nullptr; }
    const void* Data() const { return type ? data : nullptr; }
    Place AsPlace() { return {type, Data()}; }

    template <class T>
    const T* TryGet() const {
        return type == &ClassOf<T>() ? static_cast<const T*>(data) : nullptr;
    }
    template <class T>
    const T& Get() const {
        if (const T* value = TryGet<T>()) return *value;
        ThrowWrongClass(ClassOf<T>());
    }

    bool operator==(const Value& other) const;
    std::size_t Hash() const;
    std::string ToText() const; // empty for none

private:
    [[noreturn]] void ThrowWrongClass(const Class& wanted) const;
    bool IsSmall() const { return data == small; }

    const Class* type = nullptr;
    void* data = nullptr;
    alignas(std::max_align_t) std::byte small[32];
};

} // namespace engine

template <>
struct std::hash<engine::Value> {
    std::size_t operator()(const engine::Value& value) const noexcept { return value.Hash(); }
};
