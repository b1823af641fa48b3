#pragma once

#include "engine/base/CallStack.h"
#include "engine/base/Handle.h"

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string>

namespace engine {

// What delegates of every signature share: whom they call, and whether that is still possible.
class AnyDelegate {
public:
    AnyDelegate() = default;
    AnyDelegate(const AnyDelegate&);
    AnyDelegate(AnyDelegate&&) noexcept;
    AnyDelegate& operator=(const AnyDelegate&);
    AnyDelegate& operator=(AnyDelegate&&) noexcept;
    ~AnyDelegate();

    explicit operator bool() const { return caller && IsAlive(); }
    bool IsAlive() const { return !bound || owner.Identity().Lives(); }
    Handle<Described> Owner() const { return owner; }

    bool operator==(const AnyDelegate& other) const;
    std::size_t Hash() const;
    // For log lines: the method or function that would run.
    std::string Name() const;

private:
    template <class Signature>
    friend class Delegate;

    // Takes over a function object, which all copies of the delegate then share.
    void Keep(void* function, void (*destroy)(void*));
    // Address of the machine code; a virtual method is looked up in its object.
    const void* Code() const;

    Handle<Described> owner;
    bool bound = false;
    void* target = nullptr;
    alignas(void*) std::array<std::byte, 2 * sizeof(void*)> code = {};
    std::shared_ptr<void> callable;
    void (*caller)() = nullptr; // its true type is known to the Delegate that set it
};

template <class Signature>
class Delegate;

// Something to call later: an object with one of its methods, or a function. Two delegates are equal when
// they would call the same; copies of one lambda are equal, two lambdas never.
template <class R, class... A>
class Delegate<R(A...)> : public AnyDelegate {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class O, class M>
    requires std::is_member_function_pointer_v<M> && std::invocable<M, O*, A...> Delegate(O* object,
                                                                                          M method) {
        static_assert(sizeof(M) <= sizeof(code));
        std::memcpy(code.data(), &method, sizeof(M));
        target = object;
        Bind(object);
        SetCaller([](const AnyDelegate& self, A... arguments) -> R {
            M method;
            std::memcpy(&method, self.code.data(), sizeof(M));
            return (static_cast<O*>(self.target)->*method)(static_cast<A>(arguments)...);
        });
    }

    template <class F>
    requires std::invocable<F&, A...> &&
        (!std::same_as<std::remove_cvref_t<F>, Delegate>)Delegate(F&& function) {
        using Plain = std::decay_t<F>;
        if constexpr (std::is_pointer_v<Plain>) {
            std::memcpy(code.data(), &function, sizeof(function));
            SetCaller([](const AnyDelegate& self, A... arguments) -> R {
                Plain function;
                std::memcpy(&function, self.code.data(), sizeof(function));
                return function(static_cast<A>(arguments)...);
            });
        } else {
            Keep(new Plain(std::forward<F>(function)), [](void* kept) { delete static_cast<Plain*>(kept); });
            SetCaller([](const AnyDelegate& self, A... arguments) -> R {
                return std::invoke(*static_cast<Plain*>(self.target), static_cast<A>(arguments)...);
            });
        }
    }

    // A function that counts only while its owner lives.
    template <class O, class F>
    requires(!std::is_member_function_pointer_v<std::decay_t<F>>) && std::invocable<F&, A...> Delegate(
                                                                         O* object, F&& function)
        : Delegate(std::forward<F>(function)) {
        Bind(object);
    }

    // Calls it. The object of a bound delegate must live: see IsAlive.
    R operator()(A... arguments) const { return Call(*this, static_cast<A>(arguments)...); }

    bool operator==(const Delegate& other) const { return AnyDelegate::operator==(other); }

private:
    template <class... B>
    friend class Event;
    using Caller = R (*)(const AnyDelegate&, A...);

    static R Call(const AnyDelegate& delegate, A... arguments) {
        if (!delegate) ThrowEmptyCall(typeid(Delegate));
        return reinterpret_cast<Caller>(delegate.caller)(delegate, static_cast<A>(arguments)...);
    }
    void SetCaller(Caller typed) { caller = reinterpret_cast<void (*)()>(typed); }
    template <class O>
    void Bind(O* object) {
        owner = Handle<Described>(ObjectOf(object));
        bound = true;
    }
};

} // namespace engine

template <class Signature>
struct std::hash<engine::Delegate<Signature>> {
    std::size_t operator()(const engine::Delegate<Signature>& delegate) const noexcept {
        return delegate.Hash();
    }
};
