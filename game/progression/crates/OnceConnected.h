#pragma once

#include "engine/base/Event.h"

namespace Lotmark {

// Holds back the reward of a video during which the room was lost, until there is a room again.
class OnceConnected {
public:
    void Do(engine::Delegate<void()> action); // now, if there is one

private:
    engine::Subscription waiting;
};

} // namespace Lotmark
