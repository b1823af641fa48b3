/*
 * Projects the markers' world positions through the camera of the player's car and turns the
 * result into a horizontal anchor and a size. A marker behind the camera or beyond the configured
 * distance is hidden, and the strip goes with the last of them. Without a player or camera, an
 * update leaves everything as it was.
 */
#include "game/world/map/CompassWindow.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(CompassWindow) {
    c.Base<NavigationWindow>().FIELD(strip);
}

Handle<CompassWindow> CompassWindow::Init() {
    if (!Config()->showCompass) return nullptr;
    return As<CompassWindow>(FindOrLoad(compassWindowKey, Config()->compassTemplatePath));
}

void CompassWindow::UpdateConfig(Ref<UINavigationConfig> newConfig) {
    config = newConfig;
    ReplaceConfig(newConfig);
    PositionAndShow();
}

void CompassWindow::ChangeItemPosition(NavigationItem& item) {
    item.Rect().SetOffsets({}, {});
}

void CompassWindow::UpdateNavigation() {
    constexpr float sizeAtOneMetre = 5000;
    Handle<engine::Transform> player = Player();
    if (!player || !PlayersCar::Camera()) return;
    Handle<Camera> camera = PlayersCar::Camera()->Camera();
    if (!camera) return;
    bool showsAny = false;
    ForEachActiveItem([&](NavigationItem& item) {
        Vector3 position = item.WorldPosition(), seen = camera->WorldToViewport(position);
        float distance = Distance(player->Position(), position);
        // Here minDistance is the farthest at which a marker still shows.
        bool shows = seen.z >= 0 && distance <= config->minDistance;
        item.SetActive(shows);
        if (!shows) return;
        showsAny = true;
        // Points to the side of the picture stick to its edge.
        item.SetViewPosition(std::clamp(seen.x, 0.0f, 1.0f));
        // A marker 50 metres away gets 5000 / 50 = 100 before the two limits; the strip's height
        // is applied last and so wins.
        item.SetSize(std::min(std::max(sizeAtOneMetre / distance, config->minHeight), RectGroup().height));
    });
    if (strip) strip->SetActive(showsAny);
}

} // namespace Lotmark
