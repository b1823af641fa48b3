#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::Events {

// Carries an argument that is more than a number or a text to a method that an event calls. The call names
// its object: <call class="Nembrio.Audio.AudioCommands" method="Play" object="Click"/>.
class EventParameterComponent : public engine::Component {
    DESCRIBED(EventParameterComponent)

public:
    engine::Handle<engine::Described> eventHost; // whose event it serves
};

} // namespace Nembrio::Events
