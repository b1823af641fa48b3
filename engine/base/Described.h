#pragma once

#include "engine/base/Identity.h"

namespace engine {

class Class;

// Base of whatever has an identity: objects, components, services, configuration nodes, resources. It is held
// by Ref and looked at by Handle, and is freed at the end of the frame in which its last holder let go.
class Described {
public:
    Described() : identity(IdentityTable::Take()) {}
    Described(const Described&) = delete;
    Described& operator=(const Described&) = delete;
    virtual ~Described();

    // Run-time class; DESCRIBED writes this.
    virtual const Class& GetClass() const = 0;

    // Where the fields of the run-time class begin.
    virtual void* Data() { return dynamic_cast<void*>(this); }

    engine::Identity Identity() const { return identity; }
    bool IsDestroyed() const { return !identity.Lives(); }

protected:
    // From here on every Ref and Handle to this object reads none. Its memory stays until the frame's end.
    void EndLife() { IdentityTable::End(identity); }

private:
    friend class Lifetime;

    engine::Identity identity;
    std::atomic<std::int32_t> holders = 0;
    std::atomic<bool> counted = false; // made by Make; others belong to their scope
    std::atomic<bool> buried = false;
    Described* nextBuried = nullptr;
};

// Counts the holders of described objects and frees those without any.
class Lifetime {
public:
    static void Count(Described& object) { object.counted.store(true, std::memory_order_relaxed); }
    static void Hold(Described& object) { object.holders.fetch_add(1, std::memory_order_relaxed); }
    static void Release(Described& object) {
        if (object.holders.fetch_sub(1, std::memory_order_acq_rel) == 1) Bury(object);
    }

    // Frees all that nobody holds any more, and whatever that lets go. The frame calls it last.
    static void FreeBuried();

private:
    static void Bury(Described& object);
};

} // namespace engine
