#pragma once

#include "framework/ui/localization/Label.h"

namespace Lotmark {

// Takes the room of a label, but draws a slanted area in its colour instead of the text.
class SkewedLabel : public Nembrio::UI::Label {
    DESCRIBED(SkewedLabel)

public:
    float skewX = 0; // units; the top goes right, the bottom left
    float skewY = 0; // the right side goes up, the left one down

protected:
    void FillMesh(engine::UiMesh& mesh) override;
};

} // namespace Lotmark
