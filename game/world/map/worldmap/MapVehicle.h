#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/EventHandler.h"
#include "game/player/profile/RoomPlayer.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark {

class PlayerNavigationPoint;

// Names the player of a marker on the map, and opens his profile on a click.
class MapVehicle final : public engine::Component, public engine::EventHandler {
    DESCRIBED(MapVehicle)

public:
    engine::Handle<Nembrio::UI::Label> nameLabel;

    void SetVehicle(const PlayerNavigationPoint& point);
    void SetGuest(RoomPlayer guest); // another player; none has no name
    void OpenPlayerProfileWindow();

    void OnPointerClick(engine::PointerEvent&) override { OpenPlayerProfileWindow(); }

private:
    RoomPlayer player;
};

} // namespace Lotmark
