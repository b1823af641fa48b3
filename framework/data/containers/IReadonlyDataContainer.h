#pragma once

#include "framework/core/services/IDataService.h"

namespace Nembrio::Data {

// Stored values that can be looked at without putting them to use, such as the two sides of a conflict.
class IReadonlyDataContainer {
public:
    virtual ~IReadonlyDataContainer() = default;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize(Callback callback) = 0;

    // The default, and an error, for a missing key. Throws when the value is of another type.
    template <class T>
    T GetPropertyValue(const std::string& key, T defaultValue = {}) {
        engine::Ref<ISmartProperty> property = FindProperty(key);
        return property ? property->UntypedValue().Get<T>() : defaultValue;
    }

private:
    virtual engine::Ref<ISmartProperty> FindProperty(const std::string& key) = 0;
};

} // namespace Nembrio::Data
