/*
 * Ties a navigation point to the networked player whose car it marks. FindOwner reads the ids from
 * the networking view, and TranslatedName looks up the player by actorId each time it is asked, so
 * the ids have to be found first.
 */
#include "game/world/map/PlayerNavigationPoint.h"

#include "engine/scene/SceneObject.h"
#include "framework/networking/INetworkingView.h"
#include "framework/networking/Networking.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/world/map/NavigationWindow.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerNavigationPoint) {
    c.Base<MovingNavigationPoint>();
}

std::string PlayerNavigationPoint::TranslatedName() const {
    RoomPlayer player = Nembrio::Networking::GetPlayer(actorId);
    // Empty when no player answers to the id, as may be the case before FindOwner has succeeded.
    return player ? ExperienceModule::GetPlayername(player) : "";
}

void PlayerNavigationPoint::OnStarted() {
    FindOwner();
    MovingNavigationPoint::OnStarted();
}

void PlayerNavigationPoint::HandleTrackingStarted(Handle<NavigationWindow> window) {
    FindOwner(); // a window may come before its first frame
    window->AddPoint(*this);
}

void PlayerNavigationPoint::FindOwner() {
    Handle<Nembrio::Networking::INetworkingView> view = GetAbove<Nembrio::Networking::INetworkingView>();
    // Without a view the ids keep their values, at first -1 and -2. Both callers try again, so a
    // later call can still fill them.
    if (!view) return;
    playerId = view->viewID();
    actorId = view->ownerID();
}

} // namespace Lotmark
