#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// One window, and the states in which it exists.
struct UIWindowConfiguration {
    std::string key; // counts in place of the template's own
    std::string templateName;
    std::vector<std::string> state;
};

// The windows that come and go with the states. A feature appends its own from a *.extend.json.
class UIWindowsConfig final : public Nembrio::Config::ConfigNode {
    DESCRIBED(UIWindowsConfig)

public:
    static constexpr const char* configKey = "UIWindowsConfig";

    std::string Key() const override { return configKey; }

    std::vector<std::string> ignoredStates; // a change from or to one of these leaves all windows alone
    std::vector<UIWindowConfiguration> allWindows; // of two with one key the last counts
};

} // namespace Lotmark
