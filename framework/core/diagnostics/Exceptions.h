#pragma once

#include "framework/core/properties/SmartProperty.h"

#include <atomic>
#include <exception>
#include <source_location>

namespace Nembrio {

// Where programming errors are raised. A switch in the configuration decides whether they are thrown or only
// reported; the code behind a call of Throw must therefore cope with going on.
class Exceptions {
public:
    // Follows the setting "throwExceptions" from the configuration's "diagnostics": "true" in any letter case
    // throws, any other text does not. Without the setting errors are thrown, before the first call they are
    // not.
    static void Initialize(engine::Ref<SmartProperty<std::string>> setting);
    // Stays as it is from then on.
    static void Deinitialize();

    template <class E>
    static void Throw(const E& exception, std::source_location place = std::source_location::current()) {
        static_assert(std::is_base_of_v<std::exception, E>);
        if (throwExceptions) throw exception;
        Report(exception, place);
    }

    // Gets each error that is not thrown, on the thread that raised it.
    inline static engine::Event<const std::exception&> WouldThrow;

private:
    static void Report(const std::exception& exception, const std::source_location& place);

    inline static std::atomic<bool> throwExceptions = false;
};

} // namespace Nembrio
