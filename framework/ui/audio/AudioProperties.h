#pragma once

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"

namespace Nembrio::Audio::AudioProperties {

// A setting of sound, saved on this machine. Without a data service it lasts as long as it is held.
template <class T>
engine::Ref<SmartProperty<T>> GetPersistent(const std::string& key, T defaultValue) {
    engine::Ref<SmartProperty<T>> property;
    if (const engine::Ref<Data::IDataService>& data = Core::Data()) {
        property = data->GetProperty<T>(key, defaultValue, data->DefaultLocalContainerKey());
    }
    if (!property) property = engine::Make<SmartProperty<T>>(defaultValue);
    const char* kind = std::same_as<T, float> ? "float" : std::same_as<T, int> ? "int" : "bool";
    Log::InfoFormat("Audio Properties got persistent {2} property with a key: '{0}' and a value: '{1}'.", key,
                    property->Value(), kind);
    return property;
}

} // namespace Nembrio::Audio::AudioProperties
