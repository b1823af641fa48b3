#pragma once

#include "engine/base/Event.h"

#include <atomic>
#include <exception>
#include <source_location>

namespace Nembrio {

class PropertyTree;

// Where programming errors are raised. A switch in the configuration decides whether they are thrown or only
// reported; the code behind a call of Throw must therefore cope with going on.
class Exceptions {
public:
    // Follows "throwExceptions" of this part of the configuration; throws when there is none.
    static void Initialize(engine::Ref<PropertyTree> diagnosticsConfig);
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
    static void Apply(const std::string& value);

    inline static std::atomic<bool> throwExceptions = false;
};

} // namespace Nembrio
