#pragma once

#include "engine/scene/Component.h"

#include <array>

namespace engine {

// The living components of one class, base or interface, so that a search costs only what it finds.
class LiveComponents {
public:
    static LiveComponents& Of(const Class& type);

    void Add(Component& component);
    void CountDead(); // one of them died

    // The visitor may make and destroy components; new ones are visited too.
    template <class Visitor>
    void Visit(const Visitor& visitor) {
        ++visits;
        for (std::size_t i = 0; i < components.size(); ++i) {
            if (Component* component = components[i].Get()) visitor(*component);
        }
        --visits;
    }

private:
    void DropDead();

    std::vector<Handle<Component>> components;
    std::size_t dead = 0;
    int visits = 0; // going on: the places in the list must stay
};

// What the engine finds out once about each class of components: the hooks that it overrides, their order,
// and the lists that its objects belong to.
class ComponentClass {
public:
    static ComponentClass& Of(Component& component);

    bool Handles(Hook hook) const { return hooks >> int(hook) & 1; }
    int Order(Hook hook) const { return orders[std::size_t(hook)]; }
    const std::vector<LiveComponents*>& Lists() const { return lists; }

private:
    std::uint32_t hooks = 0;
    std::array<int, std::size_t(Hook::Count)> orders = {};
    std::vector<LiveComponents*> lists;
};

} // namespace engine
