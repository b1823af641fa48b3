#pragma once

#include "game/common/catalogues/Item.h"

namespace Lotmark {

// A kind of medal. Enough of one colour become one of the next, unless it is a simple one.
class MultiColorMedalInfo : public Item {
    DESCRIBED(MultiColorMedalInfo)

public:
    std::string id; // also the player property that counts it
    bool isSimpleMedalType = false;
    bool progressiveRewarding = false;
    std::vector<std::string> medalsSprites; // one for each colour, the lowest first
    std::vector<std::string> amountBackgroundSprites;
    int colorsNumber = 0;
    int amountPerLevel = 0; // how many of one colour make one of the next
    std::string nameLocaleKey;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

} // namespace Lotmark
