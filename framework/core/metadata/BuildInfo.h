#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/config/ConfigNode.h"

namespace Nembrio {

// What the build wrote about itself into the configuration.
class BuildInfoConfigNode : public Config::ConfigNode {
    DESCRIBED(BuildInfoConfigNode)

public:
    static constexpr std::string_view ConfigKey = "BuildInfo";
    std::string Key() const override { return std::string(ConfigKey); }

    std::string infoString = "N/A";
    std::string version;
    int build = 0;
    std::string dateTimeText; // as the invariant culture writes it
};

// Which build this is.
struct BuildInfo {
    static engine::Ref<BuildInfoConfigNode> ConfigNode();

    static std::string BuildVersion() { return ConfigNode()->version; }
    static int BuildNumber() { return ConfigNode()->build; }
    static engine::DateTime BuildDateTime(); // the earliest date when it is not known
    static std::string InfoString() { return ConfigNode()->infoString; }
};

} // namespace Nembrio
