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
    std::string NameOf(std::string_view driver) const; // always the same for this text

private:
    std::string Name(std::size_t first, std::size_t second) const;
};

} // namespace Lotmark
