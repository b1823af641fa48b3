#pragma once

#include "engine/base/CallStack.h"
#include "engine/base/Handle.h"

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string>

namespace engine {

template <class Signature>
class Delegate;

// Something to call later: an object with one of its methods, or a function. Two delegates are equal when
// they would call the same; copies of one lambda are equal, two lambdas never.
template <class R, class... A>
class Delegate<R(A...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class O, class M>
    requires std::is_member_function_pointer_v<M> && std::invocable<M, O*, A...> Delegate(O* object, M method)
        : owner(ObjectOf(object)), bound(true), target(object) {
        static_assert(sizeof(M) <= sizeof(code));
        std::memcpy(code.data(), &method, sizeof(M));
        caller = [](const Delegate& self, A... arguments) -> R {
            M method;
            std::memcpy(&method, self.code.data(), sizeof(M));
            return std::invoke(method, static_cast<O*>(self.target), static_cast<A>(arguments)...);
        };
    }

    template <class F>
    requires std::invocable<F&, A...> &&
        (!std::same_as<std::remove_cvref_t<F>, Delegate>)Delegate(F&& function) {
        using Plain = std::decay_t<F>;
        if constexpr (std::is_pointer_v<Plain>) {
            std::memcpy(code.data(), &function, sizeof(function));
            caller = [](const Delegate& self, A... arguments) -> R {
                Plain function;
                std::memcpy(&function, self.code.data(), sizeof(function));
                return function(static_cast<A>(arguments)...);
            };
        } else {
            callable = std::make_shared<Plain>(std::forward<F>(function));
            target = callable.get();
            caller = [](const Delegate& self, A... arguments) -> R {
                return std::invoke(*static_cast<Plain*>(self.target), static_cast<A>(arguments)...);
            };
        }
    }

    // A function that counts only while its owner lives.
    template <class O, class F>
    requires(!std::is_member_function_pointer_v<std::decay_t<F>>) && std::invocable<F&, A...> Delegate(
                                                                         O* object, F&& function)
        : Delegate(std::forward<F>(function)) {
        owner = Handle<Described>(ObjectOf(object));
        bound = true;
    }

    // Calls it. The object of a bound delegate must live: see IsAlive.
    R operator()(A... arguments) const {
        if (!caller || !IsAlive()) ThrowEmptyCall(typeid(Delegate));
        return caller(*this, static_cast<A>(arguments)...);
    }

    explicit operator bool() const { return caller && IsAlive(); }
    bool IsAlive() const { return !bound || owner.Identity().Lives(); }
    Handle<Described> Owner() const { return owner; }

    bool operator==(const Delegate& other) const {
        return caller == other.caller && target == other.target && code == other.code &&
               owner.Identity() == other.owner.Identity();
    }
    std::size_t Hash() const {
        return std::hash<const void*>()(target) * 31 + std::hash<const void*>()(Code());
    }

    // For log lines: the method or function that would run.
    std::string Name() const { return caller ? SymbolName(Code()) : "nothing"; }

private:
    using Caller = R (*)(const Delegate&, A...);

    // Address of the machine code; a virtual method is looked up in its object.
    const void* Code() const {
        if (callable) return reinterpret_cast<const void*>(caller);
        std::uintptr_t address = 0;
        std::memcpy(&address, code.data(), sizeof(address));
        if (!bound || !(address & 1) || !IsAlive())
            return reinterpret_cast<const void*>(address & ~std::uintptr_t(1));
        std::ptrdiff_t shift = 0;
        std::memcpy(&shift, code.data() + sizeof(address), sizeof(shift));
        const char* table = *reinterpret_cast<const char* const*>(static_cast<const char*>(target) + shift);
        return *reinterpret_cast<const void* const*>(table + address - 1);
    }

    Handle<Described> owner;
    bool bound = false;
    void* target = nullptr;
    alignas(void*) std::array<std::byte, 2 * sizeof(void*)> code = {};
    std::shared_ptr<void> callable;
    Caller caller = nullptr;
};

} // namespace engine

template <class Signature>
struct std::hash<engine::Delegate<Signature>> {
    std::size_t operator()(const engine::Delegate<Signature>& delegate) const noexcept {
        return delegate.Hash();
    }
};
