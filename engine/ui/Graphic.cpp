/*
 * Notes what has changed on a drawn element and fills its mesh when asked. The Mark methods only
 * take notes and pass them to CanvasUpdate; BuildMesh does the work later. A fade is kept apart
 * from the colour and marks only the material, so the mesh stays as it is. MeshEffect components
 * on the same object then change the filled mesh in turn.
 */
#include "engine/ui/Graphic.h"

#include "engine/scene/HookCalls.h"
#include "engine/ui/CanvasUpdate.h"

namespace engine {

DESCRIBE(Graphic) {
    c.Name("Graphic").Base<UiComponent>();
    c.FIELD(color).FIELD(material).FIELD(isHitTarget);
}
DESCRIBE(MeshEffect) {
    c.Name("MeshEffect").Base<UiComponent>();
}

void Graphic::SetColor(const engine::Color& newColor) {
    if (color == newColor) return;
    color = newColor;
    MarkMesh();
}

Ref<Material> Graphic::Material() const {
    return material ? material : engine::Material::SharedUi();
}

void Graphic::SetMaterial(Ref<engine::Material> own) {
    if (material == own) return;
    material = own;
    MarkMaterial();
}

void Graphic::MarkMesh() {
    // Noted even while inactive; only the message to CanvasUpdate waits, and OnEnabled makes up
    // for it.
    isMeshMarked = true;
    if (!IsActive()) return;
    CanvasUpdate::MarkDrawing(Rect());
    meshMarked.Raise();
}
void Graphic::MarkMaterial() {
    if (IsActive()) CanvasUpdate::MarkDrawing(Rect());
}
void Graphic::MarkLayout() {
    if (IsActive()) CanvasUpdate::MarkLayout(Object());
}
void Graphic::MarkAll() {
    MarkMesh();
    MarkMaterial();
    MarkLayout();
}

void Graphic::CrossFadeAlpha(float target, float seconds, FadeClock clock) {
    // It starts from the present fade, so a new call in the middle of another goes on without a
    // jump.
    StartFade({fade, fade.WithAlpha(target), seconds, 0, clock});
}
void Graphic::CrossFadeColor(const engine::Color& target, float seconds, FadeClock clock) {
    StartFade({fade, target, seconds, 0, clock});
}

void Graphic::StartFade(Fading next) {
    // With no time, no difference or an inactive object the target is taken at once, and a running
    // fade ends.
    if (next.seconds > 0 && IsActive() && next.from != next.to) {
        fading = next;
        CanvasUpdate::AddFading(*this);
        return;
    }
    fading.reset();
    if (fade == next.to) return;
    fade = next.to;
    MarkMaterial();
}

void Graphic::AdvanceFade() {
    // The fade may have been ended by StartFade or OnDisabled since it was handed to CanvasUpdate.
    if (!fading) return;
    fading->passed += fading->clock == FadeClock::Game ? Clock::FrameTime() : Clock::UnscaledFrameTime();
    fade = Lerp(fading->from, fading->to, fading->passed / fading->seconds);
    if (fading->passed >= fading->seconds) fading.reset();
    MarkMaterial();
}

void Graphic::OnEnabled() {
    CanvasUpdate::MarkStructure(Object());
    MarkMesh();
}

void Graphic::OnDisabled() {
    if (fading) fade = fading->to; // it has no frames left to get there
    fading.reset();
    CanvasUpdate::MarkStructure(Object());
}

void Graphic::OnRectSizeChanged() {
    MarkMesh();
}

void Graphic::FillMesh(UiMesh& filled) {
    filled.AddQuad(Rect().Area(), {0, 0, 1, 1}, color.To32());
}

void Graphic::BuildMesh() {
    // Cleared before the hooks run, so a mark that they set is kept for the next build.
    isMeshMarked = false;
    mesh.Clear();
    HookCalls::Run(*this, "FillMesh", [&] { FillMesh(mesh); });
    for (const Ref<Component>& component : Object().Components()) {
        auto* effect = dynamic_cast<MeshEffect*>(component.Get());
        if (effect && effect->IsActive())
            HookCalls::Run(*effect, "ChangeMesh", [&] { effect->ChangeMesh(mesh); });
    }
}

void MeshEffect::MarkMesh() {
    for (const Handle<Graphic>& graphic : Object().GetAll<Graphic>()) graphic->MarkMesh();
}

} // namespace engine
