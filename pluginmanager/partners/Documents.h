#pragma once

#include "engine/base/JsonValue.h"

namespace partners {

// What a file of content/Partners says; none when it is missing or broken, which the log tells.
engine::JsonValue ReadDocument(const std::string& name);

} // namespace partners
