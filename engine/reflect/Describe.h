#pragma once

#include "engine/reflect/ClassWriter.h"
#include "engine/reflect/Generic.h"
#include "engine/reflect/Registry.h"
#include "engine/reflect/Value.h"

// Stands first in a class that derives from engine::Described and gives it its run-time class. A class with
// DESCRIBED and without a DESCRIBE in its .cpp does not link.
#define DESCRIBED(T)                                                          \
public:                                                                       \
    using DescribedSelf = T;                                                  \
    const ::engine::Class& GetClass() const override {                        \
        return ::engine::ClassOf<T>();                                        \
    }                                                                         \
                                                                              \
private:                                                                      \
    friend void DescribeInto(::engine::Describer<T>& c);                      \
    [[gnu::used]] static void RequireDescription(::engine::Describer<T>& c) { \
        DescribeInto(c);                                                      \
    }

// Describes a class, a plain struct, an interface or an enumeration; stands in its .cpp, in its own
// namespace. Inside, `c` is an engine::Describer.
#define DESCRIBE(T) DESCRIBE_NUMBERED(T, __COUNTER__)
#define DESCRIBE_NUMBERED(T, number) DESCRIBE_JOINED(T, number)
#define DESCRIBE_JOINED(T, number) DESCRIBE_NAMED(T, noted##number)
#define DESCRIBE_NAMED(T, variable)                                                              \
    void DescribeInto(::engine::Describer<T>& c);                                                \
    [[maybe_unused]] static const ::engine::Noted variable(                                      \
        __FILE__, typeid(T), ::engine::ClassRecord<T>::value, &::engine::Fill<T, DescribeInto>); \
    void DescribeInto([[maybe_unused]] ::engine::Describer<T>& c)

#define FIELD(member) Field(#member, &std::remove_cvref_t<decltype(c)>::Type::member)
#define METHOD(method) Method(#method, &std::remove_cvref_t<decltype(c)>::Type::method)
#define VALUE(member) Member(#member, std::remove_cvref_t<decltype(c)>::Type::member)

namespace engine {

// Place of a component among others when hooks are called: lower goes first. Without a hook it counts for
// all.
struct CallOrder {
    std::optional<int> hook;
    int order = 0;
};

// Collects what DESCRIBE says about one class. Attributes, former names and marks go to whatever was
// described last: the class itself, then each field or method.
template <class T>
class Describer {
public:
    using Type = T;

    explicit Describer(Class& record) : record(record), writer(record) {
        if constexpr (std::is_base_of_v<Described, T>) {
            record.kind = Kind::Object;
            record.isAbstract = std::is_abstract_v<T>;
            if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>) {
                record.create = []() -> Ref<Described> { return Make<T>(); };
            }
        } else if constexpr (std::is_enum_v<T>) {
            static_assert(sizeof(T) <= sizeof(std::int32_t));
            record.kind = Kind::Enumeration;
            record.values = valueOperations<T>;
        } else if constexpr (std::is_abstract_v<T>) {
            record.kind = Kind::Interface;
            record.isAbstract = true;
        } else {
            record.kind = Kind::Record;
            record.values = valueOperations<T>;
        }
    }

    // Full name; without it the C++ name counts.
    Describer& Name(std::string_view name) {
        writer.SetName(name);
        return *this;
    }

    // Direct bases and interfaces, each described on its own.
    template <class... B>
    Describer& Base() {
        (AddBase<B>(), ...);
        return *this;
    }

    template <class M, class O>
    Describer& Field(const char* name, M O::*member) {
        M T::*own = member;
        std::ptrdiff_t offset; // what a pointer to a data member is made of
        static_assert(sizeof(own) == sizeof(offset));
        std::memcpy(&offset, &own, sizeof(offset));
        writer.AddField(name, ClassOf<M>(), std::size_t(offset));
        return *this;
    }

    template <class R, class O, class... P>
    Describer& Method(const char* name, R (O::*method)(P...)) {
        return AddMethod<R, P...>(name, [method](T& object, P... arguments) -> R {
            return (object.*method)(static_cast<P>(arguments)...);
        });
    }
    template <class R, class O, class... P>
    Describer& Method(const char* name, R (O::*method)(P...) const) {
        return AddMethod<R, P...>(name, [method](T& object, P... arguments) -> R {
            return (object.*method)(static_cast<P>(arguments)...);
        });
    }
    template <class R, class... P>
    Describer& Method(const char* name, R (*function)(P...)) {
        NewMethod<R, P...>(name, true).call = [function](Described*, std::span<const Value> arguments) {
            return Call<R, P...>(function, arguments, std::index_sequence_for<P...>());
        };
        return *this;
    }

    Describer& Member(const char* name, T value) requires std::is_enum_v<T> {
        writer.AddMember(name, static_cast<std::int32_t>(value));
        return *this;
    }

    // How a simple value is written as text and read back.
    template <std::string (*write)(const T&), std::optional<T> (*read)(std::string_view)>
    Describer& Text() {
        record.values.toText = [](const void* value) { return write(*static_cast<const T*>(value)); };
        record.values.fromText = [](std::string_view text, void* value) {
            std::optional<T> found = read(text);
            if (found) *static_cast<T*>(value) = std::move(*found);
            return found.has_value();
        };
        if (record.kind == Kind::Record && record.fields.empty()) record.kind = Kind::Simple;
        if constexpr (std::equality_comparable<T>) {
            if (!record.values.equal) {
                record.values.equal = [](const void* a, const void* b) {
                    return *static_cast<const T*>(a) == *static_cast<const T*>(b);
                };
            }
        }
        return *this;
    }

    // Of the class, whatever was described last.
    Describer& Order(int order) {
        record.attributes.Add(CallOrder{std::nullopt, order});
        return *this;
    }
    template <class Hook>
    requires std::is_enum_v<Hook> Describer& Order(Hook hook, int order) {
        record.attributes.Add(CallOrder{static_cast<int>(hook), order});
        return *this;
    }

    template <class A>
    Describer& With(A attribute) {
        writer.AddAttribute(std::move(attribute));
        return *this;
    }
    Describer& Formerly(std::string_view name) {
        writer.AddFormerName(name);
        return *this;
    }
    Describer& Private() {
        record.fields.back().isPublic = false;
        return *this;
    }
    Describer& NotStored() {
        record.fields.back().isStored = false;
        return *this;
    }
    Describer& ReadOnly() {
        record.fields.back().isReadOnly = true;
        return *this;
    }

private:
    template <class B>
    void AddBase() {
        static_assert(std::is_base_of_v<B, T>);
        static_assert(
            requires(B * base) { static_cast<T*>(base); }, "a DESCRIBE names no virtual base");
        // Only its distance to the base is wanted.
        auto* start = reinterpret_cast<T*>(std::uintptr_t(0x10000));
        writer.AddBase(ClassOf<B>(), reinterpret_cast<std::uintptr_t>(static_cast<B*>(start)) - 0x10000);
    }

    template <class R, class... P>
    engine::Method& NewMethod(const char* name, bool isStatic = false) {
        const Class* result = nullptr;
        if constexpr (!std::is_void_v<R>) result = &ClassOf<R>();
        return writer.AddMethod(name, {&ClassOf<P>()...}, result, isStatic);
    }

    template <class R, class... P, class F>
    Describer& AddMethod(const char* name, F function) {
        NewMethod<R, P...>(name).call = [function](Described* object, std::span<const Value> arguments) {
            T* target = dynamic_cast<T*>(object);
            if (!target) ThrowEmptyCall(typeid(T));
            auto bound = [&](P... values) -> R { return function(*target, static_cast<P>(values)...); };
            return Call<R, P...>(bound, arguments, std::index_sequence_for<P...>());
        };
        return *this;
    }

    template <class R, class... P, class F, std::size_t... i>
    static Value Call(F& function, [[maybe_unused]] std::span<const Value> arguments,
                      std::index_sequence<i...>) {
        using Result = std::remove_cvref_t<R>;
        if constexpr (std::is_void_v<R> || !std::copyable<Result>) {
            function(
                const_cast<std::remove_cvref_t<P>&>(arguments[i].template Get<std::remove_cvref_t<P>>())...);
            return Value();
        } else {
            return Value::Of<Result>(function(
                const_cast<std::remove_cvref_t<P>&>(arguments[i].template Get<std::remove_cvref_t<P>>())...));
        }
    }

    Class& record;
    ClassWriter writer;
};

// Notes a DESCRIBE before `main`; Registry::DescribeAll runs it.
struct Noted {
    Noted(const char* file, const std::type_info& type, Class& record, void (*fill)(Class& record));
};

template <class T, void (*describe)(Describer<T>&)>
void Fill(Class& record) {
    Describer<T> describer(record);
    describe(describer);
}

} // namespace engine
