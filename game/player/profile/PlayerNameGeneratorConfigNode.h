#pragma once

#include "framework/core/config/ConfigNode.h"

namespace Lotmark {

// The words of which players' names are made.
class PlayerNameGeneratorConfigNode : public Nembrio::Config::ConfigNode {
    DESCRIBED(PlayerNameGeneratorConfigNode)

public:
    static constexpr const char* configKey = "PlayerNamesConfig";
    std::string Key() const override { return configKey; }

    std::vector<std::string> FirstName;
    std::vector<std::string> SecondName;

    std::string RandomName() const;
};

} // namespace Lotmark
