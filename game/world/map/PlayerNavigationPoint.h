#pragma once

#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

// Shows the car of a player of the room.
class PlayerNavigationPoint final : public MovingNavigationPoint {
    DESCRIBED(PlayerNavigationPoint)

public:
    int playerId = -1; // of the view on its object or above
    int actorId = -2;  // of that view's owner

    std::string TranslatedName() const override; // the player's

    void OnStarted() override;

protected:
    void HandleTrackingStarted(engine::Handle<NavigationWindow> window) override;

private:
    void FindOwner();
};

} // namespace Lotmark
