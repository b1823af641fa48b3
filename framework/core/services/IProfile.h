#pragma once

#include <string>

namespace Nembrio::Data {

// One of several saved games that lie side by side.
class IProfile {
public:
    virtual ~IProfile() = default;

    virtual const std::string& Key() const = 0;
    virtual const std::string& UniqueIdentifier() const = 0; // empty for the default profile
};

// Whether anything is saved for a profile.
struct ProfileState {
    std::string key;
    bool isEmpty = false;
};

} // namespace Nembrio::Data
