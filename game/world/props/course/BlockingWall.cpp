/*
 * Animates a shared material, so one wall moves the picture for the others that use it too.
 * OnCreated enters the first such wall in activeAnims and starts its endless routine; later ones
 * find their material there and do nothing. Only the entered wall puts the material back when it
 * is destroyed.
 */
#include "game/world/props/course/BlockingWall.h"

#include "engine/render/Material.h"
#include "engine/render/Renderer.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(BlockingWall::AnimationType) {
    c.VALUE(None).VALUE(Pointing).VALUE(Scaling);
}
DESCRIBE(BlockingWall) {
    c.Base<Component>().FIELD(animType).FIELD(animationColor1).FIELD(animationColor2);
}

namespace {

constexpr float wallAnimationSpeed = 0.8f; // pictures per second

PropertyId WallPicture() {
    return PropertyId::Of("_MainTex");
}

} // namespace

void BlockingWall::OnCreated() {
    mat = GetBelow<Renderer>()->SharedMaterial();
    auto movesIt = [this](const Handle<BlockingWall>& wall) { return wall && wall->mat == mat; };
    if (animType == AnimationType::None || std::ranges::any_of(activeAnims, movesIt)) return;
    activeAnims.push_back(this);
    Start(animType == AnimationType::Pointing ? Point() : Pulse());
}

void BlockingWall::OnDestroyed() {
    if (std::erase(activeAnims, Handle<BlockingWall>(this)) == 0) return;
    mat->SetColor(Color::White());
    mat->SetTextureScale(WallPicture(), {1, 1});
    mat->SetTextureOffset(WallPicture(), {});
}

Routine BlockingWall::Point() {
    const PropertyId picture = WallPicture(), tint = PropertyId::Of("_TintColor");
    Color from = animationColor1, to = animationColor2;
    for (float x = 0;; x -= FrameTime() * wallAnimationSpeed) {
        if (x <= -1) {
            x = 0;
            // At -1 the tint has reached the second colour, so the swapped fade goes on from that
            // same colour.
            std::swap(from, to);
        }
        mat->SetTextureOffset(picture, {x, 0});
        mat->Set(tint, Lerp(from, to, -x));
        co_await NextFrame();
    }
}

Routine BlockingWall::Pulse() {
    constexpr float smallest = 0.75f, largest = 1.25f;
    const PropertyId picture = WallPicture();
    float direction = -1;
    for (float scale = 1;; scale += direction * FrameTime() * wallAnimationSpeed) {
        // The end that was reached sets the direction. A plain flip would turn outwards again if
        // 0.74 were followed by a short step to 0.745.
        if (scale <= smallest || scale >= largest) direction = scale >= largest ? -1 : 1;
        mat->SetTextureScale(picture, {scale, scale});
        // Keeps the middle of the picture in place: at scale 0.75 the offset is 0.125, and 0.5 *
        // 0.75 + 0.125 is 0.5 again.
        mat->SetTextureOffset(picture, {(1 - scale) / 2, (1 - scale) / 2});
        co_await NextFrame();
    }
}

} // namespace Lotmark
