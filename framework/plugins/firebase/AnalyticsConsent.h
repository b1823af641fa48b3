#pragma once

#include "engine/base/Event.h"

namespace Nembrio::Firebase {

// Tells whether the player's consent to analytics is granted: now, and after each change for as long as the
// subscription lives.
engine::Subscription FollowAnalyticsConsent(engine::Delegate<void(bool isGranted)> follower);

} // namespace Nembrio::Firebase
