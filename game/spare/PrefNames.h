#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Prefs {

// Names of saved values that belong together.
struct PrefList {
    std::string key = "new";
    std::vector<std::string> elements;
};

class PrefNamesConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(PrefNamesConfig)

public:
    static constexpr const char* configKey = "PrefNames";

    std::vector<PrefList> elements;
    bool useShortName = true; // only carried along

    std::string Key() const override { return configKey; }
};

// Finds the full name, "list.element", of a saved value by parts of it in any letter case.
class PrefNames {
public:
    static std::string TryGetValue(const std::string& key); // the first; empty for none
    // The best match first.
    static std::vector<std::string> TryGetValues(const std::vector<std::string>& keywords);
};

} // namespace Prefs
