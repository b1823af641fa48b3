#include "game/vehicles/cameras/MirrorsHud.h"

#include "engine/scene/Scene.h"
#include "engine/ui/RawImage.h"
#include "game/vehicles/cameras/MirrorCameras.h"

namespace Lotmark::Cameras {

using namespace engine;

DESCRIBE(MirrorsHud) {
    c.Base<Nembrio::UI::HudWindow>().FIELD(left).FIELD(right).FIELD(middle).FIELD(pixelsPerUnit);
}

void MirrorsHud::OnWillShow() {
    using Placement = MirrorCameras::Placement;
    HudWindow::OnWillShow();
    cameras = engine::scenes.Find<MirrorCameras>();
    if (!cameras) return;
    auto connect = [&](Handle<engine::RawImage> glass, Placement placement) {
        if (!glass) return;
        Vector2 size = glass->Rect().Size() * pixelsPerUnit;
        glass->SetTexture(cameras->Picture(placement, int(size.x), int(size.y)));
        glass->SetPart({1, 0, -1, 1}); // flipped left to right
    };
    connect(left, Placement::left);
    connect(right, Placement::right);
    connect(middle, Placement::middle);
}

void MirrorsHud::OnFrame() {
    if (cameras) cameras->DrawNext();
}

void MirrorsHud::OnDisabled() {
    HudWindow::OnDisabled();
    if (cameras) cameras->StopDrawing();
}

} // namespace Lotmark::Cameras
