#pragma once

#include "engine/base/Delegate.h"

#include <atomic>
#include <memory>

namespace engine {

// Logs the exception that is being handled as the failure of one event handler.
void LogFailedHandler(const std::string& handler);

class HandlerList;

// Keeps a handler that has no owner on its event; the handler leaves with it.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    Subscription(std::weak_ptr<HandlerList> list, std::uint64_t number);
    Subscription(Subscription&& other) noexcept;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription();

    void End();

private:
    std::weak_ptr<HandlerList> list;
    std::uint64_t number = 0;
};

// The handlers of an event, whatever its parameters are.
class AnyEvent {
public:
    constexpr AnyEvent() = default;
    AnyEvent(const AnyEvent&) = delete;
    AnyEvent& operator=(const AnyEvent&) = delete;
    ~AnyEvent();

    bool HasHandlers() const;

protected:
    void AddOwned(AnyDelegate&& handler);
    Subscription Subscribe(AnyDelegate&& handler);
    void RemoveEqual(const AnyDelegate& handler);
    void VisitLiving(const void* context,
                     void (*visit)(const void* context, const AnyDelegate& handler)) const;

private:
    std::shared_ptr<HandlerList> Current() const;
    std::shared_ptr<HandlerList> Make();

    std::atomic<HandlerList*> handlers = nullptr; // made for the first handler: most events never have one
};

// Tells any number of handlers that something happened. They run in the order of adding, over the list as it
// stood when the raise began; one whose owner died is skipped, and one that fails is logged while the others
// go on. Handlers come and go from any thread, and a raise allocates nothing.
template <class... A>
class Event : public AnyEvent {
public:
    using Handler = Delegate<void(A...)>;

    // The handler falls away with its owner.
    template <class O, class M>
    void Add(O* owner, M&& handler) {
        AddOwned(Handler(owner, std::forward<M>(handler)));
    }
    // The handler stays as long as the subscription.
    Subscription Add(Handler handler) { return Subscribe(std::move(handler)); }

    // Takes off the last equal handler; silent when there is none.
    template <class O, class M>
    void Remove(O* owner, M method) {
        RemoveEqual(Handler(owner, method));
    }
    void Remove(const Handler& handler) { RemoveEqual(handler); }

    void Raise(A... arguments) const {
        Visit([&](const AnyDelegate& handler) { Handler::Call(handler, static_cast<A>(arguments)...); });
    }
    // The same for those who wrap each call, to time it for one: `around(handler, call)` runs `call()`.
    template <class Wrapper>
    void RaiseThrough(const Wrapper& around, A... arguments) const {
        Visit([&](const AnyDelegate& handler) {
            around(handler, [&] { Handler::Call(handler, static_cast<A>(arguments)...); });
        });
    }

private:
    template <class F>
    void Visit(const F& visit) const {
        VisitLiving(&visit, [](const void* context, const AnyDelegate& handler) {
            (*static_cast<const F*>(context))(handler);
        });
    }
};

} // namespace engine
