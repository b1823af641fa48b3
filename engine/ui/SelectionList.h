#pragma once

#include "engine/ui/Axis.h"
#include "engine/ui/RectTransform.h"

namespace engine {

// A list through which arrows lead from row to row, also to those out of its sight.
class SelectionList {
public:
    virtual ~SelectionList() = default;
    virtual Handle<RectTransform> Content() const = 0; // holds the rows
    virtual bool MovesAlong(Axis axis) const = 0;
    virtual void Reveal(const RectTransform& element) = 0; // brings it into sight when it gets selected
};

} // namespace engine
