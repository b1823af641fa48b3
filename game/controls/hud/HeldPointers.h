#pragma once

#include "engine/ui/EventHandler.h"

namespace Steering::UI {

// The fingers on a control. The last that came and still holds counts, so that one which lifts leaves the
// control to the others.
class HeldPointers {
public:
    void Hold(const engine::PointerEvent& e); // it comes, or moves
    void LetGo(const engine::PointerEvent& e);
    void Clear() { held.clear(); }

    explicit operator bool() const { return !held.empty(); }
    const engine::PointerEvent& Last() const { return held.back(); }
    bool IsLast(const engine::PointerEvent& e) const { return *this && Last().pointerId == e.pointerId; }

private:
    std::vector<engine::PointerEvent> held;
};

} // namespace Steering::UI
