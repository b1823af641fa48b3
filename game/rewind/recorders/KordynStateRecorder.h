#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

namespace Lotmark {

// One moment of a car.
struct KordynState {
    engine::Vector3 position; // of its body
};

// Tells of each moment of its car that is recorded, or played back in a rewind.
class KordynStateRecorder : public engine::Component {
    DESCRIBED(KordynStateRecorder)

public:
    bool isRecording = true;
    engine::Event<const KordynState&> ObjectStateSet;
};

} // namespace Lotmark
