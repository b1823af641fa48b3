#pragma once

#include "framework/core/properties/SmartProperty.h"

// Values of the data service that several features use. Each has its key and type here and nowhere else.
namespace Lotmark::SharedProperties {

engine::Ref<Nembrio::SmartProperty<bool>> UsesMph(); // saved; set through PlayerProfileManager

} // namespace Lotmark::SharedProperties
