#pragma once

#include "engine/scene/Calls.h"

namespace Nembrio::Events {

// What a control tells to methods that designers name in templates; code listens to engine::Event instead.
//
//     <onValueChanged>
//         <call class="Nembrio.LogEvents" method="Info" string="moved"/>   the stored argument, always
//         <call target="Volume" method="Set" passes="true"/>               the value of the event
//     </onValueChanged>
template <class T = void>
struct Event : engine::Calls {
    void Execute(const T& value) const { Run(engine::Value::Of(value)); }
};

template <>
struct Event<void> : engine::Calls {
    void Execute() const { Run(); }
};

} // namespace Nembrio::Events
