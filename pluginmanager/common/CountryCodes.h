#pragma once

#include <string>
#include <string_view>

namespace PM {

// "POL" is "PL". Countries that are not listed count as "US".
std::string ConvertISO3ToISO2(std::string_view iso3);

} // namespace PM
