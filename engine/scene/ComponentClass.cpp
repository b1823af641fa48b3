/*
 * Finds out once for each class which hooks it overrides, their order and which lists of living
 * components it belongs to, and keeps those lists. The first component of a class to reach
 * ComponentClass::Of fills the record; later ones get it ready made. Deaths are only counted at
 * first: the dead places go in one pass when there are enough of them, and not while a visit is
 * under way.
 */
#include "engine/scene/ComponentClass.h"

#include "engine/reflect/Overrides.h"

#include <unordered_map>

namespace engine {

namespace {

template <auto method>
std::uint32_t Bit(Component& component, Hook hook) {
    // The hook's number is the bit's place: Hook::Frame is 4, so it gives 16, and
    // ComponentClass::Handles shifts by the same 4 to read it.
    return IsOverridden<method>(component) ? 1u << int(hook) : 0;
}

std::uint32_t HooksOf(Component& c) {
    return Bit<&Component::OnCreated>(c, Hook::Created) | Bit<&Component::OnEnabled>(c, Hook::Enabled) |
           Bit<&Component::OnStarted>(c, Hook::Started) |
           Bit<&Component::OnPhysicsStep>(c, Hook::PhysicsStep) | Bit<&Component::OnFrame>(c, Hook::Frame) |
           Bit<&Component::OnLateFrame>(c, Hook::LateFrame) | Bit<&Component::OnDisabled>(c, Hook::Disabled) |
           Bit<&Component::OnDestroyed>(c, Hook::Destroyed) |
           Bit<&Component::OnContactEnter>(c, Hook::ContactEnter) |
           Bit<&Component::OnContactStay>(c, Hook::ContactStay) |
           Bit<&Component::OnContactExit>(c, Hook::ContactExit) |
           Bit<&Component::OnTriggerEnter>(c, Hook::TriggerEnter) |
           Bit<&Component::OnTriggerStay>(c, Hook::TriggerStay) |
           Bit<&Component::OnTriggerExit>(c, Hook::TriggerExit) | Bit<&Component::OnPaused>(c, Hook::Paused) |
           Bit<&Component::OnFocus>(c, Hook::Focus) | Bit<&Component::OnQuitting>(c, Hook::Quitting);
}

// The class's own order for the hook, else its order for all hooks, else that of its nearest base.
int OrderOf(const Class& type, Hook hook) {
    // A general order is held back until all attributes of that class were seen, so it doesn't
    // matter which was described first. With 10 for all hooks and 40 for Frame, Frame gets 40 and
    // LateFrame 10, even if a base names LateFrame.
    for (const Class* ancestor : type.Ancestors()) {
        std::optional<int> general;
        for (const CallOrder* order : ancestor->GetAttributes().All<CallOrder>()) {
            if (order->hook == int(hook)) return order->order;
            if (!order->hook) general = order->order;
        }
        if (general) return *general;
    }
    return 0;
}

} // namespace

LiveComponents& LiveComponents::Of(const Class& type) {
    // The map is never destroyed, and its elements stay where they are when it grows, so
    // ComponentClass may keep pointers to them.
    static auto& all = *new std::unordered_map<const Class*, LiveComponents>;
    return all[&type];
}

// Where many are dead their places are used again: only the living make the list larger.
void LiveComponents::Add(Component& component) {
    // A full list of 64 with 16 dead is cleaned instead of growing; with 15 dead it grows.
    if (components.size() == components.capacity() && dead * 4 >= components.size()) DropDead();
    components.push_back(&component);
}

void LiveComponents::CountDead() {
    // Of 100 places, 64 dead are enough; of 200, it takes 100. So the cost of a pass is spread
    // over many deaths.
    if (++dead >= 64 && dead * 2 >= components.size()) DropDead();
}

void LiveComponents::DropDead() {
    // Erasing would move components past the index of a running Visit. The count stays, so a later
    // call tries again.
    if (visits > 0) return;
    std::erase_if(components, [](const Handle<Component>& component) { return !component; });
    dead = 0;
}

ComponentClass& ComponentClass::Of(Component& component) {
    static auto& all = *new std::unordered_map<const Class*, ComponentClass>;
    const Class& type = component.GetClass();
    auto [entry, isNew] = all.try_emplace(&type);
    ComponentClass& found = entry->second;
    if (!isNew) return found;
    found.hooks = HooksOf(component);
    for (int hook = 0; hook < int(Hook::Count); ++hook) found.orders[hook] = OrderOf(type, Hook(hook));
    for (const Class* ancestor : type.Ancestors()) found.lists.push_back(&LiveComponents::Of(*ancestor));
    return found;
}

} // namespace engine
