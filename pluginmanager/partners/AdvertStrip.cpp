#include "pluginmanager/partners/AdvertStrip.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideButton.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "pluginmanager/partners/PromotedGame.h"

namespace partners {

using namespace engine;

namespace {

constexpr float distance = 12; // from the edges of the screen

// 0 to 1 from the lower left of the screen.
Vector2 CornerOf(StripPlace place) {
    int index = static_cast<int>(place);
    return {static_cast<float>(index % 3) / 2, index < 3 ? 0.0f : 1.0f};
}

// All windows lie on one canvas before the camera of the interface. The strip lies on one behind it: the
// lowest window lets it show, and what opens over that window covers it.
void PutBehindWindows(Canvas& canvas) {
    Handle<Camera> camera = Core::UI() ? Core::UI()->Camera() : nullptr;
    if (!camera) return;
    canvas.Object().SetLayer(camera->Object().Layer(), true);
    canvas.SetCamera(camera);
    canvas.SetMode(CanvasMode::Camera);
    canvas.SetPlaneDistance(0);
    canvas.SetSortingOrder(-1);
}

} // namespace

void AdvertStrip::Show(std::string network, StripPlace place, std::function<void()> clicked) {
    Hide();
    const PromotedGame& game = PromotedGame::Next();
    Ref<SceneObject> holder = SceneObject::Build("Advert strip");
    holder->KeepForGood();
    root = holder;
    Handle<SceneObject> canvas = resources.Load<Template>("Partners/Screens/Strip")->Create(root);
    PutBehindWindows(*canvas->Get<Canvas>());
    Handle<OutsideButton> strip = canvas->GetBelow<OutsideButton>();
    Vector2 corner = CornerOf(place);
    strip->Rect().SetAnchors(corner, corner);
    strip->Rect().SetPivot(corner);
    strip->Rect().SetAnchoredPosition((Vector2(0.5f, 0.5f) - corner) * 2 * distance);
    strip->TargetImage()->SetSprite(game.Picture("strip"));
    canvas->GetBelow<Nembrio::UI::Label>()->SetParameter(0, network);
    pressing = strip->clicked.Add([id = game.id, clicked = std::move(clicked)] {
        clicked();
        Device::Get<Apps>().OpenAddress("market://details?id=" + id);
    });
}

void AdvertStrip::Hide() {
    if (root) root->Destroy();
    root = nullptr;
    pressing.End();
}

} // namespace partners
