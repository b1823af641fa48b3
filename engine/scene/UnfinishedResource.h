#pragma once

#include "engine/scene/Resources.h"

namespace engine {

// Hands over what was read ahead and nobody has loaded yet, if it is of exactly this class and wanted. The
// next who asks for it has it read anew.
Ref<Resource> TakeUnfinished(std::string_view path, const Class& type,
                             const std::function<bool(const Resource&)>& isWanted);

} // namespace engine
