/*
 * Carries out what a component is asked to do from outside. Changes of state go on to
 * ComponentLife and coroutines to Routines; what is decided here comes before that: whether
 * anything changes at all, and that an object keeps its transform.
 */
#include "engine/scene/Component.h"

#include "engine/scene/ComponentClass.h"
#include "engine/scene/ComponentLife.h"
#include "engine/scene/Routines.h"

namespace engine {

DESCRIBE(Component) {
    c.Name("Component");
}

bool Component::Handles(Hook hook) const {
    return kind && kind->Handles(hook);
}

void Component::SetEnabled(bool enabled) {
    if (isEnabled == enabled) return;
    isEnabled = enabled;
    // Under an inactive object only the flag changes; Activate reads it when the object wakes.
    if (!object || !object->IsActive()) return;
    if (enabled)
        ComponentLife::Wake(*this);
    else
        ComponentLife::Sleep(*this);
}

void Component::Destroy(float afterSeconds) {
    Check(this != &object->Transform(), "an object can't be without a transform");
    if (afterSeconds > 0) {
        // The later call has no delay, so it takes the other branch and marks.
        After(afterSeconds, Delegate<void()>(this, [this] { Destroy(); }));
    } else {
        ComponentLife::Mark(*this);
    }
}

void Component::DestroyNow() {
    if (IsDestroyed()) return;
    Check(this != &object->Transform(), "an object can't be without a transform");
    ComponentLife::End(*this);
    // End has already made handles to this component read none, so its entry is found by identity.
    std::erase_if(object->components,
                  [this](const Ref<Component>& other) { return other.Identity() == Identity(); });
}

RunningRoutine Component::Start(Routine routine, Delegate<void()> completed) {
    return Routines::Start(std::move(routine), this, std::move(completed));
}

void Component::StopRoutines() {
    Routines::StopAllOf(*this);
}

} // namespace engine
