#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace PM {

// A line of the list of promoted games, with the picture that suits this screen.
struct IconsRow {
    enum class Kind { Icon, Banner, Alternative }; // the last is one more icon of a game
    Kind kind = Kind::Icon;
    std::string appId;
    std::string picture;
    int version = 0;       // of the picture
    int priority = 0;      // smaller ones come first
    bool isListed = false; // the window "More games" offers it too
    std::string title;
    std::string link;
    float rating = 0;
};

// The rows of a list: values between commas, of which one that holds a comma stands in double quotes. None
// when the text is something else, such as the log-in page of a network.
std::optional<std::vector<IconsRow>> ReadIconsList(std::string_view text);

} // namespace PM
