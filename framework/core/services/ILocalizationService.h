#pragma once

#include "framework/core/services/ICoreService.h"

namespace Nembrio::Localization {

// Texts in the player's language: `Core::Localization()`.
class ILocalizationService : public virtual ICoreService {};

} // namespace Nembrio::Localization
