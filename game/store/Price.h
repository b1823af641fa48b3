#pragma once

#include <string>

namespace Shop {

// A line of a price list.
struct Price {
    std::string currency;
    int amount = 0;
};

} // namespace Shop
