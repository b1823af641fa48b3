#pragma once

#include "engine/ui/Axis.h"

namespace engine {

// A component that tells layouts how large its element wants to be. Negative answers leave the question to
// others; of several, the highest priority counts, then the largest answer.
class LayoutSource {
public:
    virtual ~LayoutSource() = default;

    virtual void BeforeLayout(Axis) {} // runs before the questions about this axis
    virtual float SmallestSize(Axis) const { return -1; }
    virtual float PreferredSize(Axis) const { return -1; }
    virtual float FlexibleSize(Axis) const { return -1; } // its share of what is left over
    virtual int LayoutPriority() const { return 0; }
};

} // namespace engine
