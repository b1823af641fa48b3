/*
 * Reads the configured kinds of ground once, at initialization, and hands them out with their
 * materials loaded. Initialize has to run first: without a configuration the result is an empty
 * list.
 */
#include "game/vehicles/setup/PhysicsMaterialsDatas.h"

#include "game/common/catalogues/Catalogue.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(PhysicsMaterialsDataConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(physicsMaterials);
}

DESCRIBE(PhysicsMaterialsDatas) {
    c.Base<Nembrio::CoreService>();
}

std::vector<std::string> PhysicsMaterialsDataConfigNode::GetPhysicsMaterialsKeys() const {
    std::vector<std::string> keys;
    for (const PhysicsMaterialData& ground : physicsMaterials) keys.push_back(ground.id);
    return keys;
}

void PhysicsMaterialsDatas::Initialize() {
    config = Lotmark::ReadCatalogueNode<PhysicsMaterialsDataConfigNode>();
}

std::vector<PhysicsMaterialData> PhysicsMaterialsDatas::GetPhysicsMaterials() {
    std::vector<PhysicsMaterialData> found;
    if (!Current().config) return found;
    // Taken by value, so the loaded material goes into the copy and the configuration stays as it
    // was read. A ground that ends up without a material is left out; the others keep their order.
    for (PhysicsMaterialData ground : Current().config->physicsMaterials) {
        if (!ground.physicMaterialPath.empty())
            ground.physicMaterial = resources.Load<PhysicsMaterial>(ground.physicMaterialPath);
        if (ground.physicMaterial) found.push_back(std::move(ground));
    }
    return found;
}

} // namespace Kordyn
