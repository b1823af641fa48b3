#include "game/world/town/Places.h"

#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Places) {
    c.Base<Component>();
}

Handle<SceneObject> Places::Find(std::string_view name) {
    for (const Handle<Places>& places : enabled) {
        if (auto found = places->spots.find(name); found != places->spots.end()) return found->second;
    }
    return nullptr;
}

void Places::OnEnabled() {
    spots.clear();
    for (const Ref<SceneObject>& spot : Object().Children()) spots.emplace(spot->Name(), spot);
    enabled.push_back(this);
}

void Places::OnDisabled() {
    std::erase(enabled, Handle<Places>(this));
}

} // namespace Lotmark
