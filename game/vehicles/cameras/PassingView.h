#pragma once

#include "engine/reflect/Describe.h"

namespace OrbitingFollowCamera {
class RelativePosition;
}

namespace Lotmark::Cameras {

// A view that a place shows for a while. At its end the player has his own again, unless he has chosen
// another meanwhile.
class PassingView {
public:
    PassingView();
    ~PassingView();

    // What he has now, or comes back to; none without a camera.
    static engine::Ref<OrbitingFollowCamera::RelativePosition> Usual();

    void Show(engine::Ref<OrbitingFollowCamera::RelativePosition> view);
    void End();
    bool IsShown() const { return bool(shown); }

private:
    engine::Ref<OrbitingFollowCamera::RelativePosition> shown, before;
};

} // namespace Lotmark::Cameras
