#pragma once

#include "engine/base/Files.h"

namespace town {

// The text of a scene or template with coordinates in the place of a plan's names; sources/README.md tells
// how they are written. Its plan lies in `plans`. Throws std::runtime_error with file and line.
std::string ResolveSource(const engine::Path& source, const engine::Path& plans);

} // namespace town
