/*
 * Fades things with an Overhang each frame while they stand between the camera and the followed
 * car, and fades them back afterwards. It reads the target from the CameraBehaviour on the same
 * object and does nothing without one.
 */
#include "game/vehicles/cameras/ClearView.h"

#include "engine/render/EnabledList.h"
#include "game/vehicles/cameras/CameraBehaviour.h"
#include "game/vehicles/cameras/Overhang.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(ClearView) {
    c.Base<Component>().FIELD(alpha).FIELD(room).FIELD(seconds);
}

void ClearView::OnFrame() {
    constexpr float farthest = 20; // metres; no part of a crown reaches further
    Handle<OrbitingFollowCamera::CameraBehaviour> rig = Get<OrbitingFollowCamera::CameraBehaviour>();
    if (!rig || !rig->target) return;
    Vector3 car = rig->target->Position(), eye = Transform().Position();
    float reach = (car - eye).Length() + farthest;
    const float beside = rig->isFixed ? 0 : room; // the driver himself sees who stands before him
    // With the defaults a frame of 0.02 s gives 0.02 / 0.2 * 0.85 = 0.085, so going from 1 to 0.15
    // takes ten frames.
    float step = Clock::UnscaledFrameTime() / seconds * (1 - alpha);
    for (Overhang* thing : EnabledList<Overhang>::All()) {
        Vector3 way = thing->Transform().Position() - eye;
        bool isNear = Dot(way, way) < reach * reach;
        // Something out of reach is skipped only once it is opaque again; otherwise it would stay
        // half faded after the camera has moved on.
        if (!isNear && thing->Alpha() == 1) continue;
        const float least = thing->vanishes ? 0 : alpha;
        float wanted = isNear && thing->IsBetween(eye, car, beside) ? least : 1;
        thing->Fade(std::clamp(wanted, thing->Alpha() - step, thing->Alpha() + step));
    }
}

} // namespace Lotmark::Cameras
