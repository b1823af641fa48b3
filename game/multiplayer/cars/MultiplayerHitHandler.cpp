/*
 * Passes each contact that has an object on to its listeners as an event.
 */
#include "game/multiplayer/cars/MultiplayerHitHandler.h"

#include "engine/physics/Contact.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MultiplayerHitHandler) {
    c.Base<Component>();
}

void MultiplayerHitHandler::OnContactEnter(const Contact& contact) {
    if (contact.object) VehicleCollision.Raise(contact.object);
}

} // namespace Lotmark
