/*
 * Registers commands and their parameters for use by name, and writes the given value to a
 * property of the default container through the data service.
 */
#include "framework/data/spare/DataCommands.h"

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Nembrio::Data {

using namespace engine;

// The template base has no description of its own, so each concrete class registers the inherited
// fields itself.
DESCRIBE(SetStringPropertyParam) {
    c.Base<Events::EventParameterComponent>();
    c.FIELD(propertyKey).FIELD(propertyValue);
}
DESCRIBE(SetBoolPropertyParam) {
    c.Base<Events::EventParameterComponent>();
    c.FIELD(propertyKey).FIELD(propertyValue);
}
DESCRIBE(DataCommands) {
    c.METHOD(SetStringProperty).METHOD(SetBoolProperty);
}

namespace {

template <class T>
void Set(const SetPropertyParam<T>& parameter) {
    // The data service must exist before an event calls a command.
    IDataService& data = *Core::Data();
    data.SetPropertyValue<T>(parameter.propertyKey, parameter.propertyValue, data.DefaultContainerKey());
}

} // namespace

void DataCommands::SetStringProperty(Handle<SetStringPropertyParam> parameter) {
    Set(*parameter);
}

void DataCommands::SetBoolProperty(Handle<SetBoolPropertyParam> parameter) {
    Set(*parameter);
}

} // namespace Nembrio::Data
