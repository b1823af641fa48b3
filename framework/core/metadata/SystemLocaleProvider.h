#pragma once

#include "engine/base/Culture.h"

namespace Nembrio::Metadata {

// The language and country of the player's machine, as they were when it was first asked.
struct SystemLocaleProvider {
    static engine::Culture CultureInfo() { return engine::Culture::Device(); } // invariant when unknown
    static const std::string& RegionInfo() { return CultureInfo().Country(); } // "AT"; empty when unknown
};

} // namespace Nembrio::Metadata
