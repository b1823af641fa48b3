/*
 * Lays the town's picture under the radar's markers and keeps it aligned with the player.
 * Initialize fixes the unzoomed size, Zoom scales from it, and each update shifts the picture and
 * tells the cutout which part to draw. Separately, a routine announces a new mission once the
 * windows it waits for are gone.
 */
#include "game/world/map/MinimapWindow.h"

#include "engine/render/SceneLook.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/effects/Effect.h"
#include "game/ui/panels/SlideInEffect.h"

#include <algorithm>

namespace Lotmark {

using namespace engine;

DESCRIBE(MinimapWindow) {
    c.Base<RadarWindow>();
    c.FIELD(_Map).FIELD(cutout).FIELD(_MapPivot).FIELD(_MapCenterOffset);
    c.FIELD(borderRotationEffect).FIELD(showNewMissionEffect).FIELD(audioToPlay);
    c.FIELD(windowsToWaitBeforeNotifyAboutNewMission);
}

Handle<MinimapWindow> MinimapWindow::Init() {
    return As<MinimapWindow>(FindOrLoad(minimapWindowKey, Config()->minimapTemplatePath));
}

void MinimapWindow::Initialize() {
    RadarWindow::Initialize();
    initialMapSize = config->mapSize != Vector2() ? config->mapSize * _ScaleFactor : _Map->SizeDelta();
    Zoom();
}

void MinimapWindow::Zoom() {
    // Scaled from the initial size, not the present one, so repeated zooming does not add up.
    _Map->SetSizeDelta(initialMapSize * ZoomLevel());
}

void MinimapWindow::UpdateNavigation() {
    RadarWindow::UpdateNavigation();
    Handle<engine::Transform> player = Player();
    if (!player) return;
    _MapPivot->SetLocalRotation(_Container->LocalRotation());
    // The picture moves against the player: at scale 1, 100 metres along x shift it by -100.
    _Map->SetAnchoredPosition(_MapCenterOffset - player->Position().XZ() * Scale());
    if (!cutout) return;
    Vector2 whole = _Map->SizeDelta(), seen = cutout->Rect().SizeDelta();
    // With 1000 for the whole, 200 seen and a shift of -100, the corner is 400 + 100 = 500, so the
    // part begins at 0.5 and spans 0.2.
    Vector2 corner = (whole - seen) / 2 - _Map->AnchoredPosition();
    // Full white would be the brightest thing in the picture.
    constexpr Color byDay = {0.8f, 0.816f, 0.84f}, atNight = {0.46f, 0.506f, 0.6f};
    cutout->SetColor(Lerp(atNight, byDay, SceneLook::Active().Daylight()));
    cutout->SetPart({corner.x / whole.x, corner.y / whole.y, seen.x / whole.x, seen.y / whole.y});
}

bool MinimapWindow::IsWaitingForWindows() const {
    using Nembrio::UI::IWindow;
    auto isUp = [](const Handle<IWindow>& window) {
        return window && (window->IsVisible() || window->IsShowing());
    };
    return std::ranges::any_of(Core::UI()->GetWindows(ClassOf<Nembrio::UI::ILoadingWindow>()), isUp) ||
           std::ranges::any_of(windowsToWaitBeforeNotifyAboutNewMission,
                               [&](const std::string& key) { return isUp(Core::UI()->GetWindow(key)); });
}

void MinimapWindow::PlayNewMissionEffects() {
    if (Object().IsActive() && !announcing.IsRunning()) announcing = Start(AnnounceNewMission());
}

Routine MinimapWindow::AnnounceNewMission() {
    // Waits half a second even with nothing in the way, then looks again every half second.
    do {
        co_await Seconds(0.5f);
    } while (IsWaitingForWindows());
    if (showNewMissionEffect && showNewMissionEffect->IsActive())
        showNewMissionEffect->StartEffectWithRevind();
    if (borderRotationEffect && borderRotationEffect->IsActive()) borderRotationEffect->Play();
    if (!audioToPlay.empty()) Core::Audio()->Play(audioToPlay);
    // The routine still counts as running for this second, so a call during it is dropped.
    co_await Seconds(1);
}

} // namespace Lotmark
