#pragma once

#include "engine/ui/TextElement.h"

namespace Lotmark {

// A text whose characters are slanted one by one, and get smaller and further apart towards its end. All
// measures are pixels of its layout; MarkMesh shows a change.
class SkewText : public engine::TextElement {
    DESCRIBED(SkewText)

public:
    float skewX = 0; // tops go right, bottoms left
    float skewY = 0; // left sides go up, right sides down
    float characterSizeReductionStep = 0;
    float charactersDistanceStep = 0;

protected:
    void FillMesh(engine::UiMesh& mesh) override;
};

} // namespace Lotmark
