#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The parts of a web address, as the text has them.
struct Address {
    std::string scheme; // lower case
    std::string host;
    int port = 0; // 0 when none is given
    std::string path;
    std::string query; // without its question mark

    // None for a text that is no address with a scheme and, but for files, a host.
    static std::optional<Address> Parse(std::string_view text);

    // What follows the last slash of the path.
    std::string LastPart() const { return path.substr(path.rfind('/') + 1); }
    std::string WithoutQuery() const;
    // Nobody on the way can read or change what is sent: https, or http to this machine.
    bool IsSafe() const;
};

} // namespace engine
