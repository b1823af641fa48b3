#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::Data {

// Names a property of the default container and a value for it.
template <class T>
class SetPropertyParam : public Events::EventParameterComponent {
public:
    std::string propertyKey;
    T propertyValue{};
};

class SetStringPropertyParam : public SetPropertyParam<std::string> {
    DESCRIBED(SetStringPropertyParam)
};

class SetBoolPropertyParam : public SetPropertyParam<bool> {
    DESCRIBED(SetBoolPropertyParam)
};

// Lets the events of templates set saved values:
// <call class="Nembrio.Data.DataCommands" method="SetBoolProperty" object="HintSeen"/>
struct DataCommands {
    static void SetStringProperty(engine::Handle<SetStringPropertyParam> parameter);
    static void SetBoolProperty(engine::Handle<SetBoolPropertyParam> parameter);
};

} // namespace Nembrio::Data
