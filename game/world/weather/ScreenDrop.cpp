/*
 * Lets pooled drops appear, drift, fade and become idle again. Initialize copies the settings once
 * and leaves the drop idle. Spawn gives it a place and a new life, and Advance ages it each frame
 * until DisableDrop hands it back.
 */
#include "game/world/weather/ScreenDrop.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/render/Picture.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "game/world/weather/RainSystem.h"

namespace Weather {

using namespace engine;

DESCRIBE(ScreenDrop) {
    c.Base<Component>();
}

DESCRIBE(GlassDrop) {
    c.Base<ScreenDrop>();
}

void ScreenDrop::Initialize(const RainSystem& rain) {
    renderer = GetBelow<Renderer>(true);
    lifeTime = rain.screenDropLifeTime;
    dropSlip = rain.screenDropSlip;
    minScale = rain.screenDropMinScale;
    maxScale = rain.screenDropMaxScale;
    color = rain.screenDropColor;
    // Drawn once, so a drop keeps its offset through all its lives.
    look.Set(PropertyId::Of("_Offset"), float(Random::Shared().Range(0, rain.screenDropFrames)));
    if (renderer && renderer->SharedMaterial())
        if (Ref<Texture> picture = renderer->SharedMaterial()->MainTexture()) Picture::Prepare(*picture);
    DisableDrop();
}

void GlassDrop::Initialize(const RainSystem& rain) {
    // The base writes the values for the screen, so it has to run before the glass's own replace
    // them.
    ScreenDrop::Initialize(rain);
    lifeTime = rain.glassDropLifeTime;
    minScale = rain.glassDropMinScale;
    maxScale = rain.glassDropMaxScale;
}

void ScreenDrop::Spawn(const Vector3& localPosition) {
    Appear(localPosition);
    Transform().Turn({0, 0, 90});
    // Points away from the middle, more strongly sideways, and not downwards: a drop at (1, -2) is
    // pushed straight along x.
    Vector3 direction = Vector3{3 * localPosition.x, std::max(0.0f, localPosition.y), 0}.Normalized();
    slip = direction * (dropSlip * Random::Shared().Range(0.5f, 1.2f));
}

void ScreenDrop::Appear(const Vector3& localPosition) {
    static const PropertyId distortionId = PropertyId::Of("_Distortion");
    Random& chance = Random::Shared();
    currentTime = 0;
    // Spreads the ends of the lives: a lifetime of 1 second becomes 0.5 to 1.5.
    randomTime = chance.Range(-0.5f, 0.5f);
    look.Set(distortionId, float(chance.Range(384, 512)));
    float scale = chance.Range(minScale, maxScale);
    Transform().SetLocalPosition(localPosition);
    Transform().SetLocalScale({scale, scale, 1});
    isAlive = true;
    renderer->SetEnabled(true);
}

void ScreenDrop::DisableDrop() {
    isAlive = false;
    if (renderer) renderer->SetEnabled(false);
}

void ScreenDrop::Advance(float carSpeed) {
    static const PropertyId colorId = PropertyId::Of("_Color");
    constexpr Vector3 sinking{0, -0.05f, 0}; // metres per second
    if (!isAlive) return;
    // Adds the frame as a share of the life. The lower bound keeps the divisor positive when a
    // short lifetime meets a negative randomTime.
    currentTime += FrameTime() / std::max(lifeTime + randomTime, 0.01f);
    if (currentTime >= 1) return DisableDrop();
    // Comes after the ageing, so drops under a hidden parent also run out, and merely skip drawing
    // and moving.
    if (!Object().IsActive()) return;
    look.Set(colorId, Lerp(color, Color::Clear(), currentTime));
    renderer->SetOverrides(look);
    Transform().SetLocalPosition(Transform().LocalPosition() + (slip * carSpeed + sinking) * FrameTime());
}

} // namespace Weather
