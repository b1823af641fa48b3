/*
 * Collects the start places of the car, sorted by rising index.
 */
#include "game/flow/levels/CarPlacement.h"

#include "engine/scene/Scene.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(CarPlacement) {
    c.Base<Component>().FIELD(index);
}

std::vector<Handle<CarPlacement>> CarPlacement::All() {
    std::vector<Handle<CarPlacement>> all = scenes.FindAll<CarPlacement>();
    // Stable, so places with the same index keep the order in which they were found.
    std::ranges::stable_sort(all, {}, [](const Handle<CarPlacement>& placement) { return placement->index; });
    return all;
}

} // namespace Lotmark
