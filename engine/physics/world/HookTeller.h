#pragma once

#include "engine/scene/ComponentClass.h"
#include "engine/scene/HookCalls.h"

namespace engine {

// Calls one hook on all components of an object that override it, switched-off ones too: a component may wait
// for a touch to switch itself on. They run in the order of that hook.
class HookTeller {
public:
    template <class Call>
    static void Tell(SceneObject& object, Hook hook, const char* name, const Call& call) {
        std::vector<Listener> listeners = std::exchange(spare, {});
        listeners.clear();
        for (const Ref<Component>& component : object.Components()) {
            if (!component || !component->Handles(hook)) continue;
            int order = ComponentClass::Of(*component).Order(hook);
            auto after = std::ranges::upper_bound(listeners, order, {}, &Listener::order);
            listeners.insert(after, {component, order});
        }
        for (const Listener& listener : listeners) {
            Component* component = listener.component.Get();
            if (component) HookCalls::Run(*component, name, [&] { call(*component); });
        }
        spare = std::move(listeners);
    }

private:
    struct Listener {
        Handle<Component> component;
        int order;
    };
    static inline std::vector<Listener> spare; // keeps its memory from call to call
};

} // namespace engine
