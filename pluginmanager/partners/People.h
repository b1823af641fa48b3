#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace partners {

// Something in which people are compared.
struct Board {
    static std::span<const Board> All();

    std::string id;
    std::string text; // the key of its name
    std::string icon;
    bool isDistance = false; // its results are kilometres
};

// Somebody on the boards and in the social network, from content/Partners/people.json. The one with the id
// "player" is who plays.
struct Person {
    static std::span<const Person> All();
    static const Person* Find(std::string_view id);
    static const Person& Player();

    std::string Face() const { return "Partners/People/" + id + "/picture"; }

    std::string id;
    std::string name;
    // By board; the player's own are those he reports.
    std::vector<std::pair<std::string, std::int64_t>> results;
};

} // namespace partners
