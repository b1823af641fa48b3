#pragma once

#include "engine/base/Files.h"

namespace engine {

// Deletes what processes that were killed while they wrote a file of this folder have left beside it. Only
// for who has the folder to himself.
void DeleteUnfinishedFiles(const Path& folder);

} // namespace engine
