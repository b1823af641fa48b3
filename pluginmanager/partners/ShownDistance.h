#pragma once

#include <string>

namespace partners {

// A distance as the player reads it on the partners' screens.
struct ShownDistance {
    static ShownDistance Of(float kilometres);

    // The game's way, where the player may have chosen miles. Without it these are kilometres.
    inline static ShownDistance (*convert)(float kilometres) = nullptr;

    float number = 0;
    std::string unit; // in his language
};

} // namespace partners
