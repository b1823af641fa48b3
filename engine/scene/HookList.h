#pragma once

#include "engine/scene/HookCalls.h"

namespace engine {

// The active components that want one hook again and again, in the order of their calls.
class HookList {
public:
    explicit HookList(Hook hook)
        : hook(hook),
          needsStart(hook == Hook::PhysicsStep || hook == Hook::Frame || hook == Hook::LateFrame) {}

    // The list for a hook that comes once a step or frame, or with an event of the application.
    static HookList& Of(Hook hook);
    static void AddToAll(Component& component); // which became active

    void Add(Component& component);

    // Who joins during a run is called from the next one on.
    template <class Call>
    void Run(const char* name, const Call& call) {
        TakeNew();
        std::size_t kept = 0;
        for (std::size_t i = 0; i < entries.size(); ++i) {
            Component* component = entries[i].component.Get();
            if (!component || !StaysListed(*component)) continue;
            if (kept != i) entries[kept] = entries[i];
            ++kept;
            if (component->wasStarted || !needsStart)
                HookCalls::Run(*component, name, [&] { call(*component); });
        }
        entries.resize(kept);
    }

    // Calls OnStarted of all that became active since, and of those who join meanwhile.
    static void StartNew();

private:
    struct Entry {
        Handle<Component> component;
        std::uint64_t age;
        int order;
        bool operator<(const Entry& other) const {
            return order != other.order ? order < other.order : age < other.age;
        }
    };

    std::uint32_t Bit() const { return 1u << int(hook); }
    bool StaysListed(Component& component) const {
        if (component.isActive) return true;
        component.listed &= ~Bit();
        return false;
    }
    void TakeNew();

    Hook hook;
    bool needsStart; // only who has started is called
    std::vector<Entry> entries;
    std::vector<Entry> added;
};

} // namespace engine
