#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace partners {

// Somebody on the boards and in the social network, from content/Partners/people.json. His face is
// Partners/People/ID/picture.png. The one with the id "player" is who plays.
struct Person {
    static std::span<const Person> All();
    static const Person* Find(std::string_view id);
    static const Person& Player();

    std::string id;
    std::string name;
    std::vector<std::pair<std::string, std::int64_t>>
        results; // by board; the player's own are those he reports
};

} // namespace partners
