#pragma once

#include "engine/base/Ref.h"

namespace engine {

// Looks at an object that others own. Reads none once the object is destroyed; calling through an empty one
// throws. It may be copied like a number, and any thread may ask whether the object lives.
template <class T>
class Handle {
public:
    constexpr Handle() = default;
    constexpr Handle(std::nullptr_t) {}
    Handle(T* pointer) : pointer(pointer) {
        if (Described* object = pointer ? ObjectOf(pointer) : nullptr) identity = object->Identity();
    }
    template <class U>
    requires std::convertible_to<U*, T*> Handle(const Ref<U>& ref)
        : pointer(ref.Get()), identity(pointer ? ref.Identity() : engine::Identity()) {}
    template <class U>
    requires(std::convertible_to<U*, T*> && !std::same_as<U, T>) Handle(const Handle<U>& other)
        : pointer(other.Get()), identity(other.Identity()) {}

    T* Get() const { return identity.Lives() ? pointer : nullptr; }
    T* operator->() const {
        if (identity.Lives()) return pointer;
        ThrowEmptyCall(typeid(T));
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return identity.Lives(); }

    engine::Identity Identity() const { return identity; }

    template <class U>
    bool operator==(const Handle<U>& other) const {
        return identity == other.Identity();
    }
    bool operator==(std::nullptr_t) const { return !Get(); }

private:
    T* pointer = nullptr;
    engine::Identity identity;
};

// The same object seen as another class or interface; none when it is not one.
template <class U, class T>
U* As(T* pointer) {
    return dynamic_cast<U*>(pointer);
}
template <class U, class T>
Handle<U> As(const Handle<T>& handle) {
    return Handle<U>(dynamic_cast<U*>(handle.Get()));
}
// Also a plain value that is shared.
template <class U, class T>
Ref<U> As(const Ref<T>& ref) {
    if constexpr (std::is_polymorphic_v<U>) {
        return Ref<U>(dynamic_cast<U*>(ref.Get()), ref.Object());
    } else {
        return ValueIn<U>(ref.Object());
    }
}

} // namespace engine

template <class T>
struct std::hash<engine::Handle<T>> {
    std::size_t operator()(const engine::Handle<T>& handle) const noexcept {
        return std::hash<engine::Identity>()(handle.Identity());
    }
};
