#include "pluginmanager/partners/AdvertStrip.h"

#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideButton.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/Window.h"
#include "pluginmanager/partners/PromotedGame.h"

namespace partners {

using namespace engine;
using Nembrio::UI::Label;
using Nembrio::UI::Window;

namespace {

constexpr float distance = 12; // from the edges of the screen

// 0 to 1 from the lower left of the screen.
Vector2 CornerOf(StripPlace place) {
    int index = static_cast<int>(place);
    return {static_cast<float>(index % 3) / 2, index < 3 ? 0.0f : 1.0f};
}

// The lowest of the open windows. What opens over it covers what lies in it.
Handle<SceneObject> LowestWindow() {
    Handle<SceneObject> lowest;
    if (!Core::UI()) return lowest;
    for (const Handle<Window>& window : Core::UI()->GetWindows<Window>()) {
        SceneObject& object = window->Object();
        if (object.IsActive() && (!lowest || object.Index() < lowest->Index())) lowest = &object;
    }
    return lowest;
}

// Behind everything else of a screen without windows.
Handle<SceneObject> CreateBehindAll(const Template& strip) {
    Handle<Canvas> canvas = scenes.Find<Canvas>();
    if (!canvas) return nullptr;
    Handle<SceneObject> created = strip.Create(&canvas->Object());
    created->SetIndex(0);
    return created;
}

} // namespace

void AdvertStrip::Show(std::string network, StripPlace place, std::function<void()> clicked) {
    Hide();
    const PromotedGame& game = PromotedGame::Next();
    Ref<Template> strip = resources.Load<Template>("Partners/Screens/Strip");
    Handle<SceneObject> window = LowestWindow();
    root = window ? strip->Create(window) : CreateBehindAll(*strip);
    if (!root) return;
    Handle<OutsideButton> button = root->Get<OutsideButton>();
    Vector2 corner = CornerOf(place);
    button->Rect().SetAnchors(corner, corner);
    button->Rect().SetPivot(corner);
    button->Rect().SetAnchoredPosition((Vector2(0.5f, 0.5f) - corner) * 2 * distance);
    button->TargetImage()->SetSprite(game.Picture("strip"));
    root->GetBelow<Label>()->SetParameter(0, network);
    pressing = button->clicked.Add([id = game.id, clicked = std::move(clicked)] {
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
