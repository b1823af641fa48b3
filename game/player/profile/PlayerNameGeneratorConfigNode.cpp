/*
 * Builds a player's name from one word of each of two configured lists, either drawn at random or
 * worked out from a text. Both ways end in Name, which wraps the numbers it gets into the lists.
 */
#include "game/player/profile/PlayerNameGeneratorConfigNode.h"

#include "engine/base/Random.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PlayerNameGeneratorConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(FirstName).FIELD(SecondName);
}

std::string PlayerNameGeneratorConfigNode::RandomName() const {
    auto anyOf = [](const std::vector<std::string>& words) {
        return words.empty() ? 0 : std::size_t(Random::Shared().Range(0, int(words.size())));
    };
    std::size_t first = anyOf(FirstName);
    return Name(first, anyOf(SecondName));
}

std::string PlayerNameGeneratorConfigNode::NameOf(std::string_view driver) const {
    std::size_t number = 0;
    // Unsigned, so a long text wraps around. In ASCII "AB" gives 65 * 31 + 66 = 2081, and 2081 /
    // 31 = 67 picks the second word.
    for (char letter : driver) number = number * 31 + std::size_t(letter);
    return Name(number, number / 31);
}

std::string PlayerNameGeneratorConfigNode::Name(std::size_t first, std::size_t second) const {
    auto word = [](const std::vector<std::string>& words, std::size_t number) {
        return words.empty() ? "" : words[number % words.size()];
    };
    return SecondName.empty() ? word(FirstName, first)
                              : word(FirstName, first) + " " + word(SecondName, second);
}

} // namespace Lotmark
