#pragma once

#include "engine/base/Color.h"

#include <string>

namespace Shop {

// The colour in which amounts of a currency are written.
struct CurrencyUiData {
    std::string id;
    engine::Color color = engine::Color::White();
};

} // namespace Shop
