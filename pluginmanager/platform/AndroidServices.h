#pragma once

#include "pluginmanager/api/PlatformServices.h"

namespace PM {

// The services of a device, through the partners that the platform manager has started.
class AndroidServices : public PlatformServices {};

} // namespace PM
