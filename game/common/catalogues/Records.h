#pragma once

#include <string>

namespace Lotmark {

// One vehicle in a list of those that a mission allows.
struct CarData {
    std::string id;
};

// A named text in a configured list.
struct Entry {
    std::string key;
    std::string val;
};

} // namespace Lotmark
