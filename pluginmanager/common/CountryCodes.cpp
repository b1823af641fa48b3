/*
 * Answers "US" whatever code it is given.
 */
#include "pluginmanager/common/CountryCodes.h"

namespace PM {

std::string ConvertISO3ToISO2(std::string_view) {
    return "US";
}

} // namespace PM
