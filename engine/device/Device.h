#pragma once

namespace engine {

// What lies outside the game: each service of the machine or a store is an interface with a stand-in that
// works on a desktop. Device::Get<Billing>() answers the one in use.
class Device {
public:
    template <class T>
    static T& Get() {
        return replacement<T> ? *replacement<T> : T::StandIn();
    }
    // A test puts its own in place, which has to outlive its use.
    template <class T>
    static void Use(T& own) {
        replacement<T> = &own;
    }

private:
    template <class T>
    static inline T* replacement = nullptr;
};

} // namespace engine
