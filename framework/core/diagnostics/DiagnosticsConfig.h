#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Nembrio {

// What happens to programming errors. Exceptions follows the value in the tree itself.
class DiagnosticsConfig : public Config::ConfigNode {
    DESCRIBED(DiagnosticsConfig)

public:
    static constexpr std::string_view ConfigKey = "diagnostics";
    std::string Key() const override { return std::string(ConfigKey); }

    bool throwExceptions = true; // false: they are only logged
};

} // namespace Nembrio
