#pragma once

#include "engine/ui/Graphic.h"

namespace PM {

// Says how much room its object takes, so that what is seen of it gets placed, and not its pivot.
class BoundsObjectPMGUI : public engine::Component {
    DESCRIBED(BoundsObjectPMGUI)

public:
    enum class BoundsCalculation : std::int32_t {
        AllRenderers = 0, // all elements on the object and below
        MainRenderer = 1, // the element on the object
        SelectedRenderers = 2,
        MainCollider = 3, // its rectangle, also without an element
        BoundsObjects = 4
    };

    BoundsCalculation boundsMode = BoundsCalculation::AllRenderers;
    std::vector<engine::Handle<engine::Graphic>> renderers;
    std::vector<engine::Handle<BoundsObjectPMGUI>> boundsObjects;

    engine::Box Bounds();              // in the world, as it is now
    engine::Vector3 TransformOffset(); // from the middle of the bounds to the pivot
    // The same for the bounds that were asked for last.
    engine::Vector3 TransformOffsetLast() const;

protected:
    virtual void CalculateBounds();

    engine::Box bounds;
};

} // namespace PM
