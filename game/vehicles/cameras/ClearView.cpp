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
    float step = Clock::UnscaledFrameTime() / seconds * (1 - alpha);
    for (Overhang* thing : EnabledList<Overhang>::All()) {
        Vector3 way = thing->Transform().Position() - eye;
        bool isNear = Dot(way, way) < reach * reach;
        if (!isNear && thing->Alpha() == 1) continue;
        float wanted = isNear && IsInTheWay(*thing, car) ? alpha : 1;
        thing->Fade(std::clamp(wanted, thing->Alpha() - step, thing->Alpha() + step));
    }
}

bool ClearView::IsInTheWay(const Overhang& thing, const Vector3& car) const {
    Vector3 eye = Transform().Position();
    Vector3 way = car - eye;
    auto isHit = [&](Box box) {
        box.Expand(2 * room);
        std::optional<float> hit = box.Intersect({eye, way});
        return hit && *hit < 1;
    };
    return isHit(thing.Bounds()) || (thing.post > 0 && isHit(thing.PostBounds()));
}

} // namespace Lotmark::Cameras
