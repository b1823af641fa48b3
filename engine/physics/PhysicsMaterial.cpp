/*
 * Makes surface materials, either under a name in the resources or as the one shared default.
 */
#include "engine/physics/PhysicsMaterial.h"

namespace engine {

DESCRIBE(PhysicsMaterial) {
    c.Name("PhysicsMaterial").Base<Resource>().FIELD(friction).FIELD(bounciness);
}

Ref<PhysicsMaterial> PhysicsMaterial::Create(std::string name, float friction, float bounciness) {
    Ref<PhysicsMaterial> material = Make<PhysicsMaterial>();
    material->friction = friction;
    material->bounciness = bounciness;
    resources.Add(std::move(name), material);
    return material;
}

Ref<PhysicsMaterial> PhysicsMaterial::Default() {
    // Made at the first call and never destroyed, so colliders may still use it while the program
    // ends.
    static auto& material = *new Ref(Make<PhysicsMaterial>());
    return material;
}

} // namespace engine
