#pragma once

#include "engine/base/Described.h"

#include <compare>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

template <class T>
const Class& ClassOf();

[[noreturn]] void ThrowEmptyCall(const std::type_info& type);

// A plain value that is shared by Ref: a list, a map, a record.
template <class T>
class SharedValue final : public Described {
public:
    template <class... A>
    explicit SharedValue(A&&... arguments) : value(std::forward<A>(arguments)...) {}
    const Class& GetClass() const override { return ClassOf<T>(); }
    void* Data() override { return &value; }

    T value;
};

// The described object behind a pointer, also behind one to an interface.
template <class T>
Described* ObjectOf(T* pointer) {
    using Plain = std::remove_cv_t<T>;
    if constexpr (std::is_base_of_v<Described, Plain>) {
        return const_cast<Plain*>(pointer);
    } else {
        static_assert(std::is_polymorphic_v<Plain>,
                      "a plain value is shared through Make, not by its address");
        return pointer ? dynamic_cast<Described*>(const_cast<Plain*>(pointer)) : nullptr;
    }
}

// Shares the ownership of a described object or of a plain value made by Make. Reads none once the object is
// destroyed; calling through an empty one throws.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(T* pointer) : Ref(pointer, ObjectOf(pointer)) {}
    Ref(T* pointer, Described* object) : pointer(pointer), object(pointer ? object : nullptr) { Hold(); }
    Ref(const Ref& other) : pointer(other.pointer), object(other.object) { Hold(); }
    Ref(Ref&& other) noexcept
        : pointer(std::exchange(other.pointer, nullptr)), object(std::exchange(other.object, nullptr)) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ref<U>& other)
        : pointer(other.pointer), object(other.object) {
        Hold();
    }
    ~Ref() {
        if (object) Lifetime::Release(*object);
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(pointer, other.pointer);
        std::swap(object, other.object);
        return *this;
    }

    T* Get() const { return object && !object->IsDestroyed() ? pointer : nullptr; }
    T* operator->() const {
        if (T* live = Get()) return live;
        ThrowEmptyCall(typeid(T));
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }

    Described* Object() const { return object && !object->IsDestroyed() ? object : nullptr; }
    engine::Identity Identity() const { return object ? object->Identity() : engine::Identity(); }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return Identity() == other.Identity();
    }
    bool operator==(std::nullptr_t) const { return !Get(); }

private:
    template <class U>
    friend class Ref;

    void Hold() {
        if (object) Lifetime::Hold(*object);
    }

    T* pointer = nullptr;
    Described* object = nullptr;
};

// Makes an object, or a shared plain value, that lives as long as somebody holds it.
template <class T, class... A>
Ref<T> Make(A&&... arguments) {
    if constexpr (std::is_base_of_v<Described, T>) {
        auto* object = new T(std::forward<A>(arguments)...);
        Lifetime::Count(*object);
        return Ref<T>(object, object);
    } else {
        auto* box = new SharedValue<T>(std::forward<A>(arguments)...);
        Lifetime::Count(*box);
        return Ref<T>(&box->value, box);
    }
}

// The plain value that this object shares; none when it shares none of this type.
template <class T>
Ref<T> ValueIn(Described* object) {
    bool fits = object && &object->GetClass() == &ClassOf<T>();
    return fits ? Ref<T>(static_cast<T*>(object->Data()), object) : nullptr;
}

} // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
    std::size_t operator()(const engine::Ref<T>& ref) const noexcept {
        return std::hash<engine::Identity>()(ref.Identity());
    }
};
