#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Lifts its object above the advert strips, where one at the lower edge of the screen would cover it. Strips
// come and go in turns: so that no button moves under the pointer, it stays up there from the first one that
// is wanted.
class AboveStrip final : public engine::Component {
    DESCRIBED(AboveStrip)

public:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    float Lift() const;

    float ground = 0;                     // where it stands without strips
    inline static bool wasWanted = false; // in this run
};

} // namespace Lotmark
