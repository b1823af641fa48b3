#include "game/player/profile/PlayerNameGeneratorConfigNode.h"

#include "engine/base/Random.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerNameGeneratorConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(FirstName).FIELD(SecondName);
}

std::string PlayerNameGeneratorConfigNode::RandomName() const {
    auto anyOf = [](const std::vector<std::string>& words) {
        return words.empty() ? "" : words[std::size_t(Random::Shared().Range(0, int(words.size())))];
    };
    std::string first = anyOf(FirstName);
    return SecondName.empty() ? first : first + " " + anyOf(SecondName);
}

} // namespace Lotmark
