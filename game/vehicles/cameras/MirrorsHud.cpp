/*
 * Shows the mirror cameras' pictures in the window's images. Showing the window finds the cameras
 * and connects each image to a texture of its size; from then on each frame draws one mirror,
 * until disabling the window stops the drawing.
 */
#include "game/vehicles/cameras/MirrorsHud.h"

#include "engine/scene/Scene.h"
#include "engine/ui/RawImage.h"
#include "game/common/properties/SharedProperties.h"
#include "game/vehicles/cameras/MirrorCameras.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(MirrorsHud) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(left).FIELD(right).FIELD(middle).FIELD(pixelsPerUnit);
}

void MirrorsHud::Initialize() {
    HudWindow::Initialize();
    // The setting may change before the window was ever shown; Connect then returns, as there are
    // no cameras yet.
    SharedProperties::InvertCamera()->ValueChanged.Add(this, [this](const bool&) { Connect(); });
}

void MirrorsHud::OnWillShow() {
    HudWindow::OnWillShow();
    cameras = engine::scenes.Find<MirrorCameras>();
    Connect();
}

// While the picture of the road is mirrored, his left is the car's right.
void MirrorsHud::Connect() {
    using Placement = MirrorCameras::Placement;
    if (!cameras) return;
    const bool isMirrored = SharedProperties::InvertCamera()->Value();
    auto connect = [&](Handle<engine::RawImage> glass, Placement placement) {
        if (!glass) return;
        Vector2 size = glass->Rect().Size() * pixelsPerUnit;
        glass->SetTexture(cameras->Picture(placement, int(size.x), int(size.y)));
        // A part that starts at 1 with width -1 is read from right to left, which flips the
        // picture as a mirror does. With the whole view mirrored already, it is shown unflipped.
        glass->SetPart(isMirrored ? engine::Rect{0, 0, 1, 1} : engine::Rect{1, 0, -1, 1});
    };
    connect(left, isMirrored ? Placement::right : Placement::left);
    connect(right, isMirrored ? Placement::left : Placement::right);
    connect(middle, Placement::middle);
}

void MirrorsHud::OnFrame() {
    if (cameras) cameras->DrawNext();
}

void MirrorsHud::OnDisabled() {
    HudWindow::OnDisabled();
    // Without this, the last camera would go on rendering and the glasses would keep a frozen
    // picture.
    if (cameras) cameras->StopDrawing();
}

} // namespace Lotmark::Cameras
