/*
 * Writes the player's name on a marker and opens his profile. SetVehicle tells the own car from
 * the others by its actor's number and stores the player, whom OpenPlayerProfileWindow later hands
 * to the profile's window.
 */
#include "game/world/map/worldmap/MapVehicle.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/networking/Networking.h"
#include "framework/ui/localization/Label.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/world/map/PlayerNavigationPoint.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MapVehicle) {
    c.Base<Component, EventHandler>().FIELD(nameLabel).METHOD(OpenPlayerProfileWindow);
}

void MapVehicle::SetVehicle(const PlayerNavigationPoint& point) {
    namespace Networking = Nembrio::Networking;
    if (Networking::myPlayer() && Networking::myPlayer()->actorID() == point.actorId) {
        // Cleared, since the marker may have named another player before.
        player = nullptr;
        return nameLabel->SetText("map.you");
    }
    SetGuest(Networking::GetPlayer(point.actorId));
    if (point.actorId < 0) Destroy(); // the car is nobody's
}

void MapVehicle::SetGuest(RoomPlayer guest) {
    player = std::move(guest);
    // Set before the text, so that a name with markup in it is shown letter by letter.
    nameLabel->SetRich(false);
    nameLabel->SetTextDirectly(player ? ExperienceModule::GetPlayername(player) : "");
}

void MapVehicle::OpenPlayerProfileWindow() {
    Handle<UIPlayerProfileWindow> profile = Core::UI()->GetWindow<UIPlayerProfileWindow>();
    if (!profile) return;
    // The own player is passed as null, just as SetVehicle stores him.
    profile->SetPlayer(IsLocal(player) ? nullptr : player);
    profile->Show();
}

} // namespace Lotmark
