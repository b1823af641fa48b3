#pragma once

#include "engine/base/Files.h"

namespace engine {

// Writes the files of a zip archive into a folder. Throws when the archive is damaged, or a name in it would
// lead out of the folder.
void UnpackZip(ByteView archive, const Path& folder);

} // namespace engine
