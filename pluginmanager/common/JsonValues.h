#pragma once

#include "engine/base/JsonValue.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// The members of a JSON object as the game gets them. What lies deeper stays JSON text.
ValueMap ToValues(const engine::JsonValue& object);

} // namespace PM
