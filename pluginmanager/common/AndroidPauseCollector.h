#pragma once

#include "engine/scene/Component.h"

namespace PM {

// Lets the system ask for a pause, by the method's name on the object "AndroidPauseCollector".
class AndroidPauseCollector : public engine::Component {
    DESCRIBED(AndroidPauseCollector)

public:
    engine::Event<> PMMakePauseEvent;

    void CollectPause() { PMMakePauseEvent.Raise(); }
};

// The same for another system.
class IOSPauseCollector : public AndroidPauseCollector {
    DESCRIBED(IOSPauseCollector)
};

} // namespace PM
