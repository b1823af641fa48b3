/*
 * Turns a cause into its name with the enum's value as the index, so the list must keep the order
 * and length of Cause; a value beyond it would read outside the array.
 */
#include "engine/online/Cause.h"

#include <array>

namespace engine::online {

std::string_view NameOf(Cause cause) {
    static constexpr std::array names{"ExceptionOnConnect",
                                      "SecurityExceptionOnConnect",
                                      "MaxCcuReached",
                                      "DisconnectByClientTimeout",
                                      "DisconnectByServerLogic",
                                      "InvalidRegion",
                                      "InternalReceiveException",
                                      "PlaysElsewhere"};
    return names[std::size_t(cause)];
}

} // namespace engine::online
