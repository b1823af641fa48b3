#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio::Audio {

// Sounds and music: `Core::Audio()`.
class IAudioService : public virtual ICoreService {};

} // namespace Nembrio::Audio
