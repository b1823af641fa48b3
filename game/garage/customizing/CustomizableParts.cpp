/*
 * Steps round a car's available slots, with currentPart counting only those, so switching a slot
 * on or off can make the same number mean another slot.
 */
#include "game/garage/customizing/CustomizableParts.h"

#include "engine/render/Camera.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CustomizableParts::Slot) {
    c.FIELD(name).FIELD(isAvaible).FIELD(placement).FIELD(partsTypes).FIELD(partCamera);
}

DESCRIBE(CustomizableParts::PartCamera) {
    c.FIELD(type).FIELD(camera);
}

DESCRIBE(CustomizableParts) {
    c.Base<Component>().FIELD(allParts).FIELD(cameraPositions);
}

int CustomizableParts::AvailableCount() const {
    return int(std::ranges::count(allParts, true, &Slot::isAvaible));
}

CustomizableParts::Slot CustomizableParts::CurrentPart() const {
    int index = 0;
    for (const Slot& slot : allParts) {
        // The count moves on only at available slots: with the first of three unavailable, number
        // 1 is the third. The initial -1 matches none.
        if (slot.isAvaible && index++ == currentPart) return slot;
    }
    return {};
}

CustomizableParts::Slot CustomizableParts::NextPart() {
    if (++currentPart >= AvailableCount()) currentPart = 0;
    return CurrentPart();
}

CustomizableParts::Slot CustomizableParts::PreviousPart() {
    // From the initial -1 this goes to the last slot; with none available it stays at -1.
    if (--currentPart < 0) currentPart = AvailableCount() - 1;
    return CurrentPart();
}

} // namespace Lotmark::Garage
