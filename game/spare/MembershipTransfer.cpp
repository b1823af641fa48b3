/*
 * Describes a transfer's fields and finds its view when it is enabled.
 */
#include "game/spare/MembershipTransfer.h"

#include "engine/scene/SceneObject.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(MembershipTransfer) {
    c.Base<Component>().FIELD(targetOwnerId).FIELD(networkingView);
}

void MembershipTransfer::OnEnabled() {
    // A view that was assigned beforehand is kept.
    if (!networkingView) networkingView = Object().GetAbove<Nembrio::Networking::NetworkingView>();
}

} // namespace Lotmark::Multiplayer
