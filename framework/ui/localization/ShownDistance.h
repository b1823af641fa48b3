#pragma once

#include <string>

namespace Nembrio::Localization {

// A distance as the player reads it, also on partners' screens.
struct ShownDistance {
    static ShownDistance Of(float kilometres);

    // The game's way, where the player may have chosen miles. Without it these are kilometres.
    inline static ShownDistance (*convert)(float kilometres) = nullptr;

    float number = 0;
    std::string unit; // in his language
};

} // namespace Nembrio::Localization
