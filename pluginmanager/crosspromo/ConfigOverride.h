#pragma once

#include "engine/base/JsonValue.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// What a campaign's document may change of the configuration: what is shown, when and how often. Entries that
// hold or name an address, a key or an id are left out, and the log names them. Throws when it is no object.
ValueMap ReadConfigOverride(const engine::JsonValue& entries);

} // namespace PM
