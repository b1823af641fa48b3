#include "framework/core/diagnostics/Exceptions.h"

#include "engine/base/Log.h"

namespace Nembrio {

void Exceptions::Report(const std::exception& exception, const std::source_location& place) {
    WouldThrow.Raise(exception);
    engine::LogError("Exception has not been thrown! " + std::string(exception.what()), place);
}

} // namespace Nembrio
