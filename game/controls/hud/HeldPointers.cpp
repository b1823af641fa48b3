/*
 * Keeps one entry for each pointer id: a known pointer is replaced in its place, so moving an
 * older finger does not make it the last.
 */
#include "game/controls/hud/HeldPointers.h"

namespace Steering::UI {

using namespace engine;

void HeldPointers::Hold(const PointerEvent& e) {
    auto known = std::ranges::find(held, e.pointerId, &PointerEvent::pointerId);
    if (known == held.end())
        held.push_back(e);
    else
        *known = e;
}

void HeldPointers::LetGo(const PointerEvent& e) {
    std::erase_if(held, [&](const PointerEvent& one) { return one.pointerId == e.pointerId; });
}

} // namespace Steering::UI
