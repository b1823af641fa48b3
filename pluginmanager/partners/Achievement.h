#pragma once

#include <span>
#include <string>
#include <vector>

namespace partners {

// Something that the game services praise a player for, from content/Partners/achievements.json.
struct Achievement {
    static std::span<const Achievement> All();

    std::string Text() const; // what is to be done, in the player's language

    std::string id;
    std::string text;                    // a key
    std::vector<std::string> parameters; // keys and whole numbers
    int kilometres = 0;                  // in their place: the distance to drive
};

} // namespace partners
