#pragma once

#include "engine/base/Handle.h"
#include "engine/base/OrderedMap.h"
#include "engine/reflect/Registry.h"

#include <array>

namespace engine {

// The value operations of a C++ type.
template <class T>
constexpr ValueOperations OperationsOf() {
    ValueOperations operations;
    operations.size = sizeof(T);
    operations.alignment = alignof(T);
    operations.construct = [](void* place) { new (place) T(); };
    if constexpr (!std::is_trivially_copyable_v<T>) {
        operations.copy = [](void* place, const void* from) { new (place) T(*static_cast<const T*>(from)); };
        operations.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
    }
    if constexpr (std::is_floating_point_v<T>) {
        operations.equal = [](const void* a, const void* b) {
            T x = *static_cast<const T*>(a), y = *static_cast<const T*>(b);
            return x == y || (x != x && y != y);
        };
        operations.hash = [](const void* value) {
            T x = *static_cast<const T*>(value);
            return x != x ? std::size_t(0x7ff8) : std::hash<T>()(x);
        };
    } else if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>) {
        operations.equal = [](const void* a, const void* b) {
            return *static_cast<const T*>(a) == *static_cast<const T*>(b);
        };
        operations.hash = [](const void* value) { return std::hash<T>()(*static_cast<const T*>(value)); };
    }
    return operations;
}

// None for types that can't be copied.
template <class T>
inline constexpr ValueOperations valueOperations = {};
template <class T>
requires std::copyable<T> && std::default_initializable<T>
inline constexpr ValueOperations valueOperations<T> = OperationsOf<T>();

// The description of containers and pointers follows from that of their element.
template <class T>
struct GenericClass;

template <class T>
concept Generic = requires {
    GenericClass<T>::genericName;
};

template <class T>
struct GenericBase {
    static const Class& Get() {
        static const Class& record = Registry::MakeGeneric(
            GenericClass<T>::kind, GenericClass<T>::genericName, valueOperations<T>, &GenericClass<T>::Fill);
        return record;
    }
};

template <class E>
struct GenericClass<std::vector<E>> : GenericBase<std::vector<E>> {
    static_assert(!std::is_same_v<E, bool>, "its items have no address; use std::vector<std::uint8_t>");
    using List = std::vector<E>;
    static constexpr const char* genericName = "list`1";
    static constexpr Kind kind = Kind::List;
    static void Fill(Class& c) {
        c.element = &ClassOf<E>();
        c.container.size = [](const void* list) { return static_cast<const List*>(list)->size(); };
        c.container.at = [](void* list, std::size_t i) -> void* { return &(*static_cast<List*>(list))[i]; };
        c.container.resize = [](void* list, std::size_t size) { static_cast<List*>(list)->resize(size); };
        c.container.erase = [](void* list, std::size_t i) {
            static_cast<List*>(list)->erase(static_cast<List*>(list)->begin() + i);
        };
        c.container.clear = [](void* list) { static_cast<List*>(list)->clear(); };
    }
};

template <class E, std::size_t n>
struct GenericClass<std::array<E, n>> : GenericBase<std::array<E, n>> {
    static constexpr const char* genericName = "[]";
    static constexpr Kind kind = Kind::Array;
    static void Fill(Class& c) {
        c.element = &ClassOf<E>();
        c.container.size = [](const void*) { return n; };
        c.container.at = [](void* array, std::size_t i) -> void* {
            return &(*static_cast<std::array<E, n>*>(array))[i];
        };
    }
};

template <class K, class V>
struct GenericClass<OrderedMap<K, V>> : GenericBase<OrderedMap<K, V>> {
    using Map = OrderedMap<K, V>;
    static constexpr const char* genericName = "map`2";
    static constexpr Kind kind = Kind::Map;
    static void Fill(Class& c) {
        c.key = &ClassOf<K>();
        c.element = &ClassOf<V>();
        c.container.size = [](const void* map) { return static_cast<const Map*>(map)->Size(); };
        c.container.clear = [](void* map) { static_cast<Map*>(map)->Clear(); };
        c.container.find = [](void* map, const void* key) -> void* {
            return static_cast<Map*>(map)->Find(*static_cast<const K*>(key));
        };
        c.container.insert = [](void* map, const void* key) -> void* {
            return &(*static_cast<Map*>(map))[*static_cast<const K*>(key)];
        };
        c.container.eraseKey = [](void* map, const void* key) {
            static_cast<Map*>(map)->Erase(*static_cast<const K*>(key));
        };
        c.container.visit = [](void* map, const std::function<void(const void*, void*)>& visitor) {
            for (auto& [key, value] : *static_cast<Map*>(map)) visitor(&key, &value);
        };
    }
};

template <class E>
struct GenericClass<std::optional<E>> : GenericBase<std::optional<E>> {
    using Optional = std::optional<E>;
    static constexpr const char* genericName = "optional`1";
    static constexpr Kind kind = Kind::Optional;
    static void Fill(Class& c) {
        c.element = &ClassOf<E>();
        c.container.size = [](const void* value) {
            return static_cast<const Optional*>(value)->has_value() ? std::size_t(1) : std::size_t(0);
        };
        c.container.at = [](void* value, std::size_t) -> void* { return &**static_cast<Optional*>(value); };
        c.container.insert = [](void* value, const void*) -> void* {
            auto& optional = *static_cast<Optional*>(value);
            return optional ? &*optional : &optional.emplace();
        };
        c.container.clear = [](void* value) { static_cast<Optional*>(value)->reset(); };
    }
};

// What Ref and Handle have in common.
template <class Pointer, class E>
void FillPointer(Class& c) {
    c.element = &ClassOf<E>();
    c.pointer.get = [](const void* pointer) -> Described* {
        const auto& typed = *static_cast<const Pointer*>(pointer);
        if constexpr (std::is_same_v<Pointer, Ref<E>>) {
            return typed.Object();
        } else if constexpr (std::is_polymorphic_v<E>) {
            return ObjectOf(typed.Get());
        } else {
            return nullptr;
        }
    };
    c.pointer.set = [](void* pointer, Described* object) {
        auto& typed = *static_cast<Pointer*>(pointer);
        if (!object) {
            typed = nullptr;
            return true;
        }
        if constexpr (std::is_polymorphic_v<E>) {
            E* fitting = dynamic_cast<E*>(object);
            if (fitting) typed = Pointer(fitting);
            return fitting != nullptr;
        } else {
            Ref<E> value = ValueIn<E>(object);
            if constexpr (std::is_same_v<Pointer, Ref<E>>) {
                if (value) typed = value;
            }
            return bool(value);
        }
    };
    c.values.equal = [](const void* a, const void* b) {
        return *static_cast<const Pointer*>(a) == *static_cast<const Pointer*>(b);
    };
    c.values.hash = [](const void* pointer) {
        return std::hash<Pointer>()(*static_cast<const Pointer*>(pointer));
    };
}

template <class E>
struct GenericClass<Ref<E>> : GenericBase<Ref<E>> {
    static constexpr const char* genericName = "ref`1";
    static constexpr Kind kind = Kind::Reference;
    static void Fill(Class& c) { FillPointer<Ref<E>, E>(c); }
};

template <class E>
struct GenericClass<Handle<E>> : GenericBase<Handle<E>> {
    static constexpr const char* genericName = "handle`1";
    static constexpr Kind kind = Kind::Handle;
    static void Fill(Class& c) { FillPointer<Handle<E>, E>(c); }
};

template <class T>
struct ClassRecord {
    static inline constinit Class value;
};

// The run-time description of a C++ type. There is one record per type; DESCRIBE fills it.
template <class T>
const Class& ClassOf() {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (Generic<Plain>) {
        return GenericClass<Plain>::Get();
    } else {
        return ClassRecord<Plain>::value;
    }
}

} // namespace engine
