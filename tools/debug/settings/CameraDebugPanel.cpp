/*
 * Shows the facts of one camera and lets a tester change its far plane, its flags and the screen
 * resolution. Init() picks the camera first, and everything added afterwards reads it through the
 * camera member, so the handlers follow a later change of that member. SetCameraDistance() and
 * ToggleShader() can also be called from outside; the first needs a camera that Init() has found.
 */
#include "tools/debug/settings/CameraDebugPanel.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/render/Screen.h"
#include "engine/render/Shader.h"
#include "game/common/performance/PerLayerCulling.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

namespace Lotmark::Performance {

using namespace engine;

namespace {

void AddResolutionButtons(const Form& form, const std::vector<Vector2>& sizes) {
    form.Grid(int(sizes.size()), 3, [&](const Form& row, int i) {
        // Stored sizes are floats, so they are cut to whole pixels here and copied into the
        // handler, which runs after the list may be gone.
        int width = int(sizes[std::size_t(i)].x), height = int(sizes[std::size_t(i)].y);
        row.Button(Format("{0}x{1}", width, height), [=] { Screen::SetResolution(width, height, true); });
    });
}

} // namespace

DESCRIBE(CameraDebugPanel) {
    c.Base<Component>().FIELD(resolutions43).FIELD(resolutions169).FIELD(shader1).FIELD(shader2);
}

Handle<Camera> CameraDebugPanel::GameplayCamera() {
    return PlayersCar::Camera() ? PlayersCar::Camera()->Camera() : nullptr;
}

void CameraDebugPanel::Init(const Form& form) {
    Handle<Camera> gameplayCamera = GameplayCamera();
    // The car's camera wins over the main one. If neither is there, the member stays as it was, so
    // a camera found by an earlier Init() is still shown, under the menu heading.
    if (gameplayCamera)
        camera = gameplayCamera;
    else if (Camera::Main())
        camera = Camera::Main(); // one that the tester has switched off is kept
    form.Heading(gameplayCamera ? "Gameplay camera" : "Menu camera");
    if (!camera) return void(form.Label("There is no camera here."));
    AddFacts(form);
    form.Slider(
        "farClipPlane", {1, 400}, [this] { return camera->far; },
        [this](float metres) { SetCameraDistance(metres); });
    AddSwitches(form);
    AddResolutions(form);
}

void CameraDebugPanel::AddFacts(const Form& form) const {
    form.Pair("actualRenderingPath", camera->DrawingPath());
    form.Pair("pixelWidth", ToText(camera->PixelWidth()));
    form.Pair("ScaledPixelWidth", ToText(camera->ScaledPixelWidth()));
    form.Pair("pixelHeight", ToText(camera->PixelHeight()));
    form.Pair("ScaledPixelHeight", ToText(camera->ScaledPixelHeight()));
    form.Pair("aspect", ToText(camera->Aspect()));
}

void CameraDebugPanel::AddSwitches(const Form& form) {
    form.Switch("Camera on", camera->IsEnabled(), [this](bool isOn) { camera->SetEnabled(isOn); });
    // Takes a pointer to a member of Camera, so that one helper serves all four flags. The handler
    // keeps that pointer and looks up the camera when it is pressed.
    auto addStored = [&](const std::string& caption, bool Camera::*setting) {
        form.Switch(caption + " (no effect)", (*camera).*setting,
                    [this, setting](bool isOn) { (*camera).*setting = isOn; });
    };
    addStored("Occlusion culling", &Camera::usesOcclusionCulling);
    addStored("HDR", &Camera::allowsHdr);
    addStored("MSAA", &Camera::allowsMultisampling);
    addStored("Depth texture", &Camera::makesDepthTexture);
}

void CameraDebugPanel::AddResolutions(const Form& form) const {
    form.Heading("Full screen at");
    float aspect = camera->Aspect();
    // Ranges stand in for exact ratios, because whole pixels rarely give them: 1366 by 768 is
    // about 1.779 and still counts as 16:9. A ratio between the two ranges, such as 1.6, gets
    // neither list and only the display's own sizes below.
    if (aspect > 1.3f && aspect < 1.4f) AddResolutionButtons(form, resolutions43);
    if (aspect > 1.7f && aspect < 1.8f) AddResolutionButtons(form, resolutions169);
    form.Label("Sizes of this display");
    std::vector<Vector2> sizes;
    for (const Resolution& size : Screen::Resolutions())
        sizes.push_back({float(size.width), float(size.height)});
    AddResolutionButtons(form, sizes);
}

void CameraDebugPanel::SetCameraDistance(float metres) {
    camera->far = metres;
    auto culling = camera->Get<::Performance::PerLayerCulling>();
    // Switched off only where it is running; a camera without this component just gets the new far
    // plane.
    if (culling && culling->IsEnabled()) culling->DisablePerLayerCulling();
}

void CameraDebugPanel::ToggleShader(Material& atlas) {
    // Flipped before the choice, so the first call picks shader2 and the second returns to
    // shader1.
    altShader = !altShader;
    atlas.SetShader(Shader::Find(altShader ? shader2 : shader1));
}

} // namespace Lotmark::Performance
