#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// A setting that is written as a text.
struct MiscParameter {
    std::string sKey;
    std::string sValue;

    const std::string& GetValue() const { return sValue; }
    // 0 for an empty text, and with a warning for any other that is no number.
    int GetInt() const;
    float GetFloat() const;
};

// A free list of named settings.
class MiscParametersConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(MiscParametersConfigNode)

public:
    static constexpr const char* configKey = "lotmark_MiscParametersConfig";
    static engine::Ref<MiscParametersConfigNode> Config();
    std::string Key() const override { return configKey; }

    std::vector<MiscParameter> miscParameters;
    // The same as two columns.
    std::vector<std::string> ID;
    std::vector<std::string> Value;
};

} // namespace Lotmark
