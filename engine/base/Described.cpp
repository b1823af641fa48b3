#include "engine/base/Described.h"

#include <mutex>

namespace engine {

namespace {

constinit std::mutex graveyardLock;
constinit Described* firstBuried = nullptr;

} // namespace

Described::~Described() {
    EndLife();
    IdentityTable::Free(identity.slot);
}

void Lifetime::Bury(Described& object) {
    if (!object.counted.load(std::memory_order_relaxed)) return;
    object.EndLife();
    if (object.buried.exchange(true)) return;
    std::lock_guard guard(graveyardLock);
    object.nextBuried = firstBuried;
    firstBuried = &object;
}

void Lifetime::FreeBuried() {
    Described* heldAgain = nullptr; // a handler took a Ref to the dying object and keeps it
    while (true) {
        Described* buried;
        {
            std::lock_guard guard(graveyardLock);
            buried = std::exchange(firstBuried, nullptr);
        }
        if (!buried) break;
        while (buried) {
            Described* next = buried->nextBuried;
            if (buried->holders.load(std::memory_order_acquire) == 0) {
                delete buried;
            } else {
                buried->nextBuried = heldAgain;
                heldAgain = buried;
            }
            buried = next;
        }
    }
    if (!heldAgain) return;
    std::lock_guard guard(graveyardLock);
    Described* last = heldAgain;
    while (last->nextBuried) last = last->nextBuried;
    last->nextBuried = firstBuried;
    firstBuried = heldAgain;
}

} // namespace engine
