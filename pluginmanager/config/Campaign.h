#pragma once

#include "pluginmanager/common/Types.h"

namespace PM {

// A further document that a configuration names.
struct Campaign {
    // For this country, machine and player, by the first rule that finds one. Empty at the end of a chain.
    static Campaign NamedBy(const TextMap& config);

    std::string name;
    bool isAddress = false; // a whole one, not a name below that of all campaigns
};

} // namespace PM
