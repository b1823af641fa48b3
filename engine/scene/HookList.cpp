/*
 * Keeps the components that wait for a hook, sorted by order and then by age. Newcomers gather in
 * a second list that is merged in when a run begins, so the list being walked doesn't change under
 * the loop. A bit in the component tells which lists hold it. The list for Started differs:
 * StartNew uses it up instead of keeping its entries.
 */
#include "engine/scene/HookList.h"

#include "engine/scene/ComponentClass.h"

namespace engine {

namespace {

constexpr Hook repeated[] = {Hook::PhysicsStep, Hook::Frame, Hook::LateFrame,
                             Hook::Paused,      Hook::Focus, Hook::Quitting};

} // namespace

HookList& HookList::Of(Hook hook) {
    static auto& lists = *[] {
        auto* made = new std::vector<HookList>;
        for (int i = 0; i < int(Hook::Count); ++i) made->emplace_back(Hook(i));
        return made;
    }();
    return lists[std::size_t(hook)];
}

void HookList::AddToAll(Component& component) {
    bool isCalled = false;
    for (Hook hook : repeated) {
        if (!component.kind->Handles(hook)) continue;
        Of(hook).Add(component);
        isCalled = true;
    }
    // One with OnFrame but no OnStarted must pass through the Started list too, since Run calls it
    // only once wasStarted is set. Who has neither is done at once.
    if (component.wasStarted) return;
    if (isCalled || component.kind->Handles(Hook::Started))
        Of(Hook::Started).Add(component);
    else
        component.wasStarted = true;
}

void HookList::Add(Component& component) {
    // Switched off and on again between two runs, it is still listed; a second entry would call it
    // twice.
    if (component.listed & Bit()) return;
    component.listed |= Bit();
    // A hook that is seldom called would gather the dead for ever.
    if (added.size() == added.capacity())
        std::erase_if(added, [](const Entry& entry) { return !entry.component; });
    added.push_back({&component, component.age, component.kind->Order(hook)});
}

void HookList::TakeNew() {
    if (added.empty()) return;
    // Only the newcomers are sorted; the old entries are in order already, so one merge is enough.
    if (!std::ranges::is_sorted(added, std::less())) std::ranges::sort(added, std::less());
    std::size_t old = entries.size();
    entries.insert(entries.end(), added.begin(), added.end());
    std::inplace_merge(entries.begin(), entries.begin() + old, entries.end());
    added.clear();
}

void HookList::StartNew() {
    HookList& waiting = Of(Hook::Started);
    // An OnStarted may wake further components, which land in the emptied list and are started in
    // another round.
    while (!waiting.added.empty()) {
        waiting.TakeNew();
        for (const Entry& entry : std::exchange(waiting.entries, {})) {
            Component* component = entry.component.Get();
            if (!component) continue;
            // Cleared even if it is inactive and gets skipped, or it could never be listed again
            // when it wakes.
            component->listed &= ~waiting.Bit();
            if (!component->isActive || component->wasStarted) continue;
            component->wasStarted = true;
            if (!component->Handles(Hook::Started)) continue;
            HookCalls::Run(*component, "OnStarted", [component] { component->OnStarted(); });
        }
    }
}

} // namespace engine
