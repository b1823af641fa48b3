#pragma once

#include "engine/base/Delegate.h"

#include <mutex>
#include <vector>

namespace engine {

// Logs the exception that is being handled as the failure of one event handler.
void LogFailedHandler(const std::string& handler);

namespace internal {

// The part of an event that its subscriptions may outlive.
struct HandlerList {
    virtual ~HandlerList() = default;
    virtual void Remove(std::uint64_t number) = 0;
};

} // namespace internal

// Keeps a handler that has no owner on its event; the handler leaves with it.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    Subscription(std::weak_ptr<internal::HandlerList> list, std::uint64_t number)
        : list(std::move(list)), number(number) {}
    Subscription(Subscription&& other) noexcept : list(std::move(other.list)), number(other.number) {}
    Subscription& operator=(Subscription&& other) noexcept {
        End();
        list = std::move(other.list);
        number = other.number;
        return *this;
    }
    ~Subscription() { End(); }

    void End() {
        if (auto live = list.lock()) live->Remove(number);
        list.reset();
    }

private:
    std::weak_ptr<internal::HandlerList> list;
    std::uint64_t number = 0;
};

// Tells any number of handlers that something happened. They run in the order of adding, over the list as it
// stood when the raise began; one whose owner died is skipped, and one that fails is logged while the others
// go on. Handlers come and go from any thread, and a raise allocates nothing.
template <class... A>
class Event {
public:
    using Handler = Delegate<void(A...)>;

    constexpr Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    // The handler falls away with its owner.
    template <class O, class M>
    void Add(O* owner, M&& handler) {
        Make().Append(Handler(owner, std::forward<M>(handler)));
    }
    // The handler stays as long as the subscription.
    Subscription Add(Handler handler) {
        List& list = Make();
        std::uint64_t number = list.Append(std::move(handler));
        return Subscription(handlers, number);
    }

    // Takes off the last equal handler; silent when there is none.
    template <class O, class M>
    void Remove(O* owner, M method) {
        Remove(Handler(owner, method));
    }
    void Remove(const Handler& handler) {
        if (auto list = Current()) list->Remove(handler);
    }

    void Raise(A... arguments) const {
        RaiseThrough([&](const Handler& handler) { handler(static_cast<A>(arguments)...); });
    }
    // The same for those who call each handler themselves, to time it for one.
    template <class Caller>
    void RaiseThrough(const Caller& call) const {
        auto list = Current();
        if (!list) return;
        auto entries = list->Snapshot();
        if (!entries) return;
        bool someDied = false;
        for (const Entry& entry : *entries) {
            if (!entry.handler.IsAlive()) {
                someDied = true;
                continue;
            }
            try {
                call(entry.handler);
            } catch (...) {
                LogFailedHandler(entry.handler.Name());
            }
        }
        if (!someDied) return;
        entries.reset();
        list->DropDead();
    }

    bool HasHandlers() const {
        auto list = Current();
        return list && list->HasLiving();
    }

private:
    struct Entry {
        Handler handler;
        std::uint64_t number;
    };
    using Entries = std::vector<Entry>;

    class List final : public internal::HandlerList {
    public:
        std::shared_ptr<const Entries> Snapshot() {
            std::lock_guard guard(lock);
            return entries;
        }
        std::uint64_t Append(Handler handler) {
            std::lock_guard guard(lock);
            Own();
            entries->push_back({std::move(handler), ++lastNumber});
            return lastNumber;
        }
        void Remove(const Handler& handler) {
            std::lock_guard guard(lock);
            if (!entries) return;
            for (std::size_t i = entries->size(); i-- > 0;) {
                if (!((*entries)[i].handler == handler)) continue;
                Own();
                entries->erase(entries->begin() + i);
                return;
            }
        }
        void Remove(std::uint64_t number) override {
            std::lock_guard guard(lock);
            if (!entries) return;
            Own();
            std::erase_if(*entries, [number](const Entry& entry) { return entry.number == number; });
        }
        void DropDead() {
            std::lock_guard guard(lock);
            Own();
            std::erase_if(*entries, [](const Entry& entry) { return !entry.handler.IsAlive(); });
        }
        bool HasLiving() {
            std::lock_guard guard(lock);
            return entries && std::any_of(entries->begin(), entries->end(),
                                          [](const Entry& entry) { return entry.handler.IsAlive(); });
        }

    private:
        // A raise that still walks the entries keeps them; changes then go into a copy.
        void Own() {
            if (!entries) entries = std::make_shared<Entries>();
            if (entries.use_count() > 1) entries = std::make_shared<Entries>(*entries);
        }

        std::mutex lock;
        std::shared_ptr<Entries> entries;
        std::uint64_t lastNumber = 0;
    };

    std::shared_ptr<List> Current() const {
        std::lock_guard guard(lock);
        return handlers;
    }
    List& Make() {
        std::lock_guard guard(lock);
        if (!handlers) handlers = std::make_shared<List>();
        return *handlers;
    }

    mutable std::mutex lock;
    std::shared_ptr<List> handlers;
};

} // namespace engine
