#pragma once

#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"

namespace Kordyn {

// The temporary property through which a car and the rest of the game share a value. Without a data service
// the car has it to itself.
template <class T>
engine::Ref<Nembrio::SmartProperty<T>> SharedProperty(std::string_view key) {
    return Core::Data() ? Core::Data()->GetTemporaryProperty<T>(key)
                        : engine::Make<Nembrio::SmartProperty<T>>();
}

} // namespace Kordyn
