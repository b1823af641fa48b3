#include "engine/base/Event.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <mutex>
#include <vector>

namespace engine {

void LogFailedHandler(const std::string& handler) {
    LogException("event handler " + handler, std::current_exception());
}

// The part of an event that its subscriptions and a running raise may outlive.
class HandlerList {
public:
    struct Entry {
        AnyDelegate handler;
        std::uint64_t number;
    };
    using Entries = std::vector<Entry>;

    std::shared_ptr<const Entries> Snapshot() {
        std::lock_guard guard(lock);
        return entries;
    }
    std::uint64_t Append(AnyDelegate&& handler) {
        std::lock_guard guard(lock);
        Own();
        // An event that is seldom raised would gather the handlers of the dead for ever.
        if (entries->size() == entries->capacity()) EraseDead();
        entries->push_back({std::move(handler), ++lastNumber});
        return lastNumber;
    }
    void Remove(const AnyDelegate& handler) {
        std::lock_guard guard(lock);
        for (std::size_t i = entries->size(); i-- > 0;) {
            if (!((*entries)[i].handler == handler)) continue;
            Own();
            entries->erase(entries->begin() + i);
            return;
        }
    }
    void Remove(std::uint64_t number) {
        std::lock_guard guard(lock);
        Own();
        std::erase_if(*entries, [number](const Entry& entry) { return entry.number == number; });
    }
    void DropDead() {
        std::lock_guard guard(lock);
        Own();
        EraseDead();
    }
    bool HasLiving() {
        std::lock_guard guard(lock);
        return std::ranges::any_of(*entries, [](const Entry& entry) { return entry.handler.IsAlive(); });
    }

    std::shared_ptr<HandlerList> heldByEvent; // the list itself, until its event ends

private:
    void EraseDead() {
        std::erase_if(*entries, [](const Entry& entry) { return !entry.handler.IsAlive(); });
    }
    // A raise that still walks the entries keeps them; changes then go into a copy.
    void Own() {
        if (entries.use_count() > 1) entries = std::make_shared<Entries>(*entries);
    }

    std::mutex lock;
    std::shared_ptr<Entries> entries = std::make_shared<Entries>();
    std::uint64_t lastNumber = 0;
};

Subscription::Subscription(std::weak_ptr<HandlerList> list, std::uint64_t number)
    : list(std::move(list)), number(number) {}

Subscription::Subscription(Subscription&& other) noexcept = default;

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    End();
    list = std::move(other.list);
    number = other.number;
    return *this;
}

Subscription::~Subscription() {
    End();
}

void Subscription::End() {
    if (auto live = list.lock()) live->Remove(number);
    list.reset();
}

AnyEvent::~AnyEvent() {
    HandlerList* list = handlers.load(std::memory_order_acquire);
    if (list) std::exchange(list->heldByEvent, nullptr); // a running raise may hold it too
}

bool AnyEvent::HasHandlers() const {
    auto list = Current();
    return list && list->HasLiving();
}

void AnyEvent::AddOwned(AnyDelegate&& handler) {
    Make()->Append(std::move(handler));
}

Subscription AnyEvent::Subscribe(AnyDelegate&& handler) {
    auto list = Make();
    return Subscription(list, list->Append(std::move(handler)));
}

void AnyEvent::RemoveEqual(const AnyDelegate& handler) {
    if (auto list = Current()) list->Remove(handler);
}

void AnyEvent::VisitLiving(const void* context, void (*visit)(const void*, const AnyDelegate&)) const {
    auto list = Current();
    if (!list) return;
    auto entries = list->Snapshot();
    bool someDied = false;
    for (const HandlerList::Entry& entry : *entries) {
        if (!entry.handler.IsAlive()) {
            someDied = true;
            continue;
        }
        try {
            visit(context, entry.handler);
        } catch (...) {
            LogFailedHandler(entry.handler.Name());
        }
    }
    if (!someDied) return;
    entries.reset();
    list->DropDead();
}

std::shared_ptr<HandlerList> AnyEvent::Current() const {
    HandlerList* list = handlers.load(std::memory_order_acquire);
    return list ? list->heldByEvent : nullptr;
}

std::shared_ptr<HandlerList> AnyEvent::Make() {
    if (auto known = Current()) return known;
    auto made = std::make_shared<HandlerList>();
    made->heldByEvent = made;
    HandlerList* other = nullptr; // that another thread made meanwhile
    if (handlers.compare_exchange_strong(other, made.get(), std::memory_order_acq_rel)) return made;
    made->heldByEvent.reset();
    return other->heldByEvent;
}

} // namespace engine
