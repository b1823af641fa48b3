#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark {

// One offer to have crates dropped.
class DropLootCratesButton final : public engine::Component {
    DESCRIBED(DropLootCratesButton)

public:
    engine::Handle<Nembrio::UI::Label> costLabel; // none on the offer for a video
    int cost = 0;

    void FillContent();
};

} // namespace Lotmark
