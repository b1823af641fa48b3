#include "engine/scene/Layers.h"

#include <array>

namespace engine {

namespace {

std::array<std::string, 32>& Names() {
    static auto& names = *new std::array<std::string, 32>;
    return names;
}

} // namespace

int Layers::Find(std::string_view name) {
    if (name.empty()) return -1;
    auto found = std::ranges::find(Names(), name);
    return found == Names().end() ? -1 : int(found - Names().begin());
}

const std::string& Layers::Name(int layer) {
    static const std::string none;
    return layer >= 0 && layer < 32 ? Names()[layer] : none;
}

void Layers::Load() {}

LayerMask LayerMask::Of(std::initializer_list<std::string_view> names) {
    LayerMask mask;
    for (std::string_view name : names) {
        int layer = Layers::Find(name);
        if (layer >= 0) mask = mask | Of(layer);
    }
    return mask;
}

} // namespace engine
